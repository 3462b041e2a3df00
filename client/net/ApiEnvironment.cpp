/*
 * Answers questions about new days and events and acts on the screens, by passing each request on
 * to the manager concerned. Only HasEventOpened and ShowNewState add a decision of their own.
 */
#include "client/net/ApiEnvironment.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/EventUtil.h"

namespace k7n {

bool ApiEnvironment::DateChangeCheck()
{
    return gameManager->DateChangeCheck();
}

Task<bool> ApiEnvironment::HasEventOpened(DateTime since, DateTime now)
{
    // Cancellation is the signal here: a check that ends normally means no event has opened, a
    // cancelled one means that one has.
    try {
        co_await eventUtil->CheckInCommingEvent(since, now);
    } catch (const engine::OperationCanceled&) {
        co_return true;
    }
    co_return false;
}

void ApiEnvironment::ShowConnecting(bool value)
{
    gameManager->ShowLoading(value, ShortDownLoadType::Loading);
}

void ApiEnvironment::ShowNewState()
{
    const std::string& screen = HistoryManager::GetActualSingleSceneName();
    const bool isPlay = screen == "PuzzleScene" || screen == "SpinScene";
    if (isPlay) // It can't be begun once more, and has nothing to show any more.
        errorManager->GoToTargetScene("HomeScene");
    else
        HistoryManager::ShowAnew().Forget();
}

} // namespace k7n
