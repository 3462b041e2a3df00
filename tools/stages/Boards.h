#pragma once

#include "tools/stages/Stage.h"

#include <map>
#include <set>
#include <vector>

namespace k7n::stages {

constexpr int Width = 10;
constexpr int Height = 8;
constexpr int Screens = 3; ///< In each direction, of the map of a stage with several boards.

// Cells without a piece of their own.
constexpr int Hole = -1;
constexpr int NoCell = -2;

constexpr int Boss = 100'029;

/// What is wrong with a text, told all at once.
class Mistakes
{
public:
    explicit Mistakes(std::string file) : file(std::move(file)) {}
    void Add(int line, const std::string& text)
    {
        all += (all.empty() ? "" : "\n") + file + ":" + std::to_string(line) + ": " + text;
    }
    void Throw() const
    {
        if (!all.empty())
            throw StageMistakes(all);
    }

private:
    std::string file;
    std::string all;
};

/// One board's pictures: its pieces, what lies under them, and where each kind of spawner is.
struct Picture
{
    int line = 0;
    std::vector<std::string> rows;
    bool IsGiven() const { return !rows.empty(); }
};

struct BoardText
{
    Picture board, floor, drops;
};

/// What the letters of a picture stand for.
using Letters = std::map<char, int>;

/// Writes the boards into the maps of the stage, which has a phase for each, and gives all pieces that lie on
/// them.
std::set<int> LayOutBoards(const std::vector<BoardText>& boards, const Letters& pieces,
                           const Letters& spawners, PuzzlePrototype::StageInfo& stage, Mistakes& mistakes);

} // namespace k7n::stages
