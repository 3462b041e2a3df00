#pragma once

#include "sandbox/game/Features.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/PuzzleRecords.h"

#include <vector>

namespace k7n {
struct MstPuzzleStage;
}

namespace k7n::sandbox {

/// What a client tells of a play that it has won.
struct PlayResult
{
    const PuzzleClearInParam& told;
    std::vector<engine::Shared<CharacterCardInfo>> team; ///< The player's own cards, the leader first.
};

/// Counts the play towards the extra goals of a stage; gives the numbers of those that are reached by it,
/// from 1 to 4.
engine::List<std::uint32_t> CountExtraGoals(const Call& call, const MstPuzzleStage& stage,
                                            const PlayResult& result, PuzzleStageInfo& record);

} // namespace k7n::sandbox
