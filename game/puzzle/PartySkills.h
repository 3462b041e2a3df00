#pragma once

#include "game/puzzle/rules/party/PuzzleParty.h"

namespace k7n {
class ICardUtil;
class ITable;
} // namespace k7n

namespace k7n::Puzzle {

/// Gives the party the skills of its cards, and lets those work that work before the play.
void ReadSkills(PuzzleParty& party, const ITable& table, ICardUtil& cardUtil);

} // namespace k7n::Puzzle
