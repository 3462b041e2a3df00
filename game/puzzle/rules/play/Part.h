#pragma once

#include "engine/core/Object.h"
#include "engine/core/Task.h"
#include "engine/math/Math.h"

namespace k7n::Puzzle {

using engine::CancellationToken;
using engine::Own;
using engine::Ref;
using engine::Task;
using engine::Vec2;

class Play;

/// A part of the rules of a play. It finds all others through the play, which owns them: `play->board`,
/// `play->combo`. What still waits when the play ends goes no further.
class Part : public engine::Object
{
public:
    explicit Part(Play* play);

protected:
    const Ref<Play> play;
};

} // namespace k7n::Puzzle
