#pragma once

#include "sandbox/game/Player.h"
#include "sandbox/game/Request.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

namespace k7n {
class MemoryDatabase;
}

namespace k7n::sandbox {

/// The game server without its HTTP. One call at a time: the caller sees to that.
class Game
{
public:
    struct Settings
    {
        std::filesystem::path players; ///< Where they live. Empty: in memory only.
        std::string oldestApp;         ///< Older versions of the app are refused; empty: none.
        int fileVersion = 0;           ///< Whoever has older files has to download these first.
        std::uint32_t seed = 1;        ///< Decides all draws.
    };
    Game(Settings settings, std::shared_ptr<const MemoryDatabase> master);
    ~Game();

    Answer Handle(const SandboxRequest& request, engine::DateTime now);

private:
    Answer Grant(const SandboxRequest& request, engine::DateTime now);
    /// The player who calls; refuses whoever can't prove to be one.
    Player& Authenticate(const SandboxRequest& request) const;
    void CheckVersions(const SandboxRequest& request, Player* player) const;

    Settings settings;
    Players players;
    std::shared_ptr<const MemoryDatabase> master;
};

} // namespace k7n::sandbox
