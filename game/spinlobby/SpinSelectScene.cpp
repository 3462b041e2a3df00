/*
 * Lets the player put a team together and start a play with it. The model holds the chosen cards
 * in teamCardList and in a Draft that outlasts the screen, while the view draws a panel for each
 * slot and sends presses back through delegates. The team goes to the server on Start, on Leave
 * and when the view is destroyed, through TeamSpinSetAPI, which sends nothing if nothing has
 * changed. Start needs the team stored before it asks for a play, and keeps the answer locally
 * before the spin screen opens. isBusy stops Start and Leave from running together.
 */
#include "game/spinlobby/SpinSelectScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Missions.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/Spin.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/net/RestartUtil.h"
#include "client/spinsets/SpinCostume.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/PopUp.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Finally.h"
#include "engine/core/Once.h"
#include "game/spinlobby/SpinTopScene.h"
#include "schema/ITable.h"
#include "schema/messages/Player.h"
#include "schema/messages/Spin.h"
#include "schema/messages/Teams.h"

#include <algorithm>
#include <utility>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinSelectSceneView, LobbyView, spinCharaPanels, labelReturnButton, startBtn, campaignBtn,
                   feverGaugeFillArea, feverGaugeAnimator, maxStoryLvCardLabel, homeInfoBar, popUpContainer)
REGISTER_COMPONENT(SpinSelectSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr float NearlyFull = 0.8F;

// A default CharacterCardId marks an empty slot. A list with no cards at all counts as complete,
// since none_of is true for an empty range; TeamSpinSetAPI therefore tests for that case itself.
bool IsComplete(const SpinTeam& team)
{
    return std::ranges::none_of(team,
                                [](const auto& card) { return card->CharacterCardId == CharacterCardId{}; });
}

} // namespace

// The model

void SpinSelectSceneModel::AfterBind()
{
    Begin(Open());
}

Task<> SpinSelectSceneModel::Open()
{
    SetFeverGaugeAction(userData->TeamSpinInfo->FeverGauge, MaxFeverGauge);
    // What was saved since, on another screen of this kind, wins.
    auto& draft = sceneDataPack->Kept<Draft>();
    // draft.saved remembers which stored team the edits began from. If A was stored and the player
    // changed it to B, reopening with A still stored brings B back; if C has been stored
    // meanwhile, the edits are dropped and C is shown.
    if (const TeamMembers saved = MembersOf(*userData->TeamSpinInfo); draft.saved != saved)
        draft = {.members = saved, .saved = saved};
    for (const CharacterCardId card : draft.members)
        teamCardList.push_back(engine::New<SpinCardData>(card, CostumeOf(card)));
    InitCharaPanelAction(teamCardList);
    auto& pack = sceneDataPack->GetData<SpinSelectSceneDataPack>();
    // The exchange uses the flag up, so a later opening with the same pack doesn't lift the
    // curtain again.
    if (std::exchange(pack.IsSetCurtainAnimationAtSelf, false))
        co_await gameManager->HideLoadingCurtain();
    Model::AfterBind();
}

CostumeMiniId SpinSelectSceneModel::CostumeOf(CharacterCardId card) const
{
    return SpinCostumeOf(*userData, CharacterOf(*table, card));
}

void SpinSelectSceneModel::SetTeamCardListId(const std::vector<CharacterCardId>& cards)
{
    // The shorter list sets the limit. The card data and Members() get the same id, so that what
    // is shown and what is kept don't drift apart.
    for (std::size_t i = 0; i < std::min(cards.size(), teamCardList.size()); ++i)
        teamCardList[i]->CharacterCardId = Members()[i] = cards[i];
    ShowTeam();
    SetCharacterCostume();
}

void SpinSelectSceneModel::ShowTeam()
{
    UpdateCardAction(teamCardList);
}

void SpinSelectSceneModel::SetCharacterCostume()
{
    for (const auto& card : teamCardList)
        card->CostumeId = CostumeOf(card->CharacterCardId);
    SetMiniCharaAction(teamCardList);
}

// Other screens

void SpinSelectSceneModel::LoadCardSelectorScene(int index)
{
    sceneLoaderManager->OpenSpinCardSelectorScene(
        SpinCardSelectorSceneDataPack{.SelectedIndex = index,
                                      .CharacterCardDataList = {teamCardList.begin(), teamCardList.end()},
                                      .IsOperationGlobalMenu = false});
}

void SpinSelectSceneModel::LoadCardDetailsScene(const SpinCardData& card)
{
    if (card.CharacterCardId != CharacterCardId{})
        sceneLoaderManager->OpenCardDetailsScene(engine::New<CardData>(card.CharacterCardId));
}

void SpinSelectSceneModel::LoadSpinCostumeScene(CharacterCardId card)
{
    SpinCostumeSelectSceneDataPack pack;
    for (const auto& member : teamCardList) {
        // The index is taken before the push, when the size is the number of members already
        // listed: for the third card the list holds two ids, so InitCharaIndex becomes 2.
        if (member->CharacterCardId == card)
            pack.InitCharaIndex = static_cast<int>(pack.CharacterIdList.size());
        pack.CharacterIdList.push_back(CharacterOf(*table, member->CharacterCardId));
    }
    sceneLoaderManager->OpenCostumeSelectScene(std::move(pack));
}

// Storing and starting

Task<ApiOutcome> SpinSelectSceneModel::TeamSpinSetAPI()
{
    TeamMembers members{};
    std::ranges::transform(teamCardList, members.begin(),
                           [](const auto& card) { return card->CharacterCardId; });
    // After the wait below only locals are used. KeepTeam starts this while the screen is being
    // destroyed, so the model may be gone by the time the answer comes.
    const auto team = userData->TeamSpinInfo;
    // Success also stands for nothing to send: no cards yet, an empty slot, or the stored team
    // unchanged. An incomplete team therefore doesn't keep the player on the screen.
    if (teamCardList.empty() || !IsComplete(teamCardList) || members == MembersOf(*team))
        co_return ApiOutcome::Success;
    // The k7n:: is needed, as the bare name would find this method and not the request type.
    const auto save = engine::New<k7n::TeamSpinSetAPI>(TeamSpinSetInParam{.TeamMember1 = members[0],
                                                                          .TeamMember2 = members[1],
                                                                          .TeamMember3 = members[2],
                                                                          .TeamMember4 = members[3],
                                                                          .TeamMember5 = members[4]});
    const ApiResult result = co_await apiManager->Send(save, {});
    if (!result)
        co_return result.outcome;
    // The user data changes only after the server has taken the team. After a failure the old
    // values stay, so the next call finds the difference and sends again.
    team->TeamMember1 = members[0];
    team->TeamMember2 = members[1];
    team->TeamMember3 = members[2];
    team->TeamMember4 = members[3];
    team->TeamMember5 = members[4];
    co_return ApiOutcome::Success;
}

Task<> SpinSelectSceneModel::Leave()
{
    // Start takes the same flag, so a second press, or leaving while a start is under way, ends
    // here.
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    const ApiOutcome outcome = co_await TeamSpinSetAPI();
    // A team that the server won't have holds nobody here.
    isSettled = outcome == ApiOutcome::Success || outcome == ApiOutcome::Refused;
    // isSettled has to be set before this: closing the screen leads to KeepTeam, which would
    // otherwise send a refused team once more.
    if (isSettled)
        co_await ReturnScene();
}

void SpinSelectSceneModel::KeepTeam()
{
    if (!isSettled)
        engine::WithoutResult(TeamSpinSetAPI()).Forget();
}

Task<> SpinSelectSceneModel::Start()
{
    if (userData->ParamInfoUserTable->ParamInfo->NowStamina == 0) {
        sceneLoaderManager->OpenStaminaRecoveryScene();
        co_return;
    }
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    const TouchBlock::Hold hold;
    // The order counts. The team is stored only after ReportSpin has said yes, and the start
    // request below is given no team, so the server must have it by then.
    if (!co_await restartUtil->ReportSpin() || co_await TeamSpinSetAPI() != ApiOutcome::Success)
        co_return;
    auto& notifications = *userData->InAppNotificationTable;
    notifications.SetShouldDisplayNotification(false);
    // Declared before show, which refers to it: locals are destroyed in reverse order, so this one
    // is still alive when show reads it. A return before it is set turns notifications on again;
    // after a successful start they stay off.
    bool isPlaying = false;
    const engine::Finally show([&] { notifications.SetShouldDisplayNotification(!isPlaying); });
    const auto start = engine::New<SpinStartAPI>(SpinStartInParam{});
    if (!co_await apiManager->Send(start, {}))
        co_return;
    isPlaying = true;
    PlayTeamVoice(&*audio, *userData, *table, CharacterVoiceName::SpinStart).Forget();
    PlaySE(CommonSE::BigDecision);
    LoadSpinScene(start->outParam);
}

void SpinSelectSceneModel::LoadSpinScene(const SpinStartOutParam& draw)
{
    if (auto* missions = sceneLoader->FindScreen<Home::IMissionListScenePresenter>())
        missions->SetToRefreshHomeOnDestroy(false);
    SpinSceneDataPack pack;
    pack.RemainingFeverTurn = draw.RemainingFeverTurn;
    pack.ContinuationFeverTurn = draw.ContinuationFeverTurn;
    pack.CurrentFeverGauge = userData->TeamSpinInfo->FeverGauge;
    pack.SpinUsualLotteryResult = draw.SpinUsualLotteryResult;
    pack.SpinFeverLotteryResult = draw.SpinFeverLotteryResult;
    // It is paid for: whatever happens on the way to the reel, the player can go on with it.
    Util::SetObject<SpinIntermediateData>(IntermediateDataKey, pack);
    // Storing has to come before OpenSpinScene, which is given the pack by move and leaves nothing
    // dependable to store.
    Util::Save();
    sceneLoaderManager->OpenSpinScene(std::move(pack));
}

// The view

void SpinSelectSceneView::Initialize()
{
    using Type = Home::HomeInfoBarContentType;
    dataPack = &sceneDataPack->GetData<SpinSelectSceneDataPack>();
    homeInfoBar->Initialize(
        {{.type = Type::Rank, .isActionButton = true}, {.type = Type::Stamina, .isActionButton = true}});
    // Measured before SetFeverGauge first narrows the bar, since each later width is a share of
    // this one.
    maxfeverWidth = feverGaugeFillArea->Size().x;
    SetBg();
}

void SpinSelectSceneView::AfterBind()
{
    LobbyView::AfterBind();
    labelReturnButton->SetCallBack(Bind(this, [this] { ReturnSceneAction(); }));
    startBtn->OnClick.Set(Bind(this, [this] { SpinStartAction(); }));
    campaignBtn->OnClick.Set(Bind(this, [this] {
        campaignUtil->OpenCampaignDetail(popUpContainer, CampaignDetailDisplayScene::Spin);
    }));
    campaignBtn->GetNode().SetActive(campaignUtil->CanOpenCampaignDetail(CampaignDetailDisplayScene::Spin));
    PlaySpinMusic(&*audio, std::string(ISpinUtil::SpinBgmMenu)).Forget();
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::SpinSelectFirst,
                                    &defaultCanvasFadeController->GetNode());
    defaultCanvasFadeController->Show().Forget();
}

// Brings levels and the start button up to date but leaves the costumes alone: ShowTeamAction
// leads to ShowTeam, which calls UpdateCard and not SetMiniChara.
void SpinSelectSceneView::Refresh()
{
    tutorialUtil->PlayGuildTutorial(
        GuidedTutorialScene::SpinSelect, &defaultCanvasFadeController->GetNode(), nullptr, Bind(this, [this] {
            tutorialUtil->OpenTutorialSlide(TutorialSlideCode::Spin, popUpContainer,
                                            {.isOpenPlayingTutorialMode = true});
        }));
    SetBg();
    ShowTeamAction(); // Its cards may have grown.
}

/// Whatever closes the screen, the team is kept.
void SpinSelectSceneView::OnDestroy()
{
    SaveTeamAction();
    LobbyView::OnDestroy();
}

// Panels are matched to cards by slot with no limit of their own, here as in UpdateCard and
// SetMiniChara, so there must be at least as many panels as cards.
void SpinSelectSceneView::InitCharaPanel(const SpinTeam& team)
{
    for (std::size_t i = 0; i < team.size(); ++i) {
        const int index = static_cast<int>(i);
        spinCharaPanels[i]->Initialize(
            team[i], SpinLayout::SpinSelect,
            {Bind(this, [this, index](SpinCardData&) { LoadCardSelectorSceneAction(index); }),
             Bind(this, [this](SpinCardData& card) { LoadCardDetailsSceneAction(card); })},
            Bind(this, [this, index](CharacterCardId card) {
                // The guided tutorial highlights the whole panel, and goes on with the cards.
                tutorialUtil->IsPlayingGuidedTutorialMode() ? LoadCardSelectorSceneAction(index)
                                                            : LoadSpinCostumeSceneAction(card);
            }));
    }
    ShowTeamState(team);
}

void SpinSelectSceneView::UpdateCard(const SpinTeam& team)
{
    for (std::size_t i = 0; i < team.size(); ++i)
        spinCharaPanels[i]->ShowData(team[i]->CharacterCardId);
    ShowTeamState(team);
}

void SpinSelectSceneView::SetMiniChara(const SpinTeam& team)
{
    for (std::size_t i = 0; i < team.size(); ++i)
        spinCharaPanels[i]->SetMiniChara(team[i]->CostumeId);
}

void SpinSelectSceneView::ShowTeamState(const SpinTeam& team)
{
    // An empty slot is passed over before cardUtil is asked, since it has no level to compare.
    maxStoryLvCardLabel->SetActive(std::ranges::any_of(team, [this](const auto& card) {
        return card->CharacterCardId != CharacterCardId{} &&
               cardUtil->GetCardStoryLv(card->CharacterCardId) ==
                   cardUtil->GetCardStoryMaxLevel(card->CharacterCardId);
    }));
    const bool isComplete = IsComplete(team);
    isComplete ? startBtn->ShowButton() : startBtn->HideButton();
    // LoadSpinCostumeScene looks up a character for each slot, so the costume buttons are on only
    // when no slot is empty.
    for (const auto& panel : spinCharaPanels)
        panel->SetCostumeButtonEnable(isComplete);
}

void SpinSelectSceneView::SetFeverGauge(std::uint32_t gauge, std::uint32_t maxGauge)
{
    // With a gauge of 45 and a maximum of 60 the bar stands at 0.75 and plays "still"; 54 gives
    // 0.9, past NearlyFull, and plays "nearly_full". The clamp keeps a gauge above the maximum
    // within the bar. maxGauge must not be 0.
    const float part = std::clamp(static_cast<float>(gauge) / static_cast<float>(maxGauge), 0.0F, 1.0F);
    feverGaugeFillArea->SetWidth(part * maxfeverWidth);
    feverGaugeAnimator->Play(part >= NearlyFull ? "nearly_full" : "still");
}

// Connecting

void SpinSelectScenePresenter::BindToModel()
{
    model->InitCharaPanelAction = Bind(view, &SpinSelectSceneView::InitCharaPanel);
    model->SetFeverGaugeAction = Bind(view, &SpinSelectSceneView::SetFeverGauge);
    model->UpdateCardAction = Bind(view, &SpinSelectSceneView::UpdateCard);
    model->SetMiniCharaAction = Bind(view, &SpinSelectSceneView::SetMiniChara);
}

void SpinSelectScenePresenter::BindToView()
{
    view->LoadCardSelectorSceneAction = Bind(model, &SpinSelectSceneModel::LoadCardSelectorScene);
    view->LoadCardDetailsSceneAction = Bind(model, &SpinSelectSceneModel::LoadCardDetailsScene);
    view->LoadSpinCostumeSceneAction = Bind(model, &SpinSelectSceneModel::LoadSpinCostumeScene);
    // Leave and Start give Tasks, so lambdas start them and let the results go; the void methods
    // are bound directly.
    view->ReturnSceneAction = Bind(model, [model = model] { model->Leave().Forget(); });
    view->SpinStartAction = Bind(model, [model = model] { model->Start().Forget(); });
    view->SaveTeamAction = Bind(model, &SpinSelectSceneModel::KeepTeam);
    view->ShowTeamAction = Bind(model, &SpinSelectSceneModel::ShowTeam);
}

} // namespace k7n::Spin
