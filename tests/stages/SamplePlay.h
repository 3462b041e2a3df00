#pragma once

#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/AutoSelectController.h"
#include "game/puzzle/rules/play/Metronome.h"
#include "game/puzzle/rules/play/Play.h"

#include <optional>
#include <string>
#include <vector>

namespace k7n {
class MemoryDatabase;
}

namespace k7n::Puzzle {

/// The names of all sample stages.
std::vector<std::string> SampleStages();

const MemoryDatabase& SampleMaster();

/// Levels of SSR cards: as they are drawn, and as far as each goes without another copy.
inline constexpr std::uint32_t NewCards = 1;
inline constexpr std::uint32_t RaisedCards = 50;
/// The sum of the parameters of a team of such cards that suits its stage, trained as far as the level
/// allows.
float StrengthAt(std::uint32_t level);

/// A play of a sample stage as the game has it, on a clock of its own.
class SamplePlay
{
public:
    /// `strength` is the sum of the team's parameters.
    explicit SamplePlay(const std::string& name, std::uint64_t seed, float strength = 6000);

    void Run(double seconds);
    /// Plays by itself until it is over.
    void Finish(bool isClever);
    void Finish(Own<AutoSelectController> by);
    bool IsOver() const { return isOver; }
    /// Of the music that it needs.
    double Length() const { return length; }
    std::string Result() const;

    engine::Loop loop;
    Own<Play> play;

private:
    std::optional<Metronome> metronome;
    Own<AutoSelectController> player;
    double music = 0;
    double length = 0;
    bool isOver = false;
};

} // namespace k7n::Puzzle
