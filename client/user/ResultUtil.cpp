/*
 * Works through a queue of steps that follow a play and pauses whenever one has something to show.
 * `LoadResultProcess` fills the queue, and `LoadResult` takes steps off it until `Open` returns
 * true. From then on the chain rests until `OnCloseResult` or the coroutine of the rank reward
 * window calls `LoadResult` again. An empty queue ends the chain with the callback. `isScreenOpen`
 * and `popUp` tell which of the two kinds of waiting is under way.
 */
#include "client/user/ResultUtil.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/Sounds.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/services/Stories.h"
#include "client/master/ConstantTable.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"

namespace k7n {

void ResultUtil::CacheParameter()
{
    paramUtil->CacheRank();
    storyUtil->CacheStory();
}

void ResultUtil::LoadResultProcess(std::vector<ResultSceneType> resultSceneTypeList, bool isAutoChain,
                                   Action then)
{
    // Steps and callback of an earlier chain are overwritten here, so a chain that is replaced
    // before its end never calls back.
    resultSceneTypes.assign(resultSceneTypeList.begin(), resultSceneTypeList.end());
    isAuto = isAutoChain;
    callBack = std::move(then);
    LoadResult();
}

void ResultUtil::OnCloseResult()
{
    // Only the screen for which the chain waits takes it on, and only once.
    if (std::exchange(isScreenOpen, false))
        LoadResult();
}

/// Goes on to the next step that has something to show, or to the end.
void ResultUtil::LoadResult()
{
    isScreenOpen = false;
    // Stops the coroutine of an earlier chain's window: it finds its token cancelled and doesn't
    // move the new chain on. When that coroutine itself calls this, it is already past its last
    // check.
    popUp.Cancel();
    while (!resultSceneTypes.empty()) {
        const ResultSceneType type = resultSceneTypes.front();
        // Taken off before it opens, so that closing the screen leads to the next step and not to
        // the same one.
        resultSceneTypes.pop_front();
        if (Open(type))
            return;
    }
    // The member is emptied before the call, so the callback runs once and may itself start a new
    // chain with a callback of its own.
    if (const Action then = std::exchange(callBack, {}))
        then();
}

// True makes the chain wait, false lets `LoadResult` try the next step at once. For RankUp,
// EventResult, StoryUnlock without a new rank, the first two give false and the story check
// decides.
bool ResultUtil::Open(ResultSceneType type)
{
    switch (type) {
    case ResultSceneType::RankUp:
        isScreenOpen = paramUtil->CheckRankUp();
        if (isScreenOpen)
            sceneLoaderManager->OpenRankUpScene(isAuto);
        return isScreenOpen;
    case ResultSceneType::ReceiveRankRewardOfMaxAtWeek:
        if (!CheckRankRewardReceiveOfMax())
            return false;
        // `isScreenOpen` stays false for this window, so `OnCloseResult` can't move the chain; the
        // coroutine does that itself when the window is done.
        OpenRankRewardMaxAtWeekPopUp(popUp.Renew()).Forget();
        return true;
    case ResultSceneType::StoryUnlock:
        isScreenOpen = storyUtil->CheckNewStory();
        if (isScreenOpen)
            sceneLoaderManager->OpenStoryUnlockScene(isAuto ? Story::StoryUnlockSceneType::AutoProcess
                                                            : Story::StoryUnlockSceneType::Default);
        return isScreenOpen;
    case ResultSceneType::EventResult:
        break;
    }
    return false;
}

/// Once, when the week's rank rewards have reached their cap.
bool ResultUtil::CheckRankRewardReceiveOfMax()
{
    constexpr std::string_view Key = "is_show_max_receive_rank_reward_window";
    const auto& received = userData->RankRewardInfo;
    const bool isMax = received && received->GetCount >= GetConstant(*table).RankRewardLimit;
    const bool wasMax = Util::LoadBool(Key);
    // Stored at each check, also when false, so that the window can come again after the count has
    // dropped. With a limit of 5, a count of 4 stores false, 5 shows the window, another 5
    // doesn't, and 0 arms it again.
    Util::SaveBool(Key, isMax);
    Util::Save();
    return isMax && !wasMax;
}

/// Ends when the player has closed the window.
Task<> ResultUtil::ShowRankRewardMaxAtWeek(CancellationToken closeToken)
{
    return errorManager->Tell({.titleText = textUtil->GetText(100073),
                               .wintext = textUtil->GetText(100074),
                               .Button2Text = textUtil->GetText(100045),
                               .Button2Se = CommonSE::Close,
                               .WindowSize = PopUpSize::SS,
                               .closeToken = closeToken});
}

Task<> ResultUtil::OpenRankRewardMaxAtWeekPopUp(CancellationToken token)
{
    constexpr int AutoTransitionTime = 2000;
    constexpr int WindowCloseDuration = 700;
    // The window has a source of its own, so it can be closed here without cancelling the token by
    // which the chain is stopped.
    engine::CancellationSource window;
    const Task<> closed = ShowRankRewardMaxAtWeek(window.Token());
    if (isAuto)
        co_await engine::WhenAny({closed, engine::Delay(AutoTransitionTime, token)});
    else
        co_await closed;
    // Only auto mode can get here with the window still open, after the delay of 2000. The further
    // 700 gives it time to close before the next screen opens.
    if (!closed.IsDone()) {
        window.Cancel();
        co_await engine::Delay(WindowCloseDuration, token);
    }
    if (!token.IsCancellationRequested())
        LoadResult();
}

} // namespace k7n
