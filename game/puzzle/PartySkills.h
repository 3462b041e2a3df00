#pragma once

#include "game/puzzle/rules/party/PuzzleParty.h"

#include <span>

namespace k7n {
class ICardUtil;
class ITable;
} // namespace k7n

namespace k7n::Puzzle {

struct CardDebugData;

/// Gives the party the skills of its cards, and lets those work that work before the play.
void ReadSkills(PuzzleParty& party, const ITable& table, ICardUtil& cardUtil);
/// The same for a team that the makers have put together by hand: all skills but the leader's own are given
/// with its cards.
void ReadDebugSkills(PuzzleParty& party, std::span<const CardDebugData> cards, const ITable& table);

} // namespace k7n::Puzzle
