/*
 * Draws the pages on which a team is picked for a puzzle stage, and the pop-up that lists the
 * parts of its strength. ShowData finds the stage first and then draws the stage, the cards, the
 * gauges and the falling pieces from the page's info. The loop gives all its pages the same
 * handlers and the same skill panel, and reports the team of the page that is shown. Gauges and
 * pop-up both count with TotalOf, so their figures agree for the same cards and attribute.
 */
#include "game/teams/TeamPages.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/GradientUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/EventUtil.h"
#include "client/master/MusicTables.h"
#include "client/ui/GradientImages.h"
#include "client/ui/MainButton.h"
#include "client/ui/NotificationBadge.h"
#include "client/ui/Sound.h"
#include "client/ui/TextScroll.h"
#include "client/ui/icons/AutoSkillMarks.h"
#include "client/ui/icons/CardContent.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/Music.h"
#include "schema/master/Pieces.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>

namespace k7n::TeamSetting {

REGISTER_COMPONENT(TeamSelectTopContent, LoopContent, PartySelectCardContents, autoSkillLabels,
                   notAvailableFrame, musicNameText, stageAttributeImage, stageAttributeBase, head,
                   attributeSprites, sideObj, sideText, teamNoText, teamNameText, costumeSelectBtn,
                   settingBtn, sumParamDetailsBtn, teamSelectManagementBtn, combinationBtn,
                   recommnendPartyBtn, skillBtn, sumParamText, notificationBadge, normalSlider, bonusSlider,
                   skillObjs, leaderSkillText, supportSkillText, autoSkillTexts, PieceDrops)
REGISTER_COMPONENT(TeamSelectTopContentLoop, PageList)
REGISTER_COMPONENT(TeamSelectSumParamDetails, PopUpBase, auraText, visualText, charismaText, cardSumText,
                   sumParamText, attributeEffectText, leaderEffectText, combinationText, closeBtn)

ICardUtil::Cards TeamSelectTopData::Cards() const
{
    // The order is fixed: leader, three members, then the support card at place 4. That card comes
    // from SupportCardData and not from the team's record. SetHandlers and ShowCards rely on these
    // places, and teamPuzzleInfo must be set.
    const TeamPuzzleInfo& team = *teamPuzzleInfo;
    return {engine::New<TeamSelectLeaderCardData>(team.TeamLeader),
            engine::New<TeamSelectMemberCardData>(team.TeamMember1),
            engine::New<TeamSelectMemberCardData>(team.TeamMember2),
            engine::New<TeamSelectMemberCardData>(team.TeamMember3), SupportCardData};
}

// A page

void TeamSelectTopContent::SetHandlers(const TeamPageHandlers& handlers)
{
    for (int place = 0; place < static_cast<int>(PartySelectCardContents.size()); ++place) {
        CardContent& icon = *PartySelectCardContents[static_cast<std::size_t>(place)];
        // The support card isn't part of the team's record, so a tap on it goes to a handler of
        // its own that gets neither place nor card. A long press is the same for all five.
        const bool isBorrowed = place == 4;
        icon.InitClick(Bind(this,
                            [handlers, place, isBorrowed](CardData& card) {
                                isBorrowed ? handlers.supportCard() : handlers.card(place, card);
                            }),
                       handlers.longPress);
        icon.SetClickSE(CommonSE::Open);
    }
    costumeSelectBtn->OnClick.Set(handlers.costume);
    settingBtn->OnClick.Set(handlers.setting);
    sumParamDetailsBtn->OnClick.Set(handlers.parameters);
    teamSelectManagementBtn->OnClick.Set(handlers.management);
    combinationBtn->OnClick.Set(handlers.combination);
    recommnendPartyBtn->OnClick.Set(handlers.recommend);
    // The next panel is worked out at the tap: with three panels, 0 leads to 1 and 2 leads back to
    // 0. The page only asks for it and doesn't switch by itself, so that all pages can be switched
    // together. There must be at least one panel, or the remainder would divide by zero.
    skillBtn->OnClick.Set(Bind(this, [this, handlers] {
        handlers.skillPanel((skillObjIndex + 1) % static_cast<int>(skillObjs.size()));
    }));
}

void TeamSelectTopContent::ShowData()
{
    if (!info)
        return;
    // Without a stage or its row the page keeps what it showed. The methods called below use
    // PuzzleStageData unchecked and depend on this return.
    const MstPuzzleStage* stage = info->PuzzleStageData ? FindStage(*table, *info->PuzzleStageData) : nullptr;
    if (!stage)
        return;
    teamNoText->SetText(std::to_string(info->teamPuzzleInfo->TeamNo));
    teamNameText->SetPlainText(info->teamPuzzleInfo->TeamName);
    ShowStage(*stage);
    ShowCards(*stage);
    ShowStrength(*stage);
    // Sets the panel chosen last once more, so a redraw doesn't lose it.
    SetSkillObj(skillObjIndex);
    ShowAvailablePieces();
}

void TeamSelectTopContent::ShowStage(const MstPuzzleStage& stage)
{
    const MstMusicPuzzleStage* music =
        table->MstMusicPuzzleStageTable->TryFindByMusicPuzzleStageId(stage.MusicPuzzleStageId);
    // Without a row for the music both names are empty, and the rest of the stage is still drawn.
    const auto [title, artist] =
        music ? GetMusicDisplayName(*table, music->MusicId) : std::pair<std::string, std::string>();
    // The tags make the artist's name smaller than the title and give it a colour of its own.
    musicNameText->SetText(title + "<size=78%><color=#8F90C8> / " + artist + "</color></size>");
    if (stage.IsCoinStage) {
        const TwoColorsGradient* coin = GradientUtil::GetTwoColorsGradient(GradientType::CoinStage);
        if (coin) {
            // The gradient's left and right colours are used for top and bottom here.
            sideObj->topColor = coin->LeftColor;
            sideObj->bottomColor = coin->RightColor;
            sideObj->ForceValidate();
        }
    }
    // The text has a place marked {0}, which is filled with the name of the puzzle type.
    sideText->SetText(Util::ReplaceAll(textUtil->GetText(20500027), "{0}", EnumName(stage.PuzzleType)));

    // The code is the index of the sprite. A code past the end keeps the sprite that was there; a
    // negative one turns into a huge number and fails the same check.
    const auto attribute = static_cast<std::size_t>(stage.CardAttributeCode);
    if (attribute < attributeSprites.size())
        stageAttributeImage->SetSprite(attributeSprites[attribute]);
    const engine::Color color = ColorUtil::GetAttributeColor(stage.CardAttributeCode);
    stageAttributeBase->SetColor(color);
    head->SetColor(color);
}

// Serves the leader and the support card alike. Id 0 isn't looked up and reads as no skill.
std::string TeamSelectTopContent::LeaderSkillOf(CharacterCardId id)
{
    const auto skill = id != CharacterCardId{} ? cardUtil->TryGetCardLeaderSkillDetails(id) : nullptr;
    return skill ? skill->Description : "NO SKILL";
}

void TeamSelectTopContent::ShowCards(const MstPuzzleStage& stage)
{
    const bool isEvent = !eventUtil->GetRunningEvents().empty();
    const ICardUtil::Cards cards = info->Cards();
    // Ends with the shorter of the two lists. notAvailableFrame and IsSkillAvailableList are read
    // at the same place without a check, so they must be at least as long.
    for (std::size_t i = 0; i < PartySelectCardContents.size() && i < cards.size(); ++i) {
        CardContent& icon = *PartySelectCardContents[i];
        icon.SetInfo(cards[i]);
        icon.SetLayout(CardLayoutType::Level);
        icon.SetShowEventIcon(isEvent, stage.EventId);
        // Places 0 and 4 are the leader and the support card, which share one frame.
        if (i == 0 || i == 4)
            icon.AddIconViewType(CardContent::IconViewType::LeaderSupportFrame);
        notAvailableFrame[i]->SetActive(!info->IsSkillAvailableList[i]);
    }
    // Goes by the number of labels, so there must be a card and a text for each of them.
    for (std::size_t i = 0; i < autoSkillLabels.size(); ++i) {
        const CharacterCardId id = cards[i]->CharacterCardId;
        const auto skill = id != CharacterCardId{} ? cardUtil->TryGetCardAutoSkillDetails(id) : nullptr;
        skill ? autoSkillLabels[i]->Set(skill->FirstAutoSkillCategoryCode) : autoSkillLabels[i]->SetDefault();
        autoSkillTexts[i]->SetText(skill ? skill->Description : "NO SKILL");
    }
    leaderSkillText->SetText(LeaderSkillOf(cards.front()->CharacterCardId));
    supportSkillText->SetText(LeaderSkillOf(cards.back()->CharacterCardId));
    // The costume button is offered only while the team has a leader.
    cards.front()->CharacterCardId != CharacterCardId{} ? costumeSelectBtn->ShowButton()
                                                        : costumeSelectBtn->HideButton();
    // Kept after the badge is set, because the list is needed again beyond this call.
    combinations = cardUtil->GetCombinationContentDataList(cards);
    notificationBadge->Show(static_cast<int>(combinations.size()));
}

void TeamSelectTopContent::ShowStrength(const MstPuzzleStage& stage)
{
    // Counted with the stage's attribute, so the same team can have another strength on another
    // stage.
    const TeamTotal total = TotalOf(*cardUtil, info->Cards(), stage.CardAttributeCode);
    sumParamText->SetText(Util::GroupDigits(total.Sum()));
    // Without the stage's file no score can be predicted: the sum is shown, but the gauges stay
    // where they are.
    const auto& file = info->PuzzleStageData->StageInfo;
    if (!file)
        return;
    // The prediction wants the sessions of the whole stage, so those of all phases are added:
    // phases with 2, 3 and 3 give 8.
    int sessions = 0;
    for (const auto& phase : file->phaseList)
        sessions += phase->Session;
    const std::int32_t* best = file->scoreInfo.scoreRank.Find("ssRank");
    // The score for this rank is the full gauge. If it is missing or not above 0, 1 takes its
    // place, so the division below can't be by zero.
    const float end = best && *best > 0 ? static_cast<float>(*best) : 1;
    // Tweens that still run have to stop first, or old and new ones would write to the same
    // slider.
    for (engine::Tween& gauge : gauges)
        gauge.Kill();
    gauges.clear();
    const auto run = [&](const Ref<engine::Slider>& slider, std::uint32_t strength) {
        const float score = stageUtil->CalPredicScore(strength, sessions, file->scoreInfo.averageCombo);
        const float from = slider->Value();
        // The gauge moves on from where it stands and stops at full. With an end of 200000, a
        // score of 150000 is 0.75; from 0.25 the way is 0.5. A score of 260000 would be 1.3 and is
        // cut to 1. If the new score is lower, the way is negative and the gauge falls.
        const float way = std::min(score / end, 1.0F) - from;
        // The step runs after this method has returned, so it holds copies of the slider and both
        // numbers rather than references.
        gauges.push_back(engine::Tweens::Progress(
            [slider, from, way](float part) { slider->SetValue(from + way * part); }, 0.35F));
        gauges.back().SetTarget(&*slider).SetEase(engine::Ease::OutCubic);
    };
    // One gauge shows the cards alone and the other adds the bonuses, so the gap between them is
    // what the bonuses bring.
    run(normalSlider, total.cards);
    run(bonusSlider, total.Sum());
}

void TeamSelectTopContent::ShowAvailablePieces()
{
    // Has a place for each colour from 0 to 6. All stay false if the stage has no file, and then
    // all pictures are dim.
    std::array<bool, 7> falls{};
    if (const auto& file = info->PuzzleStageData->StageInfo) {
        for (const auto& cell : file->spawnerType) {
            for (const auto& drop : cell->pieceDrop) {
                // A piece with a ratio of 0 is listed but doesn't count as falling, so it isn't
                // looked up.
                const MstPieceInfo* piece =
                    drop->ratio > 0
                        ? table->MstPieceInfoTable->TryFindByPieceInfoId(static_cast<PieceInfoId>(drop->id))
                        : nullptr;
                // A piece that isn't found counts as colour 0. No picture stands for 0, so it
                // lights nothing.
                const auto color = piece ? static_cast<std::size_t>(piece->PieceColor) : 0;
                if (color < falls.size())
                    falls[color] = true;
            }
        }
    }
    // One picture for each place; further calls with the same number of places change nothing
    // here.
    piecePictures.resize(PieceDrops.size());
    for (std::size_t i = 0; i < PieceDrops.size(); ++i) {
        // Pictures begin with 1 and places with 0: place 0 shows piece_icon_1 and reads falls[1].
        // With seven colours there can be at most six places.
        piecePictures[i].Show(PieceDrops[i], "piece_icon_" + std::to_string(i + 1));
        // Colours that don't fall are dimmed and not hidden, so the row keeps its shape.
        PieceDrops[i]->SetAlpha(falls[i + 1] ? 1.0F : 0.22F);
    }
}

void TeamSelectTopContent::SetSkillObj(int index)
{
    // Remembered for the next redraw and for finding the next panel. Just the panel with this
    // index is active; an index out of range would hide them all.
    skillObjIndex = index;
    for (int i = 0; i < static_cast<int>(skillObjs.size()); ++i)
        skillObjs[static_cast<std::size_t>(i)]->SetActive(i == index);
}

// The pages

void TeamSelectTopContentLoop::InitButton(const TeamPageHandlers& handlers)
{
    // All pages get the handlers, not only the shown one, since any of them can be moved into view
    // later.
    for (const auto& content : Contents())
        static_cast<TeamSelectTopContent&>(*content).SetHandlers(handlers);
}

void TeamSelectTopContentLoop::OnChangePage()
{
    // With an empty list there is no team to report, and the index would be out of range.
    if (!infoList.empty())
        SetSelectedTeamNo(
            infoList[static_cast<std::size_t>(PageToIndex(ShownPage()))]->teamPuzzleInfo->TeamNo);
}

TeamSelectTopContent* TeamSelectTopContentLoop::GetContent(std::uint8_t teamNo) const
{
    for (const auto& content : Contents()) {
        auto& page = static_cast<TeamSelectTopContent&>(*content);
        // A page with a negative entry is passed over even if it still has an info. So null can
        // also mean that the team exists but no page holds it at present.
        if (page.Entry() >= 0 && page.info && page.info->teamPuzzleInfo->TeamNo == teamNo)
            return &page;
    }
    return nullptr;
}

void TeamSelectTopContentLoop::ChangeToTeam(std::uint8_t teamNo, bool immediately)
{
    // Sought by number, because the list is ordered by index. An unknown number changes nothing.
    const auto found = std::ranges::find_if(infoList, [teamNo](const Own<TeamSelectTopData>& data) {
        return data->teamPuzzleInfo->TeamNo == teamNo;
    });
    if (found != infoList.end())
        ChangePage(FindNearestPage(static_cast<int>(found - infoList.begin())), immediately).Forget();
}

// The sign gives the direction: -1 is one page back, 1 is one page on. The pages don't have to be
// waited for.
void TeamSelectTopContentLoop::Step(int pages)
{
    ChangePage(ShownPage() + pages).Forget();
}

void TeamSelectTopContentLoop::SetSkillObj(int index)
{
    // Set on all pages, so the next team appears with the same panel after a swipe.
    for (const auto& content : Contents())
        static_cast<TeamSelectTopContent&>(*content).SetSkillObj(index);
}

// The strength in detail

void TeamSelectSumParamDetails::Open(const ICardUtil::Cards& cards, CardAttributeCode attribute)
{
    const TeamTotal total = TotalOf(*cardUtil, cards, attribute);
    // Pairs each label with its value, so a new line of the pop-up needs only a new entry. The
    // first three are the parameters by kind, then come the cards' own strength and the full sum,
    // and last the three bonuses.
    const std::pair<engine::Label*, std::uint32_t> lines[] = {{auraText, total.aura},
                                                              {visualText, total.visual},
                                                              {charismaText, total.charisma},
                                                              {cardSumText, total.cards},
                                                              {sumParamText, total.Sum()},
                                                              {attributeEffectText, total.attributeBonus},
                                                              {leaderEffectText, total.leaderBonus},
                                                              {combinationText, total.combinationBonus}};
    for (const auto& [label, value] : lines)
        label->SetText(Util::GroupDigits(value));
    // The labels and the button are ready before the window starts to open, so old numbers aren't
    // seen. The opening isn't waited for.
    closeBtn->OnClick.Set(Bind(this, &TeamSelectSumParamDetails::CurtainCallBack));
    OpenWindow().Forget();
}

} // namespace k7n::TeamSetting
