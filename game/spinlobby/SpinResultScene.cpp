/*
 * Shows what one play brought in two windows and then decides where to go next. The view starts
 * from the old values in SpinResultSceneDataPack and lets the panels grow from them, while the
 * model compares the same values with the current user data to see whether a row of plays must
 * end. The player's button (GoOn) and the timed way (AutoResultProcess) meet in LoadResultProcess,
 * whose callback OnFinishResultProcess opens the loop result, starts the next play or leaves the
 * screen to the player. A stopped row comes back through OnCloseLoopResult.
 */
#include "game/spinlobby/SpinResultScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Bonuses.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Stories.h"
#include "client/media/AudioManager.h"
#include "client/spinsets/SpinCostume.h"
#include "client/spinsets/SpinMenus.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/user/ParamUtil.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "game/spinlobby/SpinTeam.h"
#include "game/spinlobby/SpinTopScene.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"
#include "schema/messages/Player.h"
#include "schema/messages/Teams.h"

#include <algorithm>
#include <utility>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinResultSceneView, View, charaResultWindow, userResultWindow, spinCharaPanels,
                   characterResultOkBtn, userResultOkBtn, albumButton, loopStopButton, coverImage, coinText,
                   additionCoinText, expText, rankText, rankExpFillArea, noDropItemTag, noSnapTag, loopLabel,
                   spinResultSnapContentLoop, spinResultItemContentLoop, popUpContainer)
REGISTER_COMPONENT(SpinResultSceneLifeTimeScope, MVPLifetimeScope)

using Layout = LoopResultSceneLayoutType;

// Stamina goes before rank, and rank before story level. A finish from the debug menu has no
// layout of its own and falls through to MaximumStoryLevel. So would a LoopEnd with no reason set,
// which is why OnFinishResultProcess tests it first.
Layout LoopEnd::Layout() const
{
    return isStaminaZero ? Layout::OutOfStamina : isRankUp ? Layout::RankUp : Layout::MaximumStoryLevel;
}

// The model

void SpinResultSceneModel::RemoveSpinSe()
{
    audio->RemoveCueSheet(ISpinUtil::SpinSeCueSheetName);
}

void SpinResultSceneModel::AfterBind()
{
    // Has to be known before the view is told to open: in a row, that opening leads to
    // OnFinishResultProcess, which reads loopEnd.
    loopEnd = FindLoopEnd();
    OnOpenSpinReusltAction(Pack().IsLoopContinue);
    Model::AfterBind();
}

// Sets the user data as it stands after the play against the old values in the pack. An OldRank of
// 11 and a GetRank of 12 end the row; equal ranks don't.
LoopEnd SpinResultSceneModel::FindLoopEnd()
{
    const auto& pack = Pack();
    LoopEnd end{.isStaminaZero = userData->ParamInfoUserTable->ParamInfo->NowStamina == 0,
                .isRankUp = pack.OldRank < paramUtil->GetRank(),
                .isFinishOnDebugMenu = pack.IsLoopFinishOnDebugMenu};
    const TeamMembers team = MembersOf(*userData->TeamSpinInfo);
    for (std::size_t i = 0; i < std::min(team.size(), pack.OldCardStoryLevelTotalExpList.size()); ++i) {
        const auto level = cardUtil->GetCardStoryLv(team[i]);
        // Counts only a card that came to its top level in this play. With a top of 50, going from
        // 49 to 50 sets the flag, while a card that was at 50 before shows no change of level and
        // doesn't, so a fully grown card won't end every row.
        end.isStoryLvUpToMax =
            end.isStoryLvUpToMax ||
            (level != cardUtil->CalCardStoryLv(team[i], pack.OldCardStoryLevelTotalExpList[i]) &&
             level == cardUtil->GetCardStoryMaxLevel(team[i]));
    }
    return end;
}

void SpinResultSceneModel::LoadResultProcess(bool isAuto)
{
    using enum ResultSceneType;
    // Read by OnCloseLoopResult. If the player stops the row during the timed pauses, this is
    // still false then, because the new rank and stories are yet to come.
    isFinishResultProcess = true;
    resultUtil->LoadResultProcess({RankUp, ReceiveRankRewardOfMaxAtWeek, StoryUnlock}, isAuto,
                                  Bind(this, &SpinResultSceneModel::OnFinishResultProcess));
}

void SpinResultSceneModel::OnFinishResultProcess()
{
    SetTouchBlockAction(false);
    // Once a new story has been found, a further call does no more than lift the touch block, so
    // CheckNewStory isn't asked again.
    if (isOpenedStoryUnlockScene)
        return;
    isOpenedStoryUnlockScene = storyUtil->CheckNewStory();
    if (!Pack().IsLoopContinue)
        return;
    // A new rank fills the stamina up.
    loopEnd.isStaminaZero = userData->ParamInfoUserTable->ParamInfo->NowStamina == 0;
    if (loopEnd)
        LoadSpinLoopResultScene(loopEnd.Layout(), {});
    else
        ReturnSpinScene().Forget();
}

void SpinResultSceneModel::LoadSpinLoopResultScene(Layout layoutType, Delegate<void()> afterClose)
{
    afterCloseLoopResult = std::move(afterClose);
    sceneLoaderManager->OpenSpinLoopResultScene(
        SpinLoopResultSceneDataPack{.DropItemDataList = Pack().TotalDropItemDataList,
                                    .LoopResultScenePauseType = LoopResultScenePauseType::Default,
                                    .LoopResultSceneLayoutType = layoutType,
                                    .LoopResultLoadSceneType = LoopResultLoadSceneType::SpinResult});
}

void SpinResultSceneModel::OnCloseLoopResult()
{
    // From here on the screen acts as after a single play: with the flag off, a later
    // OnFinishResultProcess stops before the branch that ends or continues the row.
    Pack().IsLoopContinue = false;
    SetButtonActiveAction(true);
    // The field is emptied before the call, so the delegate runs once even if this method is
    // called again.
    if (const auto then = std::exchange(afterCloseLoopResult, {}))
        then();
    // A story found at the end of a row has to wait until the loop result is closed. After a stop
    // during the timed pauses neither flag is set, and nothing opens here.
    if (isFinishResultProcess && isOpenedStoryUnlockScene) {
        sceneLoaderManager->OpenStoryUnlockScene(Story::StoryUnlockSceneType::Default);
        RemoveSpinSe(); // The player may go on to the story from there.
    }
}

void SpinResultSceneModel::LoadSpinSnapPreviewScene(const KeptSnap& snap)
{
    sceneLoaderManager->OpenSpinSnapPreviewScene(
        SpinSnapPreviewSceneDataPack{engine::New<ResultSnapPreviewData>(snap->SpinSnapshotDetail)});
}

// Leaving

/// The next play in the row.
Task<> SpinResultSceneModel::ReturnSpinScene()
{
    if (BeginLeaving())
        co_return;
    spinUtil->ReleaseAllTexture();
    // Taken before the wait, while this screen still stands on top of it. Afterwards only this
    // local is used, so nothing depends on the model once its screen has closed.
    const Ref<IPresenter> below = ScreenBelow();
    co_await LeaveScreen();
    if (auto* spin = dynamic_cast<ISpinScenePresenter*>(below.Get()))
        spin->RestartSpinGame();
}

// Gives back the old value: false for the first caller, who may go on, and true for later ones.
// Nothing lowers the flag again, so a way out that may fail and leave the player here must not
// raise it.
bool SpinResultSceneModel::BeginLeaving()
{
    return std::exchange(isLeaving, true);
}

/// What this screen has kept back comes once the next one is there.
static Task<> Settle(Task<> opening, Ref<ISpinUtil> spinUtil, Ref<IUserData> player)
{
    // Works on its own references and not on the model, which may be gone with its screen when the
    // wait ends. For the same reason each reference is tested only after the wait.
    co_await opening;
    if (spinUtil)
        spinUtil->ReleaseAllTexture();
    if (player)
        player->InAppNotificationTable->SetShouldDisplayNotification(true);
}

void SpinResultSceneModel::ReturnSpinSelectScene()
{
    if (BeginLeaving())
        return;
    RemoveSpinSe();
    gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTips);
    Settle(loginUtil->IsExistLoginBonus() ? sceneLoader->LoadSceneAsync("HomeScene", LoadSceneMode::Single)
                                          : sceneLoaderManager->OpenHomeSceneWithSpinSelectScene(),
           spinUtil.Get(), userData.Get())
        .Forget();
}

// Tests isLeaving without raising it. Raised here, it would turn a later press of the other button
// that leaves into nothing.
void SpinResultSceneModel::LoadSpinAlbumTerminalScene()
{
    if (isLeaving)
        return;
    // The server may refuse what the albums need. Then the player is still here, and needs the buttons.
    RemoveSpinSe();
    gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTips);
    sceneLoaderManager->OpenHomeSceneWithSpinAlbumTerminalScene();
    userData->InAppNotificationTable->SetShouldDisplayNotification(true);
}

// The view

void SpinResultSceneView::Initialize()
{
    dataPack = &sceneDataPack->GetData<SpinResultSceneDataPack>();
    // Must be read before InitUserParam, which narrows this same node and works out its width as a
    // share of the full one.
    maxRankExpWidth = rankExpFillArea->Size().x;
    characterResultOkBtn->OnClick.Set(Bind(this, [this] { GoOn().Forget(); }));
    userResultOkBtn->OnClick.Set(Bind(this, [this] { ReturnSpinSelectSceneAction(); }));
    albumButton->OnClick.Set(Bind(this, [this] { LoadSpinAlbumTerminalSceneAction(); }));
    loopStopButton->OnClick.Set(Bind(this, &SpinResultSceneView::AskToStopLoop));
    SetButtonActive(!dataPack->IsLoopContinue);
    SetLoop(dataPack->IsLoopContinue);
    InitCharaPanels();
    InitUserParam();
    spinResultItemContentLoop->Init({});
    spinResultItemContentLoop->RefreshInfoList(dataPack->PartialDropItemDataList);
    noDropItemTag->SetActive(dataPack->PartialDropItemDataList.empty());
    std::vector<KeptSnap> snaps;
    for (const auto& detail : dataPack->SnapshotDetailList)
        snaps.emplace_back(SpinKeepInfo{.SpinSnapshotDetail = detail});
    noSnapTag->SetActive(snaps.empty());
    spinResultSnapContentLoop->Init(
        {}, {Bind(this, [this](const KeptSnap& snap) { LoadSpinSnapPreviewSceneAction(snap); })});
    spinResultSnapContentLoop->RefreshInfoList(std::move(snaps));
    userResultWindow->GetNode().SetActive(false);
}

void SpinResultSceneView::AfterBind()
{
    SetTouchBlock(true);
    PlayResultVoice(DestroyToken()).Forget();
    PlaySpinMusic(&*audio, std::string(ISpinUtil::SpinBgmResult)).Forget();
}

void SpinResultSceneView::OnDestroy()
{
    // AutoResultProcess waits on this source and not on DestroyToken, so closing the screen has to
    // cancel it separately.
    ctsAtLoopCancel.Cancel();
    View::OnDestroy();
}

void SpinResultSceneView::InitCharaPanels()
{
    const TeamMembers team = MembersOf(*userData->TeamSpinInfo);
    const auto old = [](const std::vector<std::uint32_t>& values, std::size_t i) {
        return i < values.size() ? values[i] : 0;
    };
    for (std::size_t i = 0; i < std::min(team.size(), spinCharaPanels.size()); ++i) {
        SpinCharaPanel& panel = *spinCharaPanels[i];
        panel.Initialize(
            engine::New<SpinCardData>(team[i], SpinCostumeOf(*userData, CharacterOf(*table, team[i]))),
            SpinLayout::SpinResult, {});
        // The panels begin with the values from before the play; IncleaseCharaExp lets them grow
        // once the screen has opened.
        panel.ShowNiceCount(old(dataPack->OldClientCountList, i));
        panel.SetStoryLevel(old(dataPack->OldCardStoryLevelTotalExpList, i));
    }
}

void SpinResultSceneView::InitUserParam()
{
    const std::uint32_t exp = userData->ParamInfoUserTable->ParamInfo->RankTotalExp;
    // The two totals bound the current rank. With start 1000, next 1500 and exp 1200, the bar gets
    // 200 / 500 = 0.4 of its full width and expText shows 300.
    const auto [start, next] = paramUtil->CalNextRankData(exp);
    // At the top there is no next rank.
    const float part =
        next > start && next > exp ? static_cast<float>(exp - start) / static_cast<float>(next - start) : 1;
    rankExpFillArea->SetWidth(std::clamp(part, 0.0F, 1.0F) * maxRankExpWidth);
    rankText->SetText(std::to_string(paramUtil->GetRank()));
    // These numbers are unsigned, so min keeps the difference from wrapping: with exp 1600 and
    // next 1500 the text shows 0 and not a huge number.
    expText->SetText(Util::GroupDigits(next - std::min(exp, next)));
    const std::int64_t coins = userData->UserItemTable->FindById(ItemId::Coin)->ItemCount;
    coinText->SetText(Util::GroupDigits(coins));
    additionCoinText->SetText("(+" + Util::GroupDigits(coins - dataPack->OldCoinCount) + ")");
}

void SpinResultSceneView::SetButtonActive(bool value)
{
    for (const auto& button : {characterResultOkBtn, userResultOkBtn, albumButton})
        button->GetNode().SetActive(value);
}

void SpinResultSceneView::SetLoop(bool value)
{
    loopLabel->SetActive(value);
    loopStopButton->GetNode().SetActive(value);
}

// What is seen, in its order

void SpinResultSceneView::OnOpenSpinReuslt(bool isLoopContinue)
{
    const auto opened = Bind(this, [this, isLoopContinue] { Opened(isLoopContinue).Forget(); });
    // A spin screen below is handed the opening as a callback and so settles when it runs. Above
    // anything else the windows open at once.
    if (auto* spin = dynamic_cast<ISpinScenePresenter*>(ScreenBelow().Get()))
        spin->OnOpenSpinResult(opened);
    else
        Opened(isLoopContinue).Forget();
}

Task<> SpinResultSceneView::Opened(bool isLoopContinue)
{
    charaResultWindow->Show().Forget();
    IncleaseCharaExp();
    if (isLoopContinue)
        co_return co_await AutoResultProcess();
    SetTouchBlock(true);
    co_await engine::Delay(ResultSkipDuration, DestroyToken());
    SetTouchBlock(false);
}

void SpinResultSceneView::IncleaseCharaExp()
{
    const auto& old = dataPack->OldCardStoryLevelTotalExpList;
    for (std::size_t i = 0; i < std::min(old.size(), spinCharaPanels.size()); ++i)
        spinCharaPanels[i]->IncreaseStoryExp(old[i], IncreaseStoryExpDuration);
}

void SpinResultSceneView::ShowUserResult(CancellationToken token)
{
    charaResultWindow->GetNode().SetActive(false);
    userResultWindow->GetNode().SetActive(true);
    userResultWindow->Show().Forget();
    spinResultItemContentLoop->ShowResultItemProcess(std::move(token));
}

/// By the player's hand.
Task<> SpinResultSceneView::GoOn()
{
    SetTouchBlock(true);
    ShowUserResult(DestroyToken());
    co_await engine::Delay(ResultSkipDuration, DestroyToken());
    SetTouchBlock(false);
    LoadResultProcessAction(false);
}

/// Between plays in a row.
Task<> SpinResultSceneView::AutoResultProcess()
{
    // There are two pauses of 2000 ms, one on each window, so about four seconds pass before the
    // next step if nobody stops the row.
    const CancellationToken token = ctsAtLoopCancel.Renew();
    isAutoProcess = true;
    try {
        co_await engine::Delay(ResultSkipDuration, token);
        ShowUserResult(token);
        co_await engine::Delay(ResultSkipDuration, token);
    } catch (const engine::OperationCanceled&) {
        // A stop can come in either pause. The window on show at that time stays, and its OK
        // button, now visible, lets the player go on by hand from the same point.
        SetButtonActive(true);
        SetLoop(false);
        SetTouchBlock(false);
        co_return;
    }
    isAutoProcess = false;
    SetLoop(false);
    LoadResultProcessAction(true);
}

void SpinResultSceneView::AskToStopLoop()
{
    if (!isAutoProcess)
        return;
    popUpContainer->CreatePopup<SpinLoopFinishMenu>({.IsSpin = true})
        ->Init({},
               Bind(this,
                    [this](Delegate<void()> release) {
                        isAutoProcess = false;
                        // Comes before the loop result is opened; otherwise the waiting
                        // AutoResultProcess could run on to LoadResultProcessAction behind it. The
                        // release delegate travels on to the model, which keeps it in
                        // afterCloseLoopResult until the loop result is closed.
                        ctsAtLoopCancel.Cancel();
                        dataPack->IsLoopContinue = false;
                        LoadSpinLoopResultSceneAction(Layout::Interruption, std::move(release));
                    }),
               {});
}

Task<> SpinResultSceneView::PlayResultVoice(CancellationToken token)
{
    co_await engine::Delay(ResultSkipDuration, token);
    co_await PlayTeamVoice(&*audio, *userData, *table, CharacterVoiceName::SpinResult);
}

// Connecting

void SpinResultScenePresenter::BindToModel()
{
    // These must be in place before the model's AfterBind, which calls OnOpenSpinReusltAction
    // straight away.
    model->SetButtonActiveAction = Bind(view, &SpinResultSceneView::SetButtonActive);
    model->SetTouchBlockAction = Bind(view, &SpinResultSceneView::SetTouchBlock);
    model->OnOpenSpinReusltAction = Bind(view, &SpinResultSceneView::OnOpenSpinReuslt);
}

void SpinResultScenePresenter::BindToView()
{
    using Model = SpinResultSceneModel;
    view->LoadSpinLoopResultSceneAction = Bind(model, &Model::LoadSpinLoopResultScene);
    view->LoadSpinSnapPreviewSceneAction = Bind(model, &Model::LoadSpinSnapPreviewScene);
    view->LoadSpinAlbumTerminalSceneAction = Bind(model, &Model::LoadSpinAlbumTerminalScene);
    view->LoadResultProcessAction = Bind(model, &Model::LoadResultProcess);
    view->ReturnSpinSelectSceneAction = Bind(model, &Model::ReturnSpinSelectScene);
}

} // namespace k7n::Spin
