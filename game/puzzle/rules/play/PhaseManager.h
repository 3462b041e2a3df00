#pragma once

#include "game/puzzle/rules/play/Part.h"

#include <cstddef>

namespace k7n::Puzzle {

/// Leads a stage through its phases. Each has targets of its own, and on wide maps another part of the map;
/// the music goes on.
class PhaseManager final : public Part
{
public:
    using Part::Part;

    void Init();
    std::size_t currentPhase = 0;
    bool HasNextPhase() const;
    /// The targets of this phase are reached: announces the next one and goes there. Nothing happens in the
    /// last one.
    Task<> StartNextPhase();

private:
    void SetPhaseTarget();
    Task<> ChangePhase();
    Task<> ChangeBoard();
    bool isChanging = false;
};

} // namespace k7n::Puzzle
