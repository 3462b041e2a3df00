/*
 * Brings a play that was cut short to an end, so that the player can go on after a login. A check
 * picks one open play: puzzles are given up, while a spin game is given up, reported as finished
 * or offered to the player, depending on the record saved on this device. Give-ups and reports
 * from that check run through one coroutine, which calls the callbacks stored at its start. The
 * record is deleted only once the play is known to be over.
 */
#include "client/net/RestartUtil.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Spin.h"
#include "client/net/Endpoints.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/System.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Spin.h"

#include <algorithm>
#include <array>

namespace k7n {

using Home::InGameType;
using Spin::SpinIntermediateData;

namespace {

/// The interrupted spin game; none when this device doesn't have it, or not in one piece.
std::optional<SpinIntermediateData> LoadSpin()
{
    const auto game = Util::GetObject<SpinIntermediateData>(Spin::IntermediateDataKey);
    const std::size_t usual = game.HitFilmSelectResultList.size();
    const std::size_t fever = game.HitFeverFilmSelectResultList.size();
    // CurrentTurn counts from 1 and names the turn to play next, so one selection fewer must
    // exist: turn 4 fits 2 usual and 1 fever selection. Each kind also needs at least as many
    // lottery results as selections. Testing for 1 first keeps the subtraction from wrapping round
    // at 0.
    const bool isWhole =
        game.CurrentTurn >= 1 && usual + fever == static_cast<std::size_t>(game.CurrentTurn) - 1 &&
        usual <= game.SpinUsualLotteryResult.size() && fever <= game.SpinFeverLotteryResult.size();
    return isWhole ? std::optional(game) : std::nullopt;
}

Own<ApiCall> MakeClear(const SpinIntermediateData& game)
{
    return engine::New<SpinClearAPI>(
        SpinClearInParam{.UsualSpinSelectResults = game.HitFilmSelectResultList,
                         .FeverSpinSelectResults = game.HitFeverFilmSelectResultList});
}

/// Whether the server will never take this play. Other refusals concern the login, the versions or the
/// moment, and the next attempt may succeed.
bool IsOfPlay(ErrorStatusCode status)
{
    using enum ErrorStatusCode;
    constexpr std::array others{OlderAppVersion, OlderAppVersionInSpin, SandboxAppVersion,
                                DatabaseConnectorFailure};
    // A half-open range that relies on the order of the enum: UnderServerMaintenance is inside,
    // ItemExpired is already outside and counts as a refusal of the play.
    const bool isOfAccount = status >= UnderServerMaintenance && status < ItemExpired;
    return !isOfAccount && std::ranges::count(others, status) == 0;
}

void ForgetSpin()
{
    Util::Delete(Spin::IntermediateDataKey);
    Util::Save();
}

} // namespace

void RestartUtil::CheckInGame(const engine::List<SkipInGameCheckCode>& playingInGames,
                              Delegate<void(InGameType)> onExistInGameStatus,
                              Delegate<void()> onNotExistInGameStatus, Delegate<void()> onFailed)
{
    // Stored before anything is sent, because Settle calls them later, after this method has
    // returned. A new check replaces both.
    afterCheckInGame = std::move(onNotExistInGameStatus);
    afterFailure = std::move(onFailed);
    // The order is the priority: with Puzzle and Spin both open, the puzzle is settled and the
    // spin game waits.
    constexpr std::array<std::pair<SkipInGameCheckCode, InGameType>, 3> Plays = {
        {{SkipInGameCheckCode::Puzzle, InGameType::Puzzle},
         {SkipInGameCheckCode::PuzzleWithStory, InGameType::PuzzleWithStory},
         {SkipInGameCheckCode::Spin, InGameType::Spin}}};
    if (std::ranges::count(playingInGames, SkipInGameCheckCode::Spin) == 0)
        ForgetSpin(); // Its end has arrived, though no answer has.
    // The first one only; the next login tells of the others again.
    const auto open = std::ranges::find_if(
        Plays, [&](const auto& play) { return std::ranges::count(playingInGames, play.first) > 0; });
    if (open == Plays.end()) {
        // A copy is called, because a new check would overwrite the member while it is still
        // running.
        if (const auto then = afterCheckInGame) // It may begin another check.
            then();
        return;
    }
    // Settle and OnRestartCancel read this to know which play they are dealing with.
    inGameType = open->second;
    if (inGameType == InGameType::Spin)
        CheckSpinInGame(onExistInGameStatus);
    else
        OnRestartCancel();
}

// Without a whole record the game can't go on and is given up. One played to its end is reported
// without asking, and any other is offered to the player.
void RestartUtil::CheckSpinInGame(const Delegate<void(InGameType)>& onExistInGameStatus)
{
    const auto game = LoadSpin();
    if (!game) {
        OnRestartCancel();
    } else if (IsPlayed(game->CurrentTurn)) {
        Settle(MakeClear(*game)).Forget();
    } else if (onExistInGameStatus) {
        onExistInGameStatus(InGameType::Spin);
    }
}

/// To the last turn, so that only the server doesn't know yet.
bool RestartUtil::IsPlayed(int currentTurn) const
{
    constexpr std::uint32_t Usual = 6;
    const auto* constants = table->MstConstantTable.Data();
    const auto* constant =
        constants ? constants->TryFindByConstantKey(SharedConstants::MstConstantDefaultKey) : nullptr;
    // The fallback serves when the table isn't loaded, the row is missing or its value is 0.
    const std::uint32_t turns = constant && constant->SpinTurns > 0 ? constant->SpinTurns : Usual;
    // With 6 turns, a CurrentTurn of 7 means that all are played; at 6 the last is still to come.
    return static_cast<std::uint32_t>(currentTurn) > turns;
}

// True as well when there is nothing to report. Unlike Settle, it neither gives the play up nor
// calls the stored callbacks.
Task<bool> RestartUtil::ReportSpin()
{
    const auto game = LoadSpin();
    if (!game || !IsPlayed(game->CurrentTurn))
        co_return true;
    const ApiResult result =
        co_await apiManager->Send(MakeClear(*game), {.ignoreErrorPopUp = true, .findsOutWhatIsLost = true});
    // The play is over when the report was taken, when its answer was lost, or when the server
    // refuses this play for good.
    const bool isOver =
        result || result.outcome == ApiOutcome::Lost || (result.status && IsOfPlay(*result.status));
    if (isOver)
        ForgetSpin();
    // False is left for a failure that brought no status. The record then stays, as it does after
    // a refusal that isn't about the play, and can be reported again.
    co_return isOver || result.status; // Other refusals meet the next call as well, which tells the player.
}

void RestartUtil::OpenRestartConfirmScene(InGameType type)
{
    inGameType = type;
    if (type == InGameType::Spin)
        sceneLoaderManager->OpenRestartConfirmScene(Home::RestartConfirmSceneDataPack{type});
}

void RestartUtil::OnRestart()
{
    // Only a spin game can be resumed; CheckInGame gives puzzles up without asking.
    if (inGameType != InGameType::Spin)
        return;
    // The record is read afresh, and if it is no longer whole the game is given up instead.
    if (const auto game = LoadSpin())
        sceneLoaderManager->OpenSpinScene(Spin::SpinSceneDataPack(*game));
    else
        OnRestartCancel();
}

void RestartUtil::OnRestartCancel()
{
    // Nobody waits for these calls; Settle itself deals with how they end.
    switch (inGameType) {
    case InGameType::Puzzle:
        return Settle(engine::New<PuzzleGiveUpAPI>()).Forget();
    case InGameType::PuzzleWithStory:
        return Settle(engine::New<PuzzleWithStoryGiveUpAPI>()).Forget();
    case InGameType::Spin:
        return Settle(engine::New<SpinGiveUpAPI>()).Forget();
    }
}

Task<> RestartUtil::Settle(Own<ApiCall> api)
{
    // Both facts are fixed before the call: inGameType may change during the wait, and the name
    // can't be read once api has been moved away.
    const bool isSpin = inGameType == InGameType::Spin;
    const bool isReport = api->Name() == "api/SpinClear";
    const ApiResult result =
        co_await apiManager->Send(std::move(api), {.ignoreErrorPopUp = isReport, .findsOutWhatIsLost = true});
    // A finished game that the server won't take is given up instead. That can't go round in
    // circles, since a give-up is no report. For other refusals the pop-up was held back, so the
    // status is handed on here and the failure path below follows.
    if (isReport && result.status) {
        if (IsOfPlay(*result.status))
            co_return OnRestartCancel();
        errorManager->CheckApiStatusCode(*result.status);
    }
    if (!result && result.outcome != ApiOutcome::Lost) { // A lost answer has ended the play as well.
        if (afterFailure)
            afterFailure();
        co_return;
    }
    // Deleted only now, so that a failed attempt leaves the record for the next login.
    if (isSpin)
        ForgetSpin();
    if (const auto then = afterCheckInGame) // It may begin another check.
        then();
}

} // namespace k7n
