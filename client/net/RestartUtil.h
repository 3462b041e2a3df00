#pragma once

#include "client/frame/packs/Home.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "schema/Forward.h"

#include <functional>
#include <optional>

namespace k7n {

class ApiCall;
class IApiManager;
class IErrorManager;

/// Settles, after a login, a play that the server still holds open because the app stopped in the middle.
class IRestartUtil : public engine::Object
{
public:
    /// Gives an open puzzle up, and a spin game too unless it can go on: then `onExistInGameStatus` is to
    /// offer that. Once nothing is open any more, `onNotExistInGameStatus` is called; `onFailed` when the
    /// game server won't have it.
    virtual void CheckInGame(const engine::List<SkipInGameCheckCode>& playingInGames,
                             Delegate<void(Home::InGameType)> onExistInGameStatus,
                             Delegate<void()> onNotExistInGameStatus, Delegate<void()> onFailed = {}) = 0;
    /// Asks the player whether to go on; the screen calls one of the two below.
    virtual void OpenRestartConfirmScene(Home::InGameType inGameType) = 0;
    virtual void OnRestart() = 0;
    virtual void OnRestartCancel() = 0;
    /// Tells the server of a spin game whose end it couldn't take, as during maintenance. False when it still
    /// can't; the player knows then.
    virtual Task<bool> ReportSpin() = 0;
};

class RestartUtil final : public IRestartUtil
{
public:
    void CheckInGame(const engine::List<SkipInGameCheckCode>& playingInGames,
                     Delegate<void(Home::InGameType)> onExistInGameStatus,
                     Delegate<void()> onNotExistInGameStatus, Delegate<void()> onFailed) override;
    void OpenRestartConfirmScene(Home::InGameType inGameType) override;
    void OnRestart() override;
    void OnRestartCancel() override;
    Task<bool> ReportSpin() override;

private:
    void CheckSpinInGame(const Delegate<void(Home::InGameType)>& onExistInGameStatus);
    bool IsPlayed(int currentTurn) const;
    /// Sends a give-up or a clear, and goes on when the server has taken it.
    Task<> Settle(Own<ApiCall> api);

    Inject<IApiManager> apiManager;
    Inject<IErrorManager> errorManager;
    Inject<ISceneLoaderManager> sceneLoaderManager;
    Inject<ITable> table;

    Home::InGameType inGameType{};
    Delegate<void()> afterCheckInGame;
    Delegate<void()> afterFailure;
};

} // namespace k7n
