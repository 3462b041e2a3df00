/*
 * Fills the pages on which teams are edited and moves between them. SetUp gives the loop its
 * teams, the event and the handlers, then goes to the page of the wanted team; after that a page
 * change reports the team's number and lights its tab. A page draws itself from its info and keeps
 * the combinations it found for the button that shows them. The teams are shared objects that are
 * edited elsewhere, so whoever changes one must call UpdateContent to have it drawn again.
 */
#include "client/frame/UtilText.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/NotificationBadge.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/icons/AutoSkillMarks.h"
#include "client/ui/icons/CardContent.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"
#include "game/teams/TeamManagementScene.h"

#include <algorithm>

namespace k7n::TeamSetting {

REGISTER_COMPONENT(TeamSelectContent, LoopContent, teamNoText, teamNameText, cardContentList, autoSkillLabels,
                   leaderSkillText, auraText, visionText, charismaText, sumParamText, combinationBtn,
                   notificationBadge, recommendBtn, teamNameChangeBtn)
REGISTER_COMPONENT(TeamSelectContentLoop, PageList, teamNoToggle, leftBtn, rightBtn)

void TeamSelectContent::SetHandlers(const Handlers& handlers)
{
    // The slot is captured by value, so a tap tells which place was hit: 0 is the leader, 1 to 3
    // are the members, in the order in which ShowData lists the cards.
    for (int slot = 0; slot < static_cast<int>(cardContentList.size()); ++slot) {
        CardContent& icon = *cardContentList[static_cast<std::size_t>(slot)];
        icon.InitClick(Lasting([handlers, slot](CardData& card) { handlers.card(slot, card); }),
                       handlers.longPress);
        icon.SetClickSE(CommonSE::Open);
    }
    // Both combinations and info are read at the tap, not here, so a page that has since been
    // given another team passes on that team. A tap needs info to be set.
    combinationBtn->OnClick.Set(Bind(this, [this, handlers] { handlers.combination(combinations); }));
    recommendBtn->OnClick.Set(Bind(this, [this, handlers] { handlers.recommend(*info); }));
    teamNameChangeBtn->OnClick.Set(Bind(this, [this, handlers] { handlers.rename(*info); }));
}

void TeamSelectContent::ShowData(EventId event)
{
    if (!info)
        return;
    teamNoText->SetText(std::to_string(info->TeamNo));
    teamNameText->SetPlainText(info->TeamName);
    const bool isEvent = !eventUtil->GetRunningEvents().empty();
    // The order ties everything together: entry i goes to icon i and to label i, so both lists
    // need an entry for each card.
    const ICardUtil::Cards cards{engine::New<TeamSelectLeaderCardData>(info->TeamLeader),
                                 engine::New<TeamSelectMemberCardData>(info->TeamMember1),
                                 engine::New<TeamSelectMemberCardData>(info->TeamMember2),
                                 engine::New<TeamSelectMemberCardData>(info->TeamMember3)};
    for (std::size_t i = 0; i < cards.size(); ++i) {
        const CharacterCardId id = cards[i]->CharacterCardId;
        cardContentList[i]->SetInfo(cards[i]);
        cardContentList[i]->SetLayout(CardLayoutType::Level);
        cardContentList[i]->SetShowEventIcon(isEvent, event);
        // Id 0 is an empty slot and isn't looked up. An empty slot and a card without a skill both
        // end as null and get the default label.
        const auto skill = id != CharacterCardId{} ? cardUtil->TryGetCardAutoSkillDetails(id) : nullptr;
        skill ? autoSkillLabels[i]->Set(skill->FirstAutoSkillCategoryCode) : autoSkillLabels[i]->SetDefault();
    }
    cardContentList.front()->AddIconViewType(CardContent::IconViewType::LeaderSupportFrame);
    const auto skill = info->TeamLeader != CharacterCardId{}
                           ? cardUtil->TryGetCardLeaderSkillDetails(info->TeamLeader)
                           : nullptr;
    leaderSkillText->SetText(skill ? skill->Description : "NO SKILL");
    // Kept in the page because the combination button hands out this same list later; the badge
    // shows its size.
    combinations = cardUtil->GetCombinationContentDataList(cards);
    notificationBadge->Show(static_cast<int>(combinations.size()));
    const auto [aura, visual, charisma, sum] = cardUtil->CalTotalParam(cards);
    auraText->SetText(Util::GroupDigits(aura));
    visionText->SetText(Util::GroupDigits(visual));
    charismaText->SetText(Util::GroupDigits(charisma));
    sumParamText->SetText(Util::GroupDigits(sum));
}

void TeamSelectContentLoop::SetUp(TeamSet teams, std::uint8_t teamNo, EventId event,
                                  const TeamSelectContent::Handlers& handlers)
{
    // ContentSetInfo draws with eventId, so it has to be set before Init gets the teams.
    eventId = event;
    Init(std::move(teams));
    for (const auto& content : Contents())
        static_cast<TeamSelectContent&>(*content).SetHandlers(handlers);
    leftBtn->OnClick.Set(Bind(this, [this] { ChangePage(ShownPage() - 1).Forget(); }));
    rightBtn->OnClick.Set(Bind(this, [this] { ChangePage(ShownPage() + 1).Forget(); }));
    for (int i = 0; i < static_cast<int>(teamNoToggle.size()); ++i)
        teamNoToggle[static_cast<std::size_t>(i)]->Onclick =
            Bind(this, [this, i](bool) { TeamNoToggle_OnClick(i).Forget(); });
    // The team is sought by number, since numbers aren't indices: with teams 1, 2 and 3, number 3
    // gives index 2. A number that isn't found, such as 9, falls back to index 0.
    const auto shown = std::ranges::find_if(
        infoList, [teamNo](const Own<TeamSelectData>& team) { return team->TeamNo == teamNo; });
    const int first = shown != infoList.end() ? static_cast<int>(shown - infoList.begin()) : 0;
    ChangePage(FindNearestPage(first), true).Forget();
    // Called directly so that the tabs fit the first team without waiting for a page change.
    OnChangePage();
}

/// The pages take one wish at a time: a tab that is tapped while they move has its turn after them.
Task<> TeamSelectContentLoop::TeamNoToggle_OnClick(int index)
{
    // Each tap takes a number, and only the newest still matches after the wait. If tabs 1 and 3
    // are tapped during one move, the first tap holds 1 while tabTaps is 2, so it does nothing and
    // the second one moves the pages.
    const int tap = ++tabTaps;
    co_await engine::WaitUntil([this] { return !IsMoving(); }, DestroyToken());
    // There may be more tabs than teams: with three teams, index 4 is ignored.
    if (tap == tabTaps && index < static_cast<int>(infoList.size()))
        co_await ChangePage(FindNearestPage(index));
}

// Null if there are no teams, so callers must check. The list keeps ownership of what is returned.
TeamSelectData* TeamSelectContentLoop::Current() const
{
    return infoList.empty() ? nullptr : infoList[static_cast<std::size_t>(PageToIndex(ShownPage()))].Get();
}

void TeamSelectContentLoop::UpdateContent()
{
    for (auto* content : Shown<TeamSelectContent>())
        content->ShowData(eventId);
}

// The team passed in isn't needed, as ShowData reads the page's own info.
void TeamSelectContentLoop::ContentSetInfo(Content& item, const Own<TeamSelectData>&)
{
    static_cast<TeamSelectContent&>(item).ShowData(eventId);
}

void TeamSelectContentLoop::OnChangePage()
{
    if (infoList.empty())
        return;
    // A page number has to go through PageToIndex before it can be used on infoList. A team beyond
    // the last tab leaves all tabs off.
    const int index = PageToIndex(ShownPage());
    OnTeamShown(infoList[static_cast<std::size_t>(index)]->TeamNo);
    for (int i = 0; i < static_cast<int>(teamNoToggle.size()); ++i)
        teamNoToggle[static_cast<std::size_t>(i)]->SetIsOn(i == index);
}

} // namespace k7n::TeamSetting
