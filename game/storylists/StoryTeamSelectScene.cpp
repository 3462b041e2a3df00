/*
 * Lets the player choose and change a team for a story stage and starts the puzzle with it. The
 * model works on copies of the user's teams; each change is kept as unsaved in the user data, and
 * the view is told to draw again. The server hears of the changes when the player leaves or
 * starts, and a start goes on after it has accepted them. The number of the chosen team lives in
 * the scene's data pack, which model and view both read, so it has to be right before the start
 * button is judged.
 */
#include "game/storylists/StoryTeamSelectScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/screens/WayToPuzzle.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/stories/StoryRecords.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/InAppNotificationTable.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/core/Once.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "game/storylists/StoryWindows.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Stories.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Puzzle.h"

namespace k7n::Story {

REGISTER_COMPONENT(StoryTeamSelectSceneView, PopUpBase, popUpContainer, labelReturnButton, leftBtn, rightBtn,
                   startBtn, gimmickTuturialBtn, storyTeamSelectContentLoop, noTargetObj, targets,
                   puzzleStageTarget)
REGISTER_COMPONENT(StoryTeamSelectSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Where PlayPuzzle leaves the number of the team that played, for AfterBind to find.
constexpr std::string_view LastTeamKey = "last_story_team_no";

StoryIdentifier SectionOf(const StoryStageData& stage)
{
    return {stage.StoryTypeCode, stage.StoryTargetBaseId, stage.StoryTargetChapterId,
            stage.StoryTargetSectionNo};
}

} // namespace

// The model

void StoryTeamSelectSceneModel::AfterBind()
{
    // Comes before ShowTeam, because ReadTeams judges the leaders by leaderCharacterId. An empty
    // id means that the stage leaves the choice open.
    const MstPuzzleStoryStage* stage = FindStage(*table, SectionOf(Stage()));
    leaderCharacterId = stage ? stage->CharacterId : CharacterId{};
    // Zero means that no team was named on the way here. The one that played last is taken then,
    // or team 1 if none is stored.
    ShowTeam(Pack().TeamNo == 0 ? Util::LoadInt(LastTeamKey, 1) : Pack().TeamNo);
    Model::AfterBind();
}

/// New pages begin with the first team, and say so.
void StoryTeamSelectSceneModel::ShowTeam(int teamNo)
{
    teams = ReadTeams();
    OnSetTeamStoryInfo(teams, Own<StoryStageData>(&Stage()), Pack().SupportCard);
    // Written after the pages are set, because new pages report their first team and would replace
    // it. The number is held between 1 and the count of teams: of five teams, 7 becomes 5. The
    // inner max keeps the upper bound at 1 when there are no teams, as std::clamp needs a bound
    // that isn't below the lower one.
    Pack().TeamNo = std::clamp(teamNo, 1, std::max(static_cast<int>(teams.size()), 1));
    OnSelectTeam(Pack().TeamNo);
}

bool StoryTeamSelectSceneModel::CanLead(CharacterCardId card) const
{
    // An empty slot passes too: it holds no wrong leader, and the start button stays hidden while
    // there is a gap.
    if (leaderCharacterId == CharacterId{} || card == CharacterCardId{})
        return true;
    const auto* row = table->MstCharacterCardTable->TryFindByCharacterCardId(card);
    // When the stage wants a certain character, a card that the master data doesn't know can't
    // lead.
    return row && row->CharacterId == leaderCharacterId;
}

/// Copies: a stage that wants a leader of its own takes those of the other teams away only here.
StoryTeams StoryTeamSelectSceneModel::ReadTeams() const
{
    StoryTeams copies;
    for (const auto& team : userData->UserTeamStoryTable->GetAllData()) {
        // A new object for each team, so that changes made here don't reach the user's table
        // before KeepTeam.
        copies.emplace_back(*team);
        if (!CanLead(team->TeamLeader))
            copies.back()->TeamLeader = CharacterCardId{};
    }
    std::ranges::sort(copies, {}, [](const StoryTeam& team) { return team->TeamNo; });
    return copies;
}

/// Other screens see at once what the player has chosen. A leader who was only taken away for this stage
/// still leads his team elsewhere.
void StoryTeamSelectSceneModel::KeepTeam()
{
    // One more copy, so that a leader put back below is stored but doesn't appear on the page.
    const auto team = engine::Shared(Team());
    const auto& known = userData->UserTeamStoryTable->GetAllData();
    // The team as the user data has it now, with the leader that ReadTeams may have taken away. A
    // team that isn't found gives an empty leader, which CanLead lets pass, so nothing is put
    // back.
    const auto before = std::ranges::find(known, team->TeamNo, [](const auto& one) { return one->TeamNo; });
    const CharacterCardId leader = before != known.end() ? (*before)->TeamLeader : CharacterCardId{};
    const bool isElsewhere = std::ranges::count(SlotsOf(*team), leader) > 0;
    // Three things have to hold: the slot is still empty; the old leader can't lead here, so the
    // stage took him away and not the player; and he has no other slot by now, or the team would
    // hold him twice. Say card 12 led and the stage wants another character: if the slot stays
    // empty, 12 is stored as leader; if 12 has become a member, the slot is stored empty.
    if (team->TeamLeader == CharacterCardId{} && !CanLead(leader) && !isElsewhere)
        team->TeamLeader = leader;
    userData->UserTeamStoryTable->KeepUnsaved(team);
}

void StoryTeamSelectSceneModel::TakeTeam()
{
    // Stored first and then drawn. To be called after Team() has been changed in place.
    KeepTeam();
    OnTeamChanged();
}

void StoryTeamSelectSceneModel::ReceiveData(const std::any& data)
{
    // The type tells the answers apart: a card id is a card for a slot, a std::uint8_t is a team
    // number. any_cast wants the exact type, so a number sent as int would be passed over without
    // a word.
    if (const auto* card = std::any_cast<CharacterCardId>(&data)) {
        SetSlots(Team(), PutCard(SlotsOf(Team()), static_cast<std::size_t>(Pack().PreSelectIndex), *card,
                                 [this](CharacterCardId id) { return CanLead(id); }));
        TakeTeam();
    } else if (const auto* teamNo = std::any_cast<std::uint8_t>(&data)) {
        // Reads all the teams anew, so changes made on another screen show as well as the number.
        ShowTeam(*teamNo);
    }
}

void StoryTeamSelectSceneModel::OpenCardSelectorScene(int slot)
{
    // Written down now, because the card comes back through ReceiveData without its slot.
    Pack().PreSelectIndex = slot;
    const TeamSlots slots = SlotsOf(Team());
    const bool isLeader = slot == 0;
    // The character that the stage wants goes in twice: once whatever the slot, and once for the
    // leader's slot alone, with an empty id in its place for members.
    sceneLoaderManager->OpenCardSelectorScene(
        slots[static_cast<std::size_t>(slot)], Card::CardSelectorLayout::Default,
        isLeader ? Card::SortFilterWinType::TeamLeader : Card::SortFilterWinType::TeamSelect,
        {slots.begin(), slots.end()}, leaderCharacterId, isLeader ? leaderCharacterId : CharacterId{},
        EventId{}, isLeader, Card::CardSelectorSceneHeaderTextType::Default);
}

void StoryTeamSelectSceneModel::OpenCardDetailsScene(Own<CardData> card)
{
    sceneLoaderManager->OpenCardDetailsScene(std::move(card));
}

void StoryTeamSelectSceneModel::OpenTeamSelectCostumeChangeScene()
{
    // Costumes go by character and not by card, so the leader's row is needed; without one nothing
    // opens.
    if (const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(Team().TeamLeader))
        sceneLoaderManager->OpenTeamSelectCostumeChangeScene(card->CharacterId);
}

void StoryTeamSelectSceneModel::OpenTeamSelectSettingScene()
{
    sceneLoaderManager->OpenOptionMenuScene(VolumeType::Puzzle);
}

void StoryTeamSelectSceneModel::OpenTeamSelectManagementScene()
{
    sceneLoaderManager->OpenTeamSelectManagementScene(
        leaderCharacterId, static_cast<std::uint8_t>(Pack().TeamNo), Pack().StageData,
        TeamSetting::TeamSelectManagementSceneOpenType::Story);
}

void StoryTeamSelectSceneModel::SetRecommendParty()
{
    // Writes into the working team, so the result goes through TakeTeam like a card picked by
    // hand.
    stageUtil->SetRecommendParty(Team(), Stage());
    TakeTeam();
}

/// Back to the cards that others lend, which lead here again with the same team. The story menu reads the
/// teams from the server again.
Task<> StoryTeamSelectSceneModel::Leave()
{
    // isBusy is shared with PlayPuzzle: while one of the two waits for the server, a further tap
    // on return or start does nothing.
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    // Told before the teams are sent, so the screen below knows the number whatever comes of that.
    // The cast matters, as ReceiveData here goes by the exact type too.
    if (const Ref<IPresenter> below = ScreenBelow())
        below->ReceiveData(static_cast<std::uint8_t>(Pack().TeamNo));
    // With any outcome but the two below, the player stays here and the teams not yet settled
    // remain unsaved, so the next try sends them again.
    const ApiOutcome outcome = co_await SendTeams();
    // Teams that the server won't have hold nobody here.
    if (outcome == ApiOutcome::Success || outcome == ApiOutcome::Refused)
        co_await LeaveScreen(HistoryManager::RefreshFrontScreen);
}

// The start

Task<ApiOutcome> StoryTeamSelectSceneModel::SendTeams()
{
    // A copy, because RefreshInfos changes what is unsaved while the loop runs.
    const auto unsaved = userData->UserTeamStoryTable->GetUnsaved();
    for (const StoryTeam& team : unsaved) {
        // One after the other, and the first failure ends it. With teams 1, 2 and 3 unsaved and 2
        // refused, 1 and 2 are settled, 3 waits for the next time and the outcome is Refused:
        // Leave goes on with that, PlayPuzzle doesn't.
        const ApiResult result =
            co_await apiManager->Send(engine::New<TeamStorySetAPI>(TeamStorySetInParam{
                                          team->TeamNo, team->TeamName, team->TeamLeader, team->TeamMember1,
                                          team->TeamMember2, team->TeamMember3}),
                                      {});
        // What the server won't have isn't offered again each time the player leaves.
        if (result || result.outcome == ApiOutcome::Refused)
            userData->UserTeamStoryTable->RefreshInfos({team});
        if (!result)
            co_return result.outcome;
    }
    co_return ApiOutcome::Success;
}

Task<bool> StoryTeamSelectSceneModel::PuzzleWithStoryStart()
{
    const StoryStageData& stage = Stage();
    const SupportCardData* support = Pack().SupportCard.Get();
    PuzzleWithStoryStartInParam request;
    request.StoryTypeCode = stage.StoryTypeCode;
    request.StoryTargetBaseId = stage.StoryTargetBaseId;
    request.StoryTargetChapterId = stage.StoryTargetChapterId;
    request.StoryTargetSectionNo = stage.StoryTargetSectionNo;
    // Names the team by its number, not by its cards, so the server has to know the team already.
    // That is why SendTeams goes first.
    request.TeamNo = static_cast<std::uint8_t>(Pack().TeamNo);
    if (support)
        DescribeSupport(request, *support, *cardUtil);
    const ApiResult result = co_await apiManager->Send(engine::New<PuzzleWithStoryStartAPI>(request), {});
    co_return static_cast<bool>(result);
}

/// Nothing goes before the server has said yes to everything.
Task<> StoryTeamSelectSceneModel::PlayPuzzle()
{
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    KeepTeam(); // It plays, whatever the server knows of it.
    // The order counts: && stops when the teams weren't all accepted, and || skips the start
    // request for a stage that has been read before. On a false result the player stays here, and
    // neither the team number nor the story is remembered.
    const bool isStarted =
        co_await SendTeams() == ApiOutcome::Success && (Stage().HasRead || co_await PuzzleWithStoryStart());
    if (!isStarted)
        co_return;
    PlaySE(CommonSE::BigDecision);
    // The model of the story menu switches them on again.
    userData->InAppNotificationTable->SetShouldDisplayNotification(false);
    Util::SaveInt(LastTeamKey, Pack().TeamNo);
    RememberStory();

    const StoryStageData& stage = Stage();
    // Taken from the working team and not from the user data, where KeepTeam may have put back a
    // leader who can't lead here.
    const TeamSlots slots = SlotsOf(Team());
    Puzzle::PuzzleSceneDataPack puzzle;
    puzzle.PuzzleStagePartyData =
        TeamSetting::PuzzleTeamData{.TeamNo = static_cast<std::uint8_t>(Pack().TeamNo),
                                    .TeamLeader = slots[0],
                                    .TeamMember1 = slots[1],
                                    .TeamMember2 = slots[2],
                                    .TeamMember3 = slots[3]};
    puzzle.SupportCardData = Pack().SupportCard;
    puzzle.stageData = Pack().StageData;
    puzzle.StoryTypeCode = stage.StoryTypeCode;
    puzzle.StoryTargetBaseId = stage.StoryTargetBaseId;
    puzzle.StoryTargetChapterId = stage.StoryTargetChapterId;
    puzzle.StoryTargetSectionNo = stage.StoryTargetSectionNo;
    // A stage may come without a story pack; the puzzle's own pack and HasReadStory then keep
    // their defaults.
    if (const auto* story = std::any_cast<StorySceneDataPack>(&stage.StorySceneDataPack)) {
        puzzle.StorySceneDataPack = *story;
        puzzle.HasReadStory = story->HasRead;
    }
    // Not awaited, so this screen closes while the way to the puzzle goes on.
    OnLeaveForPuzzle().Forget();
    audio->StopBGM();
    LeaveTeamForPuzzle("StoryTeamSelectScene", std::move(puzzle)).Forget();
}

/// After a kill in the puzzle, the story menu offers the story again.
void StoryTeamSelectSceneModel::RememberStory()
{
    const StoryStageData& stage = Stage();
    // Without a story pack there is nothing to offer again; a record from earlier is left as it
    // is.
    const auto* story = std::any_cast<StorySceneDataPack>(&stage.StorySceneDataPack);
    if (!story)
        return;
    // The story menu reads this in its AfterBind and deletes it. For a puzzle story, InPuzzle
    // makes its window choose text 50100056.
    Util::SetObject(LastStoryKey, LastStoryData{.storyTypeCode = stage.StoryTypeCode,
                                                .storyTargetBaseId = stage.StoryTargetBaseId,
                                                .storyTargetChapterId = stage.StoryTargetChapterId,
                                                .storyTargetSectionNo = stage.StoryTargetSectionNo,
                                                .isVoice = story->IsPlayVoice,
                                                .isSkip = story->IsSkipPuzzle,
                                                .isPuzzleStory = story->IsPuzzleStory,
                                                .puzzleStoryStatus = PuzzleStoryStatus::InPuzzle,
                                                .hasRead = story->HasRead});
    // Written at once, since an app that is killed gets no later chance.
    Util::Save();
}

// The view

void StoryTeamSelectSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<StoryTeamSelectSceneView>();
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    leftBtn->OnClick.Set(Bind(this, [this] { storyTeamSelectContentLoop->Turn(-1); }));
    rightBtn->OnClick.Set(Bind(this, [this] { storyTeamSelectContentLoop->Turn(1); }));
    startBtn->OnClick.Set(Bind(this, &StoryTeamSelectSceneView::StartBtn_OnClick));
    // teamWindows may be missing, but SetTargets hides the button in that case.
    gimmickTuturialBtn->OnClick.Set(
        Bind(this, [this] { teamWindows->OpenGimmickTutorials(*popUpContainer, *stageData); }));
    storyTeamSelectContentLoop->SetSelectedTeamNo = Bind(this, [this](int teamNo) {
        // Goes first, because the button is judged by the team number in the pack.
        SelectTeam(teamNo);
        RefreshStartButton();
    });
}

void StoryTeamSelectSceneView::SetTeamStoryInfo(StoryTeams teams, Own<StoryStageData> stage,
                                                Own<SupportCardData> supportCard)
{
    // ShowTeam may send new teams several times for the same stage. Doing this part once keeps the
    // targets from being added again each time.
    if (!stageData) {
        stageData = std::move(stage);
        SetTargets();
    }
    std::vector<StoryTeamSelectTopData> pages;
    for (const StoryTeam& team : teams)
        pages.push_back({team, stageData, supportCard});
    storyTeamSelectContentLoop->Init(std::move(pages));
    // After Init, because the actions are set on the contents that the list holds by then.
    BindPages();
}

void StoryTeamSelectSceneView::SetTargets()
{
    int count = 0;
    const auto& stage = stageData->StageInfo;
    if (stage) {
        for (const auto& target : stage->targetInfoList)
            engine::Instantiate(puzzleStageTarget, targets)->Init(count++, *target, *stageData);
    }
    // Zero covers both a stage without info and one whose list of targets is empty.
    noTargetObj->SetActive(count == 0);
    gimmickTuturialBtn->GetNode().SetActive(teamWindows && stage &&
                                            !stage->tutorial.tutorialDataList.empty());
}

void StoryTeamSelectSceneView::BindPages()
{
    // Looked up at the click, since the player may have swiped after the actions were set. It can
    // be null, hence the test at each use.
    const auto page = [this] {
        return storyTeamSelectContentLoop->GetContent(
            sceneDataPack->GetData<StoryTeamSelectSceneDataPack>().TeamNo);
    };
    const Delegate<void(CardData&)> showDetails = Bind(this, [this](CardData& card) {
        if (card.CharacterCardId != CharacterCardId{})
            MakeRoom(Bind(this, [this, card = Own<CardData>(&card)] { OpenCardDetails(card); }));
    });
    StoryTeamSelectContent::Actions actions;
    actions.hasDetails = static_cast<bool>(teamWindows);
    actions.OnCard = Bind(this, [this](int slot) {
        PlaySE(CommonSE::Open);
        // The borrowed card isn't picked from the player's own; closing leads back to the cards
        // that others lend.
        if (slot == 4)
            OnClose();
        else
            MakeRoom(Bind(this, [this, slot] { OpenCardSelector(slot); }));
    });
    actions.OnLongClick = showDetails;
    // No test of teamWindows here or in the next action: without them hasDetails is false and the
    // pages hide both buttons.
    actions.OnCombination = Bind(this, [this, page, showDetails] {
        if (const auto* team = page())
            teamWindows->OpenCombination(*popUpContainer, team->GetCombinationContentDataList(), showDetails);
    });
    actions.OnSumParamDetails = Bind(this, [this, page] {
        if (const auto* team = page())
            teamWindows->OpenSumParamDetails(*popUpContainer, team->GetCardDataList(), *stageData);
    });
    actions.OnCostume = Bind(this, [this] { MakeRoom(OpenCostumes); });
    actions.OnManagement = Bind(this, [this] { MakeRoom(OpenManagement); });
    actions.OnSetting = Bind(this, [this] { OpenSettings(); });
    actions.OnRecommend = Bind(this, [this] { Recommend(); });
    // Turns the shown pages together, so that a swipe to the next team shows the same kind of
    // skill.
    actions.OnSetSkillIndex = Bind(this, [this](int index) {
        for (auto* team : storyTeamSelectContentLoop->Pages())
            team->SetSkillObj(index);
    });
    // Goes through Contents and not Pages, so that contents which aren't shown at the moment get
    // their actions too.
    for (const auto& item : storyTeamSelectContentLoop->Contents())
        static_cast<StoryTeamSelectContent&>(*item).SetActions(actions);
}

void StoryTeamSelectSceneView::ShowTeam(int teamNo)
{
    storyTeamSelectContentLoop->ShowTeam(teamNo, true);
    RefreshStartButton();
}

void StoryTeamSelectSceneView::RefreshTeamStoryInfo()
{
    // The pages share their teams with the model, so drawing them again is enough and no data is
    // passed.
    storyTeamSelectContentLoop->UpdateContentList();
    RefreshStartButton();
}

void StoryTeamSelectSceneView::Refresh()
{
    ComeBack();
    RefreshStartButton();
}

/// All four have to be there; a borrowed card needn't.
void StoryTeamSelectSceneView::RefreshStartButton()
{
    const int teamNo = sceneDataPack->GetData<StoryTeamSelectSceneDataPack>().TeamNo;
    const auto* team = storyTeamSelectContentLoop->GetContent(teamNo);
    // Counts the empty slots: a single gap hides the button, and so does a team that has no page
    // at the moment.
    const bool isWhole =
        team && std::ranges::count(SlotsOf(*team->info.teamStoryInfo), CharacterCardId{}) == 0;
    isWhole ? startBtn->ShowButton() : startBtn->HideButton();
}

void StoryTeamSelectSceneView::StartBtn_OnClick()
{
    const int teamNo = sceneDataPack->GetData<StoryTeamSelectSceneDataPack>().TeamNo;
    const auto* page = storyTeamSelectContentLoop->GetContent(teamNo);
    if (!page)
        return;
    const auto available = page->AvailableSkills();
    // With five true flags the puzzle starts at once; a single false one brings up the question
    // first.
    if (std::ranges::find(available, false) == available.end())
        return Start();
    PlaySE(CommonSE::Open);
    // Start goes along as the answer, so both ways end in the same delegate. The details need no
    // test for an empty card here, as the window leaves empty slots out.
    popUpContainer->CreatePopup<StoryTeamSelectNotAvailableSkill>()->Init(
        page->info, available, Start, Bind(this, [this](CardData& card) {
            MakeRoom(Bind(this, [this, card = Own<CardData>(&card)] { OpenCardDetails(card); }));
        }));
}

// The two together

void StoryTeamSelectScenePresenter::BindToModel()
{
    // The model calls the first two in its AfterBind, so they have to be bound by then. RootClose
    // gives back a task, which PlayPuzzle lets run on its own.
    model->OnSetTeamStoryInfo = Bind(view, &StoryTeamSelectSceneView::SetTeamStoryInfo);
    model->OnSelectTeam = Bind(view, &StoryTeamSelectSceneView::ShowTeam);
    model->OnTeamChanged = Bind(view, &StoryTeamSelectSceneView::RefreshTeamStoryInfo);
    model->OnLeaveForPuzzle = Bind(view, &StoryTeamSelectSceneView::RootClose);
}

void StoryTeamSelectScenePresenter::BindToView()
{
    // New pages report their first team through this while the model is still inside ShowTeam, so
    // it has to bear a call from there.
    view->SelectTeam = Bind(model, &StoryTeamSelectSceneModel::SelectTeam);
    view->OpenCardSelector = Bind(model, &StoryTeamSelectSceneModel::OpenCardSelectorScene);
    view->OpenCardDetails = Bind(model, &StoryTeamSelectSceneModel::OpenCardDetailsScene);
    view->OpenCostumes = Bind(model, &StoryTeamSelectSceneModel::OpenTeamSelectCostumeChangeScene);
    view->OpenSettings = Bind(model, &StoryTeamSelectSceneModel::OpenTeamSelectSettingScene);
    view->OpenManagement = Bind(model, &StoryTeamSelectSceneModel::OpenTeamSelectManagementScene);
    view->Recommend = Bind(model, &StoryTeamSelectSceneModel::SetRecommendParty);
    view->Start = Bind(model, &StoryTeamSelectSceneModel::Start);
    view->OnClose = Bind(model, &StoryTeamSelectSceneModel::Close);
}

} // namespace k7n::Story
