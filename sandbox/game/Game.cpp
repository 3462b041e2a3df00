/*
 * Turns a request into an answer: Handle wraps Grant and makes an error answer of what it throws.
 * Grant finds the endpoint, then the player if one is needed, checks the versions, brings stamina
 * and day up to date and runs the endpoint. The players are saved after success and restored after
 * a failure, so a call takes effect as a whole or not at all.
 */
#include "sandbox/game/Game.h"

#include "engine/core/Log.h"
#include "sandbox/game/Features.h"
#include "sandbox/game/Stamina.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdio>

namespace k7n::sandbox {

using engine::DateTime;

namespace {

/// "1.10.2" as numbers that compare; what is missing counts as 0.
std::array<int, 3> VersionNumbers(const std::string& text)
{
    // The zeros stand for whatever sscanf doesn't reach, so an empty oldestApp becomes 0.0.0.
    // Arrays compare number by number, which puts 1.10.2 above 1.9.0; as text it would be below.
    // The width of 6 digits keeps each number within an int.
    std::array<int, 3> numbers{};
    std::sscanf(text.c_str(), "%6d.%6d.%6d", &numbers[0], &numbers[1], &numbers[2]);
    return numbers;
}

/// An app that is too old may still end the play that it is in.
ErrorStatusCode OldAppStatus(const Player* player)
{
    constexpr std::pair<SkipInGameCheckCode, ErrorStatusCode> plays[] = {
        {SkipInGameCheckCode::Puzzle, ErrorStatusCode::OlderAppVersionInPuzzle},
        {SkipInGameCheckCode::PuzzleWithStory, ErrorStatusCode::OlderAppVersionInPuzzleWithStory},
        {SkipInGameCheckCode::Spin, ErrorStatusCode::OlderAppVersionInSpin}};
    // The first match decides, so the order of the list is the order of precedence. Without a
    // player it is the general status.
    for (const auto& [play, status] : plays) {
        if (player && std::ranges::count(player->playing, play) > 0)
            return status;
    }
    return ErrorStatusCode::OlderAppVersion;
}

} // namespace

// The settings are declared before the players in the class and so are ready when these read their
// path from them. The master data must not be null: Grant dereferences it unchecked.
Game::Game(Settings given, std::shared_ptr<const MemoryDatabase> master)
    : settings(std::move(given)), players(settings.players), master(std::move(master))
{
}

Game::~Game() = default;

// Refusals and unreadable bodies are ordinary answers; only unexpected exceptions are logged. The
// general handler has to stay last, or it would take the exceptions derived from it.
Answer Game::Handle(const SandboxRequest& request, DateTime now)
{
    try {
        return Grant(request, now);
    } catch (const Refusal& refusal) {
        return RefusalAnswer(refusal.status, refusal.what());
    } catch (const engine::codec::Error& e) {
        return RefusalAnswer(ErrorStatusCode::InvalidPostParameter, e.what());
    } catch (const std::exception& e) {
        engine::LogError("the sandbox can't answer " + request.path + ": " + e.what());
        return RefusalAnswer(ErrorStatusCode::UnknownError, e.what());
    }
}

Answer Game::Grant(const SandboxRequest& request, DateTime now)
{
    const Endpoint* endpoint = FindEndpoint(request.path);
    if (!endpoint)
        throw Refusal(ErrorStatusCode::IllegalApiExec, request.path + " is not answered yet");
    Player* player = endpoint->needsPlayer ? &Authenticate(request) : nullptr;
    CheckVersions(request, player);

    Call call{.request = request, .now = now, .players = players, .master = *master, .seed = settings.seed};
    call.notices = InAppNotificationInfo{};
    call.notices->NormalMissionProgressNotifications.clear();
    call.notices->ZembriPassMissionProgressNotifications.clear();
    try {
        if (player) {
            // Stamina and day come before the endpoint, so that it never works with yesterday's
            // counts or too little stamina.
            RecoverStamina(*player->state.ParamInfo, *master, now);
            StartNewDay(call, *player);
        }
        const engine::Bytes body = endpoint->answer(call, player);
        players.Save();
        return {200, MessagePackType, body};
    } catch (...) {
        // Also reached when saving fails. The exception goes on to Handle, which picks the status.
        players.Restore();
        throw;
    }
}

Player& Game::Authenticate(const SandboxRequest& request) const
{
    const engine::Text userId = request.Header("X-uid");
    const engine::Text deviceId = request.Header("X-did");
    // A request without a user id finds nobody, even if a player's id were empty.
    Player* player = players.Find([&](const Player& p) { return !userId.empty() && p.userId == userId; });
    if (!player)
        throw Refusal(ErrorStatusCode::InvalidAccountUsing, "there is no such player");
    // Asked before the current device, or a device that was left behind would only get the general
    // refusal below.
    if (std::ranges::count(player->formerDeviceIds, deviceId) > 0)
        throw Refusal(ErrorStatusCode::AlreadyTransferred, "the player has gone to another device");
    if (player->deviceId != deviceId)
        throw Refusal(ErrorStatusCode::InvalidAccountUsing, "the player doesn't play on this device");
    const bool isThisSession =
        request.Header("X-LastLoginDateTime") == player->lastLoginTime.Format("yyyy-MM-ddTHH:mm:ss");
    // The device has to repeat the time of the last login to the second. A newer login changes
    // this time and so ends older sessions; the login itself is exempt, as it starts a new one.
    if (!isThisSession && request.path != "api/Login")
        throw Refusal(ErrorStatusCode::DualLogin, "another login has ended this session");
    return *player;
}

void Game::CheckVersions(const SandboxRequest& request, Player* player) const
{
    if (VersionNumbers(std::string(request.Header("X-AppVersion"))) < VersionNumbers(settings.oldestApp))
        throw Refusal(OldAppStatus(player), "the app is too old");
    // Stays negative when the header is empty or not a number, which leads to the fallback below.
    int version = -1;
    const std::string_view text = request.Header("X-FileVersion");
    std::from_chars(text.data(), text.data() + text.size(), version);
    // A device names none until its first update: its files are as old as its last visit.
    const engine::Text mark = "files/" + std::string(request.Header("X-did"));
    // With a current version of 12 and no header, a device marked 10 counts as 10 and has to
    // update. One without a mark counts as 12 and passes.
    if (version < 0)
        version = player && player->counts.Contains(mark) ? static_cast<int>(player->counts[mark])
                                                          : settings.fileVersion;
    // An update leads to the home screen: it waits until new players have the account that this needs.
    if (version < settings.fileVersion && (!player || player->hasInitialData))
        throw Refusal(ErrorStatusCode::OlderFileVersion, "the downloaded files are too old");
    // Kept for each device, for later requests that name no version. A new player who was let
    // through with old files is marked with their version, so the update is only put off.
    if (player)
        player->counts[mark] = static_cast<std::uint32_t>(version);
}

} // namespace k7n::sandbox
