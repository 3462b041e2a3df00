#pragma once

#include "sandbox/Answer.h"
#include "sandbox/Server.h"
#include "sandbox/game/Player.h"

#include <memory>

namespace k7n {
class MemoryDatabase;
}

namespace k7n::sandbox {

/// The game server without its HTTP. One call at a time: the caller sees to that.
class Game
{
public:
    Game(const SandboxOptions& options, std::shared_ptr<const MemoryDatabase> master);
    ~Game();

    Answer Handle(const SandboxRequest& request, engine::DateTime now);

private:
    Answer Grant(const SandboxRequest& request, engine::DateTime now);
    /// The player who calls; refuses whoever can't prove to be one.
    Player& Authenticate(const SandboxRequest& request) const;
    void CheckVersions(const SandboxRequest& request, const Player* player) const;

    Players players;
    std::shared_ptr<const MemoryDatabase> master;
    std::string oldestApp;
    int fileVersion;
    std::uint32_t seed;
};

} // namespace k7n::sandbox
