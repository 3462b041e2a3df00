/*
 * Runs the screen where a player readies a team for a puzzle stage, picks boost and items, then
 * plays or skips the stage. The stage must be set before the teams, because skill checks, costs
 * and button states read it. The selected team number and the draft of boost, items and skill
 * panel are kept in the scene data, and the current team is looked up by that number. Changes to
 * cards, teams or boost end in RefreshView, which decides whether start and skip are offered. The
 * presenter at the end joins view and model through delegates in both directions.
 */
#include "client/frame/ColorUtil.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/OverScenePopUp.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/GimmickTutorialListPopUp.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/TargetPieceContent.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "client/user/UserTables.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/teams/Boosts.h"
#include "game/teams/SkipResults.h"
#include "game/teams/SkipTickets.h"
#include "game/teams/TeamPopUps.h"
#include "game/teams/TeamSelectScene.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/PuzzleStages.h"
#include "schema/messages/Shops.h"

#include <algorithm>

namespace k7n::TeamSetting {

REGISTER_COMPONENT(TeamSelectSceneView, PopUpBase, popUpContainer, defaultCanvasFadeController,
                   labelReturnButton, homeInfoBar, gimmickTuturialBtn, teamSelectTopContentLoop, leftBtn,
                   rightBtn, TargetPieceContents, noTargetObj, useItemData, noBoostObj, boostBtn,
                   boostCountText, startBtn, startBtnCostText, skipBtn, skipBtnMask, skipTicketText,
                   staminaBoostIcon, staminaStartIcon, passBtn, campaignBtn)
REGISTER_COMPONENT(TeamSelectSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Event stages store their boost under a key of their own, so a count chosen for an event doesn't
// replace the one remembered for ordinary stages.
std::string_view BoostKey(const MstPuzzleStage& stage)
{
    return stage.EventId != EventId{} ? "puzzle_boost_item_count_event" : "puzzle_boost_item_count";
}

// The order matters: index i here is also the index of the switch in useItemData and of the flag
// in the draft's items.
std::array<ItemId, 3> BoostItems(const MstPuzzleStage& stage)
{
    return {stage.BoostItemId1, stage.BoostItemId2, stage.BoostItemId3};
}

} // namespace

// Searches by number on each call instead of holding a pointer, since the list is rebuilt when
// teams are set. Gives null when the stored number belongs to none of the teams, or before there
// are any.
TeamSelectTopData* TeamSelectSceneView::Current() const
{
    const auto* pack = &sceneDataPack->GetData<TeamSelectSceneDataPack>();
    const auto found = std::ranges::find_if(teamDataList, [pack](const Own<TeamSelectTopData>& data) {
        return data->teamPuzzleInfo->TeamNo == pack->SelectedTeamPuzzle.TeamNo;
    });
    return found != teamDataList.end() ? found->Get() : nullptr;
}

// Worked out anew from the user's data on each call, so it follows stamina or items that change
// while the screen is open. Needs the stage row to be set.
PlayCost TeamSelectSceneView::Cost() const
{
    return CostOf(*table, *userData, *puzzleStageMst);
}

// Coming up

void TeamSelectSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<TeamSelectSceneView>();
    SetUpButtons();
}

void TeamSelectSceneView::SetUpButtons()
{
    // Takes either a member function or a lambda as the action, as both can be bound to this view.
    const auto bind = [this](const Ref<MainButton>& button, auto action) {
        button->OnClick.Set(Bind(this, action));
    };
    labelReturnButton->SetCallBack(Bind(this, &TeamSelectSceneView::Close));
    bind(gimmickTuturialBtn, &TeamSelectSceneView::GimmickViewBtn_OnClick);
    bind(boostBtn, &TeamSelectSceneView::BoostBtn_OnClick);
    bind(startBtn, &TeamSelectSceneView::StartBtn_OnClick);
    bind(skipBtn, &TeamSelectSceneView::SkipBtn_OnClick);
    bind(leftBtn, [this] { teamSelectTopContentLoop->Step(-1); });
    bind(rightBtn, [this] { teamSelectTopContentLoop->Step(1); });

    constexpr auto here = CampaignDetailDisplayScene::Puzzle;
    campaignBtn->GetNode().SetActive(campaignUtil->CanOpenCampaignDetail(here));
    bind(campaignBtn, [this] { campaignUtil->OpenCampaignDetail(popUpContainer, here); });

    const auto& purchases = userData->PurchaseTable->PurchaseInfo;
    // Purchase info can be null; the pass button is then hidden, just as for a user without the
    // pass.
    passBtn->GetNode().SetActive(purchases && purchases->IsZembriPassUser);
    // The hint stays open only while the button is held: the long press opens it at the button's
    // start position and the release closes it.
    passBtn->OnLongClick.Set(Bind(this, [this] {
        overScenePopUp->OpenOverScenePopUp(
            passBtn->StartPos,
            {.Title = textUtil->GetText(20500055), .Description = textUtil->GetText(20500056)},
            &passBtn->GetNode());
    }));
    passBtn->OnReleaseLongClick.Set(Bind(this, [this] { overScenePopUp->CloseOverScenePopUp(); }));
}

void TeamSelectSceneView::AfterBind()
{
    // Title and resources read the stage row, so SetStageData has to have run by the time the view
    // is bound.
    ShowTitle();
    ShowResources();
    defaultCanvasFadeController->Show().Forget();
    // It may come back below the screen that covered it.
    Begin(OpenWindow());
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::TeamSelectFirst, &GetNode(), popUpContainer);
}

void TeamSelectSceneView::ShowTitle()
{
    const CharacterId character = Pack().SelectedTeamPuzzle.CharacterId;
    // A play tied to one character shows that character's name and returns here, so the event icon
    // is loaded only under the general title.
    if (character != CharacterId{})
        return labelReturnButton->SetTitle(characterUtil->GetKernedCharacterEngName(character));
    labelReturnButton->SetTitle({textUtil->GetText(20300014), 3.3F});
    ShowEventIcon().Forget();
}

Task<> TeamSelectSceneView::ShowEventIcon()
{
    // The sprite arrives later, while the rest of the screen is already in use. Without one, both
    // stamina icons keep their sprite and colour.
    if (const auto icon = co_await eventUtil->GetStaminaIconSprite(puzzleStageMst->EventId)) {
        staminaBoostIcon->SetSprite(icon);
        staminaStartIcon->SetSprite(icon);
        staminaBoostIcon->SetColor(ColorUtil::WhiteColor);
        staminaStartIcon->SetColor(ColorUtil::WhiteColor);
    }
}

void TeamSelectSceneView::ShowResources()
{
    using Type = Home::HomeInfoBarContentType;
    // An ordinary stage is paid with stamina, an event stage with an item. The first place in the
    // bar therefore shows either stamina or the item that Cost() names, and on event stages only
    // the crystals keep their action button.
    if (puzzleStageMst->EventId == EventId{}) {
        homeInfoBar->Initialize({{.type = Type::Stamina, .isActionButton = true},
                                 {.type = Type::Money, .isActionButton = true},
                                 {.type = Type::Crystal, .isActionButton = true}});
        return;
    }
    homeInfoBar->Initialize({{.type = Type::AnyItem, .anyItemId = Cost().item},
                             {.type = Type::Money},
                             {.type = Type::Crystal, .isActionButton = true}},
                            false, true);
}

/// Another screen that lay on top has gone. Several tell it at times; the guide goes on once.
void TeamSelectSceneView::Refresh()
{
    // The answer is taken once, before the redraw. Pages, tickets and buttons are redrawn whatever
    // it is, since cards or stamina may have changed on the other screen; only the guide depends
    // on it.
    const bool isBack = ComeBack();
    teamSelectTopContentLoop->UpdateContentList();
    CheckSkipBtnMask();
    RefreshView();
    if (isBack)
        tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::TeamSelect, &GetNode(), popUpContainer);
}

// The stage

void TeamSelectSceneView::SetStageData(Own<k7n::StageData> data)
{
    puzzleStageData = Own<PuzzleStageData>(dynamic_cast<PuzzleStageData*>(data.Get()));
    // The row is looked up before anything is drawn, because every step below reads it.
    puzzleStageMst = FindStage(*table, *puzzleStageData);
    if (!puzzleStageMst)
        throw std::invalid_argument("the team screen was opened for a stage that isn't there");
    const MstPuzzleStage& stage = *puzzleStageMst;
    const bool isCoin = stage.IsCoinStage;
    // The draft has to be ready before ShowItems and ShowBoost, which read it. Choices already in
    // the pack win over those of the last play, and either way the boost is cut to what the user
    // can pay for now.
    sceneDataPack->Kept<PlayDraft>([this] {
        PlayDraft draft = Pack().Draft.value_or(LastPlay());
        // There may be less stamina left by now.
        draft.boost = AffordableBoost(Cost(), static_cast<int>(draft.boost));
        return draft;
    });
    ShowItems();
    ShowBoost();
    ShowTargets();
    // A coin stage has no boost, so a notice takes the button's place. Skipping is offered only on
    // stages that are neither coin nor event stages.
    boostBtn->GetNode().SetActive(!isCoin);
    noBoostObj->SetActive(isCoin);
    skipBtn->GetNode().SetActive(!isCoin && stage.EventId == EventId{});

    const auto record = userData->UserPuzzleMapTable->GetPuzzleStageInfo(
        stage.PuzzleMapId, stage.PuzzleStageNo, stage.PuzzleType);
    // Having a record is not enough: one with a high score of 0 still counts as not cleared. The
    // mask is set after this because it reads the flag.
    isPuzzleClear = record && record->HighScore != 0;
    CheckSkipBtnMask();
}

PlayDraft TeamSelectSceneView::LastPlay() const
{
    const MstPuzzleStage& stage = *puzzleStageMst;
    PlayDraft last;
    // On a coin stage the saved count is not read and the draft keeps its default boost. Elsewhere
    // 1 is the fallback passed for a stage kind with no saved count.
    if (!stage.IsCoinStage)
        last.boost = static_cast<std::uint32_t>(Util::LoadInt(BoostKey(stage), 1));
    const auto items = BoostItems(stage);
    std::ranges::transform(items, last.items.begin(), &TeamSelectItemBoostContent::WasTaken);
    return last;
}

void TeamSelectSceneView::ShowItems()
{
    const auto items = BoostItems(*puzzleStageMst);
    // Each switch writes straight into the draft, so the choice is still there when the draft is
    // handed to the screen below. i is captured by value, as the handler runs long after the loop.
    // useItemData must not be longer than the draft's items.
    for (std::size_t i = 0; i < useItemData.size(); ++i) {
        useItemData[i]->Init(items[i], Draft().items[i]);
        useItemData[i]->OnSwitch = Bind(this, [this, i](bool isOn) { Draft().items[i] = isOn; });
    }
}

void TeamSelectSceneView::ShowTargets()
{
    const auto& file = puzzleStageData->StageInfo;
    // The k7n:: is needed: inside the class the plain name would find this method and not the free
    // function. The stage file may be null here, and the gimmick button then stays hidden.
    const std::size_t count =
        k7n::ShowTargets(TargetPieceContents, file.Get(), puzzleStageMst->CardAttributeCode);
    noTargetObj->SetActive(count == 0);
    gimmickTuturialBtn->GetNode().SetActive(
        file && !stageUtil->GetStageGimmickTutorialList(*file, {}, false).empty());
}

void TeamSelectSceneView::CheckSkipBtnMask()
{
    // Called again after a skip and after a return to this screen, as both can change the ticket
    // count. The mask only shows the state; SkipBtn_OnClick tests the same two conditions itself
    // and tells the player which one failed.
    const std::uint32_t tickets =
        userData->UserItemTable->FindById(ItemId::SkipTicketAutoRecovery)->ItemCount;
    skipTicketText->SetText("×" + Util::GroupDigits(tickets));
    skipBtnMask->SetActive(!isPuzzleClear || tickets == 0);
}

// The teams

void TeamSelectSceneView::SetTeamPuzzleInfoList(const TeamSelectSceneModel::Teams& teams)
{
    // Builds the pages from scratch. Each entry refers to the same team object that was passed in,
    // so a later change of its slots is seen by whoever else shares it.
    teamDataList.clear();
    for (const auto& team : teams) {
        auto data = engine::New<TeamSelectTopData>();
        data->teamPuzzleInfo = team;
        data->PuzzleStageData = puzzleStageData;
        data->SupportCardData = supportCardData;
        teamDataList.push_back(std::move(data));
    }
    // Teams may arrive in any order. Sorting sets the order of the pages and makes front() the
    // lowest number, which the fallback below relies on.
    std::ranges::sort(teamDataList, {},
                      [](const Own<TeamSelectTopData>& data) { return data->teamPuzzleInfo->TeamNo; });
    CheckSkills();
    SelectedTeamData& selected = Pack().SelectedTeamPuzzle;
    // With 7 stored and teams 1 to 5 at hand, Current() is null and the selection becomes 1. An
    // empty list leaves the stored number alone.
    if (!Current() && !teamDataList.empty()) // It was stored for another set of teams.
        selected.TeamNo = teamDataList.front()->teamPuzzleInfo->TeamNo;
    // A copy, because selected refers into the pack and the handler left by an earlier call writes
    // to that same field. The page to open stays fixed during the setup below.
    const std::uint8_t teamNo = selected.TeamNo;
    teamSelectTopContentLoop->Init(teamDataList);
    teamSelectTopContentLoop->InitButton(PageHandlers());
    teamSelectTopContentLoop->SetSkillObj(Draft().skillPanel);
    teamSelectTopContentLoop->ChangeToTeam(teamNo, true);
    // Attached after ChangeToTeam, so on the first fill the opening jump can't come through here.
    // The buttons are refreshed with each change of team, as the next team may be incomplete or
    // have the wrong leader.
    teamSelectTopContentLoop->SetSelectedTeamNo = Bind(this, [this](std::uint8_t no) {
        Pack().SelectedTeamPuzzle.TeamNo = no;
        Pack().TeamNo = no; // The screen begins there when it is loaded again, after a visit to a shop.
        RefreshView();
    });
    RefreshView();
}

TeamPageHandlers TeamSelectSceneView::PageHandlers()
{
    // The lambdas read the Open delegates when a button is pressed, not when the handlers are
    // built, so the presenter may assign them later. The support card leads back through Close, to
    // the list it was picked from.
    return {.card = Bind(this, &TeamSelectSceneView::Card_OnClick),
            .longPress = Bind(this, &TeamSelectSceneView::Card_OnLongClick),
            .supportCard = Bind(this, &TeamSelectSceneView::Close),
            .combination = Bind(this, &TeamSelectSceneView::CombinationBtn_OnClick),
            .parameters = Bind(this, &TeamSelectSceneView::SumParamDetailsBtn_OnClick),
            .costume = Bind(this, [this] { MakeRoom(OpenTeamSelectCostumeChangeScene); }),
            .setting = Bind(this, [this] { OpenTeamSelectSettingScene(); }),
            .recommend = Bind(this, &TeamSelectSceneView::RecommendBtn_OnClick),
            .management = Bind(this, [this] { MakeRoom(OpenTeamSelectManagementScene); }),
            .skillPanel = Bind(this, [this](int index) {
                // Kept in the draft so that SetTeamPuzzleInfoList can show the same panel when the
                // pages are built again.
                Draft().skillPanel = index;
                teamSelectTopContentLoop->SetSkillObj(index);
            })};
}

/// All teams have been saved.
void TeamSelectSceneView::RefreshTeamDataList(const TeamSelectSceneModel::Teams& teams)
{
    // Replaces team objects by number and leaves the entries, their order and the pages in place.
    // A team with an unknown number is ignored, and an entry with no match keeps the team it had.
    for (const auto& team : teams) {
        for (const Own<TeamSelectTopData>& data : teamDataList) {
            if (data->teamPuzzleInfo->TeamNo == team->TeamNo)
                data->teamPuzzleInfo = team;
        }
    }
    // Runs before the pages update, so that they are drawn with flags that fit the new cards.
    CheckSkills();
    teamSelectTopContentLoop->UpdateContentList();
    teamSelectTopContentLoop->ChangeToTeam(Pack().SelectedTeamPuzzle.TeamNo, false);
    RefreshView();
}

// Has to be repeated after every change of cards or teams, because StartBtn_OnClick trusts the
// stored flags and doesn't work them out again.
void TeamSelectSceneView::CheckSkills()
{
    for (const Own<TeamSelectTopData>& data : teamDataList)
        data->IsSkillAvailableList = stageUtil->CheckTeamNotAvailableSkill(
            *data->teamPuzzleInfo, *puzzleStageData, supportCardData.Get());
}

// An id without a card row, such as that of an empty slot, is refused even when no particular
// character is wanted.
bool TeamSelectSceneView::IsLeaderAllowed(CharacterCardId id) const
{
    const CharacterId wanted =
        sceneDataPack->GetData<TeamSelectSceneDataPack>().SelectedTeamPuzzle.CharacterId;
    const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    return card && (wanted == CharacterId{} || card->CharacterId == wanted);
}

/// A play needs a full team with the right leader. Missing stamina leads to where there is more; missing
/// event items can't be had here.
void TeamSelectSceneView::RefreshView()
{
    const TeamSelectTopData* current = Current();
    // Without a current team the slots are all empty, which fails the count below and hides both
    // buttons.
    const TeamSlots slots = current ? SlotsOf(*current->teamPuzzleInfo) : TeamSlots{};
    // Take a full team with the right leader and a boost of 3 that can't be paid. On an event
    // stage the buttons vanish; on an ordinary one they stay, and pressing start opens the stamina
    // screen. The boost is part of this test, which is why ChangeBoostCount refreshes too.
    const bool isReady = std::ranges::count(slots, CharacterCardId{}) == 0 && IsLeaderAllowed(slots[0]) &&
                         (puzzleStageMst->EventId == EventId{} || Cost().Covers(Draft().boost));
    for (const auto& button : {startBtn, skipBtn})
        isReady ? button->ShowButton() : button->HideButton();
}

// The common end of every card change here. The slots are written into the shared team, the team
// is noted as unsaved, and then flags, pages and buttons follow in that order, each relying on the
// step before.
void TeamSelectSceneView::SetCards(const engine::Shared<TeamPuzzleInfo>& team, const TeamSlots& slots)
{
    SetSlots(*team, slots);
    userData->UserTeamPuzzleTable->KeepUnsaved(team);
    CheckSkills();
    teamSelectTopContentLoop->UpdateContentList();
    RefreshView();
}

void TeamSelectSceneView::Card_OnClick(int slot, CardData& card)
{
    if (!Current())
        return;
    MakeRoom(Bind(this, [this, slot, id = card.CharacterCardId] {
        // Remembers the slot for SetNewCharacterCardId, which receives only the id of the chosen
        // card and not its place.
        Pack().PreSelectIndex = slot;
        OpenCardSelector(id, slot, SlotsOf(*Current()->teamPuzzleInfo));
    }));
}

void TeamSelectSceneView::Card_OnLongClick(CardData& card)
{
    // An empty slot has no details to show.
    if (card.CharacterCardId != CharacterCardId{})
        MakeRoom(Bind(this, [this, &card] { OpenCardDetails(card); }));
}

void TeamSelectSceneView::SetNewCharacterCardId(CharacterCardId id)
{
    // The second half of a card change: the selector has returned an id, and the slot comes from
    // PreSelectIndex. The new line-up is worked out as a separate value and reaches the team only
    // through SetCards, so a refused change leaves the team as it was.
    TeamSelectTopData* current = Current();
    if (!current)
        return;
    const auto& team = current->teamPuzzleInfo;
    const CharacterId leader = Pack().SelectedTeamPuzzle.CharacterId;
    // The function passed along tells PutCard whether a card shows the wanted leader's character.
    // A card without a row never does.
    const TeamSlots slots = PutCard(SlotsOf(*team), static_cast<std::size_t>(Pack().PreSelectIndex), id,
                                    [this, leader](CharacterCardId card) {
                                        const MstCharacterCard* row =
                                            table->MstCharacterCardTable->TryFindByCharacterCardId(card);
                                        return row && row->CharacterId == leader;
                                    });
    // Who is led to the first play needs a team that can begin it.
    if (slots[0] != CharacterCardId{} || tutorialUtil->HasSecondPuzzleTutorialClear())
        SetCards(team, slots);
}

void TeamSelectSceneView::CombinationBtn_OnClick()
{
    const TeamSelectTopData* current = Current();
    // The combinations are taken from the page of the current team, so nothing opens while that
    // page doesn't exist.
    const auto* page =
        current ? teamSelectTopContentLoop->GetContent(current->teamPuzzleInfo->TeamNo) : nullptr;
    if (!page)
        return;
    popUpContainer->CreatePopup<TeamSelectCombination>()->Open(
        page->GetCombinationContentDataList(), Bind(this, &TeamSelectSceneView::Card_OnLongClick));
}

void TeamSelectSceneView::SumParamDetailsBtn_OnClick()
{
    if (const TeamSelectTopData* current = Current())
        popUpContainer->CreatePopup<TeamSelectSumParamDetails>()->Open(current->Cards(),
                                                                       puzzleStageMst->CardAttributeCode);
}

void TeamSelectSceneView::RecommendBtn_OnClick()
{
    TeamSelectTopData* current = Current();
    if (!current)
        return;
    const auto& team = current->teamPuzzleInfo;
    // This fills the team directly. SetCards then writes the same slots back, for the sake of what
    // comes with it: noting the team as unsaved, checking skills and redrawing.
    stageUtil->SetRecommendParty(*team, *puzzleStageData);
    SetCards(team, SlotsOf(*team));
}

// What the play brings

void TeamSelectSceneView::BoostBtn_OnClick()
{
    popUpContainer->CreatePopup<TeamSelectStaminaBoost>()->Open(
        *puzzleStageMst, Cost(), Draft().boost, Bind(this, &TeamSelectSceneView::ChangeBoostCount));
}

void TeamSelectSceneView::ChangeBoostCount(std::uint32_t count)
{
    Draft().boost = count;
    ShowBoost();
    RefreshView();
}

void TeamSelectSceneView::ShowBoost()
{
    // A boost of 1 is a plain play, so its label is hidden. The price grows in step: at 10 for
    // each play, a boost of 3 shows 30 on the start button.
    const std::uint32_t boostCount = Draft().boost;
    boostCountText->GetNode().SetActive(boostCount != 1);
    boostCountText->SetText(Util::ReplaceAll(textUtil->GetText(20500011), "{0}", std::to_string(boostCount)));
    startBtnCostText->SetText(std::to_string(Cost().each * boostCount));
}

void TeamSelectSceneView::GimmickViewBtn_OnClick()
{
    // The stage file is used without a test, because ShowTargets shows this button only when the
    // file exists and has tutorials to list.
    popUpContainer->CreatePopup<GimmickTutorialListPopUp>()
        ->Open(stageUtil->GetStageGimmickTutorialList(*puzzleStageData->StageInfo, {}, false))
        .Forget();
}

// The start

void TeamSelectSceneView::StartBtn_OnClick()
{
    // A press while the screen is already leaving does nothing, so a double tap can't start two
    // plays.
    const TeamSelectTopData* current = Current();
    if (IsLeaving() || !current)
        return;
    // Only stamina is tested here. On event stages RefreshView has already hidden the button when
    // the items fall short.
    if (puzzleStageMst->EventId == EventId{} && !Cost().Covers(Draft().boost)) {
        OpenStaminaRecoveryScene();
        return;
    }
    // The warning about unusable skills is held back until the second puzzle tutorial is done.
    // Confirming it goes on to StartPlay; otherwise the player stays here and can change the team.
    if (tutorialUtil->HasSecondPuzzleTutorialClear() &&
        std::ranges::count(current->IsSkillAvailableList, false) > 0) {
        popUpContainer->CreatePopup<TeamSelectNotAvailableSkill>()->Init(
            current->Cards(), current->IsSkillAvailableList, Bind(this, [this] { StartPlay(); }),
            Bind(this, &TeamSelectSceneView::Card_OnLongClick));
        return;
    }
    StartPlay();
}

void TeamSelectSceneView::StartPlay()
{
    // Collects the choice and hands it to the model without closing the screen. Closing and saving
    // wait until the model calls back into LeaveForPlay.
    PlayChoice choice{.team = Current()->teamPuzzleInfo, .boost = Draft().boost};
    for (std::size_t i = 0; i < choice.items.size(); ++i)
        choice.items[i] = useItemData[i]->IsOn();
    OnStart(std::move(choice)).Forget();
}

void TeamSelectSceneView::LeaveForPlay()
{
    PlaySE(CommonSE::BigDecision);
    // Boost and items are saved at this point and not when they are changed, so LastPlay later
    // finds what was really played with, not what was merely tried out.
    Util::SaveInt(BoostKey(*puzzleStageMst), static_cast<int>(Draft().boost));
    for (const auto& item : useItemData)
        item->SaveBoostItem();
    RootCloseWindow().Forget();
}

// Skipping

void TeamSelectSceneView::SkipBtn_OnClick()
{
    if (IsLeaving())
        return;
    // The uncleared stage is reported first, so a player who also lacks tickets sees only that
    // message.
    if (!isPuzzleClear) {
        popUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::PuzzleNotClear);
        return;
    }
    if (userData->UserItemTable->FindById(ItemId::SkipTicketAutoRecovery)->ItemCount == 0) {
        popUpContainer->CreatePopup<SkipTicketRibbon>()->Init();
        return;
    }
    const auto& purchases = userData->PurchaseTable->PurchaseInfo;
    // Both pop-ups are handled through their common base. The cast on one branch gives the
    // conditional a single type, to which the other branch converts.
    SkipticketBase* popUp = purchases && purchases->IsZembriPassUser
                                ? static_cast<SkipticketBase*>(popUpContainer->CreatePopup<SkipTicketPass>())
                                : popUpContainer->CreatePopup<SkipTicketNormal>();
    popUp->Init({.cost = Cost(),
                 .event = puzzleStageMst->EventId,
                 .skip = Bind(this, [this](std::uint32_t count) { SkipPuzzle(count); }),
                 .recoverStamina = OpenStaminaRecoveryScene});
}

void TeamSelectSceneView::SkipPuzzle(std::uint32_t count)
{
    const TeamSelectTopData* current = Current();
    if (!current)
        return;
    // The ranks must be cached before the request goes out, while they are still those from before
    // the skip. The model reports back through ShowSkipResult.
    paramUtil->CacheRank();
    OnPuzzleSkip(count, current->teamPuzzleInfo).Forget();
}

void TeamSelectSceneView::ShowSkipResult(const PuzzleSkipOutParam& result)
{
    // Opens a chain in which each pop-up starts the next: items, then the event if there is one,
    // then ranks, then EndSkip. The mask comes first because the skip has used up tickets.
    CheckSkipBtnMask();
    paramUtil->AddPlayReward(result.PuzzleRewardDropInfo);
    const bool hasEvents = !result.EventInfos.empty();
    // A result without drops becomes an empty one, so both pop-ups can dereference it.
    const auto drop =
        result.PuzzleRewardDropInfo ? result.PuzzleRewardDropInfo : engine::Shared(PuzzleRewardDropInfo{});
    // The result is only borrowed for this call, while the pop-ups go on later. What they need is
    // therefore copied into the closures.
    const auto showRanks = [this, param = result.ParamInfo](int page) { ShowRankResult(page, param); };
    Delegate<void()> next = Bind(this, [showRanks] { showRanks(2); });
    // Without events there are 2 pages and the ranks are page 2. With events there are 3, the
    // ranks move to page 3, and the event window goes in between, showing the first event of the
    // result only.
    if (hasEvents) {
        next = Bind(this, [this, drop, showRanks, event = result.EventInfos.front()->EventId,
                           rates = result.EventBonusIncreaseRates] {
            popUpContainer->CreatePopup<SkipResultEventPopUp>()->Init(
                *drop, *puzzleStageMst, event, rates, RankOfSkips, Bind(this, [showRanks] { showRanks(3); }));
        });
    }
    popUpContainer->CreatePopup<SkipResultItemPopUp>()->Init(
        *drop, result.PuzzleRewardOtherInfo ? *result.PuzzleRewardOtherInfo : PuzzleRewardOtherInfo{},
        hasEvents ? 3 : 2, std::move(next));
}

void TeamSelectSceneView::ShowRankResult(int page, engine::Shared<ParamInfo> param)
{
    // When the skip brought no new parameters, the ones stored for the user are shown.
    if (!param)
        param = userData->ParamInfoUserTable->ParamInfo;
    popUpContainer->CreatePopup<SkipResultRankPopUp>()->Init(page, *param, Pack().LastTeamInfo,
                                                             Bind(this, &TeamSelectSceneView::EndSkip));
}

void TeamSelectSceneView::EndSkip()
{
    // Pages and buttons are redrawn because the skip may have used up stamina; after that the
    // model is told to reset its skip team.
    teamSelectTopContentLoop->UpdateContentList();
    RefreshView();
    OnResetSkipTeam();
}

// Going back

/// Back to the list of the cards that others lend. Team, boost and items are the same afterwards.
void TeamSelectSceneView::Close()
{
    // Hands over the team number and the draft as two separate messages before leaving. With no
    // screen below there is nobody to tell, and the view just closes.
    if (const Ref<IPresenter> below = ScreenBelow()) {
        below->ReceiveData(Pack().SelectedTeamPuzzle.TeamNo);
        below->ReceiveData(Draft());
    }
    Leave(HistoryManager::RefreshFrontScreen).Forget();
}

// Connecting

void TeamSelectScenePresenter::BindToModel()
{
    // The calls from model to view. Setting the team list rebuilds the pages, while refreshing it
    // swaps the teams inside the existing ones, so the two must not be exchanged.
    model->SetStageData = Bind(view, &TeamSelectSceneView::SetStageData);
    model->SetSupportCard = Bind(view, &TeamSelectSceneView::SetSupportCard);
    model->SetTeamPuzzleInfoList = Bind(view, &TeamSelectSceneView::SetTeamPuzzleInfoList);
    model->RefreshTeamPuzzleInfoList = Bind(view, &TeamSelectSceneView::RefreshTeamDataList);
    model->SetNewCharacterCardId = Bind(view, &TeamSelectSceneView::SetNewCharacterCardId);
    model->OnShowSkipResult = Bind(view, &TeamSelectSceneView::ShowSkipResult);
    model->OnLeaveForPlay = Bind(view, &TeamSelectSceneView::LeaveForPlay);
}

void TeamSelectScenePresenter::BindToView()
{
    using M = TeamSelectSceneModel;
    // The calls from view to model. OnStart reaches the model's StartPlay, not the view's method
    // of the same name, which is the one that fires it.
    view->OnStart = Bind(model, &M::StartPlay);
    view->OnPuzzleSkip = Bind(model, &M::PuzzleSkip);
    view->OnResetSkipTeam = Bind(model, &M::ResetSkipTeam);
    view->OpenCardSelector = Bind(model, &M::OpenCardSelectorScene);
    view->OpenCardDetails = Bind(model, &M::OpenCardDetailsScene);
    view->OpenTeamSelectManagementScene = Bind(model, &M::OpenTeamSelectManagementScene);
    view->OpenTeamSelectCostumeChangeScene = Bind(model, &M::OpenTeamSelectCostumeChangeScene);
    view->OpenTeamSelectSettingScene = Bind(model, &M::OpenTeamSelectSettingScene);
    view->OpenStaminaRecoveryScene = Bind(model, &M::OpenStaminaRecoveryScene);
}

} // namespace k7n::TeamSetting
