/*
 * Stands in for the error windows and answers the one question a test cares about. ShowError
 * counts the call, lets five frames pass, runs the test's hook and then gives the preset answer;
 * the other methods do nothing.
 */
#pragma once

#include "client/frame/ErrorManager.h"
#include "engine/core/Loop.h"

#include <functional>

namespace k7n {

/// Answers for the player.
class FakeErrors : public IErrorManager
{
public:
    int questions = 0;
    bool answer = false;
    std::function<void()> beforeAnswer;

    Task<bool> ShowError(std::exception_ptr /*error*/) override
    {
        ++questions;
        // The delay makes the caller really wait, as it would for a player.
        co_await engine::DelayFrames(5);
        // Runs before answer is read, so the hook may still change it.
        if (beforeAnswer)
            beforeAnswer();
        co_return answer;
    }
    Task<> CheckIsMaintenance(ApiFunctionCode) override { return {}; }
    void Initialize(engine::Node*) override {}
    void CheckApiStatusCode(ErrorStatusCode, Action) override {}
    void CheckApiStatusCode(ApiFunctionCode) override {}
    void CheckOtherStatusCode(OtherStatusCode) override {}
    Task<> CheckForceDownloadData() override { return {}; }
    Task<bool> ShowDownloadWin(float, Action, Action, bool) override { co_return true; }
    void ShowWindow(PopUpType, PopUpWinInfo, PopUpWindowExtension*) override {}
    void GoToTargetScene(std::string) override {}
    void CloseAllErrorWin() override {}
    Task<> WaitForAnswers() override { return {}; }
};

} // namespace k7n
