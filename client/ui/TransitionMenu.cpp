/*
 * Runs a menu of five buttons with new marks and campaign bubbles. Init binds the given actions,
 * works out marks, lock and bubbles from master and user data, and can play an entrance. A tap on
 * four of the buttons goes through Flash, which lights an image with touches blocked before the
 * action runs; the puzzle and lock buttons act directly. RefreshInfo reads the data anew and
 * changes what is shown, not the actions.
 */
#include "client/ui/TransitionMenu.h"

#include "client/frame/TimeManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Gacha.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/master/ConstantTable.h"
#include "client/ui/MainButton.h"
#include "client/ui/TouchBlock.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Gacha.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/Stories.h"

#include <algorithm>

namespace k7n {

using engine::Tweens;

REGISTER_COMPONENT(TransitionMenu, Component, card, gacha, spin, story, puzzle, spinLockBtn)

namespace {

/// What the first running campaign of a kind says; nothing without one.
template <class Table, class Filter>
std::string SpeechBubble(const Table& table, Filter isWanted)
{
    const typename std::remove_cvref_t<decltype(*table->All().begin())>* first = nullptr;
    for (const auto& campaign : table->All()) {
        // Among the running campaigns the lowest order wins, and on a tie the earlier one in the
        // table: orders 3, 1, 1 give the second.
        if (TimeManager::ValidTimeCheck(campaign.StartTime, campaign.EndTime) && isWanted(campaign) &&
            (!first || campaign.SpeechBubbleOrder < first->SpeechBubbleOrder))
            first = &campaign;
    }
    return first ? std::string(first->SpeechBubble) : std::string();
}
template <class Table>
std::string SpeechBubble(const Table& table)
{
    return SpeechBubble(table, [](const auto&) { return true; });
}

} // namespace

void TransitionMenu::Init(Actions actions, bool isAnimation)
{
    Bind(card, std::move(actions.card));
    Bind(gacha, std::move(actions.gacha));
    Bind(spin, std::move(actions.spin));
    Bind(story, std::move(actions.story));
    // The way that is taken most leads on at once.
    puzzle.button->OnClick.Set(std::move(actions.puzzle));
    spinLockBtn->OnClick.Set(std::move(actions.spinLock));
    RefreshInfo();
    if (isAnimation)
        PlayEntrance().Forget();
}

void TransitionMenu::Bind(Entry& entry, Action action)
{
    // The image and the action are captured by value, because a tap comes after Init's arguments
    // are gone.
    entry.button->OnClick.Set(
        {this, [this, flash = entry.flash, action = std::move(action)] { Flash(flash, action).Forget(); }});
}

Task<> TransitionMenu::Flash(Ref<engine::Graphic> image, Action action)
{
    if (image) {
        // Lives across both waits, so a second tap can't start another action meanwhile, and ends
        // with the block, before the action runs. Without an image the action follows at once.
        const TouchBlock::Hold hold;
        image->SetAlpha(0.75F);
        co_await engine::Delay(200, DestroyToken());
        co_await Tweens::Fade(image, 0, 0.1F).Wait();
    }
    action();
}

Task<> TransitionMenu::PlayEntrance()
{
    const Entry* entries[] = {&card, &gacha, &spin, &story, &puzzle};
    // The whole row is hidden before the first button moves, or the later ones would stand there
    // visibly until their turn.
    for (const Entry* entry : entries)
        entry->button->GetNode().GetOrAdd<engine::CanvasGroup>()->SetAlpha(0);
    for (const Entry* entry : entries) {
        engine::Node& node = entry->button->GetNode();
        // Read before the shift below, as it is where the button must end up.
        const float rest = node.AnchoredPosition().y;
        node.SetAnchoredPosition({node.AnchoredPosition().x, rest - 40});
        Tweens::MoveY(&node, rest, 0.3F).SetEase(engine::Ease::OutCubic);
        Tweens::Fade(node.Get<engine::CanvasGroup>(), 1, 0.2F);
        // The tweens aren't awaited, so the next button doesn't have to wait until this one has
        // arrived.
        co_await engine::Delay(40, DestroyToken());
    }
}

void TransitionMenu::RefreshInfo()
{
    spinLockBtn->GetNode().SetActive(!IsSpinReleased());
    SetNewMarks();
    SetCampaign();
}

void TransitionMenu::SetNewMarks()
{
    card.newMark->SetActive(cardUtil->IsAnyCardEnhanceable());
    gacha.newMark->SetActive(gachaUtil->IsNewGacha());
    story.newMark->SetActive(HasUnreadStory());
}

bool TransitionMenu::HasUnreadStory() const
{
    const auto& stories = *userData->UserStoryTable;
    const auto hasUnread = [](const auto& records) {
        return std::ranges::any_of(records, [](const auto& record) { return !record->HasRead; });
    };
    return hasUnread(stories.GetAllMainStoryData()) || hasUnread(stories.GetAllEventStoryData()) ||
           hasUnread(stories.GetAllCharacterStoryData()) || hasUnread(stories.GetAllCharacterCardStoryData());
}

bool TransitionMenu::IsSpinReleased() const
{
    // The namespace prefix reaches the free function; the bare name would find this method.
    return k7n::IsSpinReleased(GetConstant(*table), paramUtil->GetRank());
}

void TransitionMenu::SetCampaign()
{
    const bool isAllowed = !tutorialUtil->ShouldPlayGuildTutorial();
    const std::string mainStory = SpeechBubble(table->MstCampaignMainStoryTable);
    // A main story campaign takes the bubble; the event story's text is used when the main story
    // has none.
    SetCampaignText(story, mainStory.empty() ? SpeechBubble(table->MstCampaignEventStoryTable) : mainStory,
                    isAllowed);
    SetCampaignText(card, SpeechBubble(table->MstCampaignCardTrainingTable), isAllowed);
    SetCampaignText(
        gacha,
        SpeechBubble(table->MstCampaignGachaTable, [this](const auto& campaign) { return IsOpen(campaign); }),
        isAllowed);
    SetCampaignText(spin, SpeechBubble(table->MstCampaignSpinTable), isAllowed && IsSpinReleased());
    SetCampaignText(puzzle, SpeechBubble(table->MstCampaignPuzzleTable), isAllowed);
}

void TransitionMenu::SetCampaignText(const Entry& entry, std::string_view text, bool isAllowed)
{
    // The text is set even while the label is hidden, so an old one can't show up later.
    entry.campaignLabel->SetActive(isAllowed && !text.empty());
    entry.campaignText->SetText(text);
}

bool TransitionMenu::IsOpen(const MstCampaignGacha& campaign) const
{
    // The campaign counts as open if the user has at least one of its gachas and no campaign
    // button of those gachas has used up a limit.
    bool isAnyOpen = false;
    const auto gachas = userData->UserGachaTable->GetAllGachaInfos();
    for (const MstGachaButton& button : table->MstGachaButtonTable->FindByCampaignId(campaign.CampaignId)) {
        const auto info = std::ranges::find_if(
            gachas, [&](const auto& gachaInfo) { return gachaInfo->OpenGachaId == button.GachaId; });
        if (info == gachas.end())
            continue;
        isAnyOpen = true;
        for (const auto& drawn : (*info)->GachaButtonInfos) {
            // A limit of 0 means no limit. With a limit of 3, a count of 2 still passes and 3 has
            // reached it.
            const auto isReached = [](std::uint32_t count, std::uint32_t limit) {
                return limit != 0 && count >= limit;
            };
            // One used-up button closes the whole campaign, however many others are left.
            if (drawn->GachaButtonId == button.GachaButtonId &&
                (isReached(drawn->NowTodayGachaRunCount, campaign.MaxTodayGachaRunCount) ||
                 isReached(drawn->GachaRunCount, campaign.MaxGachaRunCount)))
                return false;
        }
    }
    return isAnyOpen;
}

} // namespace k7n
