/*
 * Runs the screen after a rank-up as a chain of steps. The model starts the view's first window,
 * which shows old and new values and reports back once it is tapped or, in auto mode, once its
 * animation time is over. The view then deletes it, puts the top-rank window in between if no
 * higher rank exists, and asks the model for the reward. The model opens the item screen or, with
 * nothing to give, goes straight on; both ways end in ReturnScene, which leaves and continues the
 * result chain.
 */
#include "game/home/RankUpScene.h"

#include "client/frame/ReceiveData.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/master/ConstantTable.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/ParamUtil.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <array>

namespace k7n::Rank {

REGISTER_COMPONENT(RankUpWindow, PopUpBase, frame, frames, grownValues, oldRankText, currentRankText,
                   followArea, staminaArea, oldMaxFollowText, currentMaxFollowText, oldStaminaText,
                   currentStaminaText)
REGISTER_COMPONENT(RankMaxWindow, PopUpBase, okButton)
REGISTER_COMPONENT(RankUpSceneView, View, popUpContainer)
REGISTER_COMPONENT(RankUpSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr int AnimationTime = 1200; ///< Milliseconds.
// How long the top-rank window stays up in auto mode, in milliseconds too.
constexpr int AutoTime = 2000;

} // namespace

// Adds up the rows above the old rank up to and including the new one, so going from 3 to 5 counts
// ranks 4 and 5. A rank without a row adds nothing. The sum is then cut to what the limit leaves:
// with a limit of 100 and 80 received, at most 20.
std::uint32_t RankReward(const ITable& table, std::uint32_t oldRank, std::uint32_t newRank,
                         std::uint32_t receivedBefore)
{
    std::uint32_t sum = 0;
    for (std::uint32_t rank = oldRank + 1; rank <= newRank; ++rank) {
        if (const MstRank* row = table.MstRankTable->TryFindByRank(rank))
            sum += row->RankRewardCount;
    }
    const std::uint32_t limit = GetConstant(table).RankRewardLimit;
    // The inner min keeps the unsigned subtraction from wrapping: 120 received against a limit of
    // 100 leaves 0, not a huge number.
    return std::min(sum, limit - std::min(limit, receivedBefore));
}

// The window

void RankUpWindow::Init(bool isAuto, Delegate<void()> done)
{
    DeletePopUpAction = std::move(done);
    ShowTexts();
    Run(isAuto).Forget();
}

void RankUpWindow::ShowTexts()
{
    const auto [oldExp, oldStamina] = paramUtil->GetOldParam();
    const std::uint32_t oldRank = paramUtil->CalRank(oldExp);
    const std::uint32_t rank = paramUtil->GetRank();
    const auto followOf = [&](std::uint32_t number) {
        const MstRank* row = table->MstRankTable->TryFindByRank(number);
        // A missing row counts as a limit of 0.
        return row ? static_cast<std::uint32_t>(row->FollowLimit) : 0;
    };
    oldRankText->SetText(std::to_string(oldRank));
    currentRankText->SetText(std::to_string(rank));
    // With 3 frames, rank 7 takes index 1. The list must not be empty, since the remainder by zero
    // is undefined.
    frame->SetSprite(frames.at(rank % frames.size()));
    const std::uint32_t stamina = userData->ParamInfoUserTable->ParamInfo->NowStamina;
    const bool hasMoreFriends = followOf(oldRank) < followOf(rank);
    const bool hasMoreStamina = oldStamina < stamina;
    followArea->SetActive(hasMoreFriends);
    staminaArea->SetActive(hasMoreStamina);
    // The surrounding node goes too when neither value has grown.
    grownValues->SetActive(hasMoreFriends || hasMoreStamina);
    oldMaxFollowText->SetText(std::to_string(followOf(oldRank)));
    currentMaxFollowText->SetText(std::to_string(followOf(rank)));
    oldStaminaText->SetText(std::to_string(oldStamina));
    currentStaminaText->SetText(std::to_string(stamina));
}

Task<> RankUpWindow::Run(bool isAuto)
{
    OpenWindow().Forget();
    audio->PlaySE("local_se", "gacha_arrival_lineup");
    co_await engine::Delay(AnimationTime, DestroyToken());
    // From here on a tap closes at once; one made during the wait was only noted and is carried
    // out now.
    isSettled = true;
    if (wasTapped || isAuto)
        Tap();
}

void RankUpWindow::Tap()
{
    wasTapped = true;
    // The delegate is emptied before it is called, so the callback that deletes this window is
    // handed out once, however many taps follow.
    if (isSettled)
        std::exchange(DeletePopUpAction, {})();
}

void RankMaxWindow::Init(bool isAuto, Delegate<void()> done)
{
    DeletePopUpAction = std::move(done);
    // Button, curtain and the auto timer all end in CurtainCallBack, so there is one way out.
    okButton->OnClick.Set(Bind(this, &RankMaxWindow::CurtainCallBack));
    OpenWindow().Forget();
    if (isAuto)
        CloseLater().Forget();
}

Task<> RankMaxWindow::CloseLater()
{
    co_await engine::Delay(AutoTime, DestroyToken());
    CurtainCallBack();
}

// The screen

void RankUpSceneModel::AfterBind()
{
    // The presenter must have bound this delegate by now, as the call opens the first window.
    InitPopUpAction(sceneDataPack->GetData<RankUpSceneDataPack>().AutoProcess);
    Model::AfterBind();
}

bool RankUpSceneModel::IsHighestRank() const
{
    // The top is found by the missing row for the next rank, not by a fixed number.
    return !table->MstRankTable->TryFindByRank(paramUtil->GetRank() + 1);
}

void RankUpSceneModel::CheckRankReward()
{
    const std::uint32_t oldRank = paramUtil->CalRank(paramUtil->GetOldParam().first);
    const std::uint32_t reward =
        RankReward(*table, oldRank, paramUtil->GetRank(), paramUtil->GetOldRankRewardGetCount());
    if (reward == 0)
        return ReturnScene();
    Item::ItemReceiveSceneDataPack pack{
        .ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::RankReward,
        .openSeType = CommonSE::Open,
        .OnCloseAction = Bind(this, &RankUpSceneModel::ReturnScene),
        .AutoProcess = sceneDataPack->GetData<RankUpSceneDataPack>().AutoProcess};
    pack.ReceiveDataList.push_back(
        engine::New<Item::ReceiveItemData>(ItemId::RankReward, static_cast<int>(reward)));
    sceneLoaderManager->OpenItemReceiveScene(std::move(pack));
}

Task<> RankUpSceneModel::GoOn()
{
    // Kept in a local so that nothing of this model is read after the wait, when its screen may be
    // gone.
    const Ref<IResultUtil> chain = &*resultUtil;
    // The reward's screen may still lie on top.
    if (co_await LeaveScreen())
        chain->OnCloseResult();
}

void RankUpSceneView::InitPopUp(bool value)
{
    isAuto = value;
    auto* window = popUpContainer->CreatePopup<RankUpWindow>();
    window->Init(isAuto, Bind(this, [this, window] { AfterRankUp(window).Forget(); }));
}

Task<> RankUpSceneView::AfterRankUp(PopUpBase* window)
{
    const bool isHighest = IsHighestRank();
    PlaySE(isHighest ? CommonSE::Open : CommonSE::Close);
    // Awaited, so the next window or the reward comes only after this one is deleted.
    co_await popUpContainer->DeletePopup(window, isHighest);
    // The reward check is passed on as the closing action and so waits until the top-rank window
    // is left.
    if (isHighest)
        popUpContainer->CreatePopup<RankMaxWindow>()->Init(isAuto, CheckRankRewardAction);
    else
        CheckRankRewardAction();
}

} // namespace k7n::Rank
