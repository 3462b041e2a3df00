#pragma once

#include "sandbox/Answer.h"
#include "sandbox/Server.h"

namespace k7n {

/// The game server without its HTTP. One call at a time: the caller sees to that.
class Game
{
public:
    explicit Game(const SandboxOptions& options);

    Answer Handle(const SandboxRequest& request, engine::DateTime now);
};

} // namespace k7n
