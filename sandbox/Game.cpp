/*
 * Answers each call with an IllegalApiExec refusal whose text names the request's path.
 */
#include "sandbox/Game.h"

#include "sandbox/Refusal.h"

namespace k7n {

Game::Game(const SandboxOptions&) {}

Answer Game::Handle(const SandboxRequest& request, engine::DateTime)
{
    return RefusalAnswer(ErrorStatusCode::IllegalApiExec, request.path + " is not answered yet");
}

} // namespace k7n
