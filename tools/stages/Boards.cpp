/*
 * Turns the drawn boards of a stage into its flat maps of pieces, spawners and things on the
 * floor. Layout first sizes the maps for one screen or for three by three, then writes each board
 * where its phase starts, cell by cell. Mistakes are collected with their line and a harmless
 * value is used instead, so one run can report many of them. The pieces found on the way are
 * returned, so that the caller can check its targets against them.
 */
#include "tools/stages/Boards.h"

#include <algorithm>

namespace k7n::stages {

namespace {

// One counter for each of the six colours, numbered as PieceOf does it.
constexpr int FirstCounter = 100'018;
constexpr int LastCounter = 100'023;

bool IsLarge(int piece)
{
    return piece == Boss || (piece >= FirstCounter && piece <= LastCounter);
}

class Layout
{
public:
    Layout(const Letters& pieces, const Letters& spawners, PuzzlePrototype::StageInfo& stage,
           Mistakes& mistakes)
        : pieces(pieces), spawners(spawners), stage(stage), mistakes(mistakes)
    {
    }

    std::set<int> LayOut(const std::vector<BoardText>& boards)
    {
        // A single board fills a map of 10 by 8. Two or more share one of 30 by 24, where places
        // without a board stay NoCell.
        const bool isWide = boards.size() > 1;
        const int width = isWide ? Width * Screens : Width;
        const int height = isWide ? Height * Screens : Height;
        const auto size = static_cast<std::size_t>(width * height);
        stage.map.assign(size, NoCell);
        stage.spawnerMap.assign(size, -1);
        const bool hasFloor =
            std::ranges::any_of(boards, [](const BoardText& board) { return board.floor.IsGiven(); });
        if (hasFloor)
            stage.fixGimmickMap.assign(size, 0);
        for (std::size_t i = 0; i < boards.size(); ++i) {
            const PuzzlePrototype::Phase& phase = *stage.phaseList[i];
            // Files list the cells of each board from its upper right corner.
            const auto placeOf = [&](int x, int y) {
                // Here x runs from the left and y from the bottom. On a single board the cell at
                // 0, 0 gets 7 * 10 + 9 = 79, and the one at 9, 7 gets 0.
                const int line = height - 1 - phase.StartAxisY - y;
                return static_cast<std::size_t>(line * width + phase.StartAxisX + Width - 1 - x);
            };
            LayOut(boards[i], placeOf);
        }
        return std::move(lying);
    }

private:
    void Complain(const std::string& text) { mistakes.Add(line, text); }

    template <class F>
    void LayOut(const BoardText& text, F placeOf)
    {
        // LetterAt doesn't check its range, so a board with an incomplete picture is left out
        // altogether.
        for (const Picture* picture : {&text.board, &text.floor, &text.drops}) {
            if (picture->IsGiven() && !IsWhole(*picture))
                return;
        }
        for (int y = 0; y < Height; ++y) {
            for (int x = 0; x < Width; ++x) {
                const std::size_t place = placeOf(x, y);
                // The top row has y = 7 and is the first line below the word, the bottom row is
                // the eighth.
                line = text.board.line + Height - y;
                const int piece = text.board.IsGiven() ? PieceAt(text.board, x, y) : 0;
                stage.map[place] = piece;
                if (piece > 0)
                    lying.insert(piece);
                if (IsLarge(piece))
                    CheckRoom(text.board, x, y);
                // Holes, missing cells and large pieces keep the -1 from the start, and their
                // letters in the drops aren't looked up.
                if (piece >= 0 && !IsLarge(piece))
                    stage.spawnerMap[place] = SpawnerAt(text.drops, x, y);
                if (!text.floor.IsGiven())
                    continue;
                line = text.floor.line + Height - y;
                const int under = PieceAt(text.floor, x, y);
                // Holes and missing cells are negative in the letters, but on the floor they just
                // mean that nothing lies there.
                stage.fixGimmickMap[place] = std::max(under, 0);
                if (under > 0)
                    lying.insert(under);
            }
        }
    }

    bool IsWhole(const Picture& picture)
    {
        line = picture.line;
        if (picture.rows.size() < Height)
            Complain("a board has eight lines");
        for (std::size_t row = 0; row < picture.rows.size(); ++row) {
            line = picture.line + static_cast<int>(row) + 1;
            if (picture.rows[row].size() != Width)
                Complain("a line of a board has ten cells, not " + std::to_string(picture.rows[row].size()));
        }
        return picture.rows.size() == Height &&
               std::ranges::all_of(picture.rows, [](const auto& row) { return row.size() == Width; });
    }

    static char LetterAt(const Picture& picture, int x, int y)
    {
        // Rows are kept from the top, while y counts from the bottom.
        return picture.rows[static_cast<std::size_t>(Height - 1 - y)][static_cast<std::size_t>(x)];
    }
    int PieceAt(const Picture& picture, int x, int y)
    {
        const auto found = pieces.find(LetterAt(picture, x, y));
        if (found != pieces.end())
            return found->second;
        Complain(std::string("no piece is written as ") + LetterAt(picture, x, y));
        return 0;
    }
    /// Large pieces reach to the right and down.
    void CheckRoom(const Picture& picture, int x, int y)
    {
        // The edges are tested first, so that LetterAt isn't asked for a cell outside the picture.
        if (x + 1 >= Width || y < 1 || LetterAt(picture, x + 1, y) != '.' ||
            LetterAt(picture, x, y - 1) != '.' || LetterAt(picture, x + 1, y - 1) != '.')
            Complain("a large piece needs two by two cells: write . for the other three");
    }
    int SpawnerAt(const Picture& drops, int x, int y)
    {
        // Without a picture each cell uses the first drop, number 0. In a picture "." means the
        // same and "#" means no drop at all.
        if (!drops.IsGiven())
            return 0;
        const char letter = LetterAt(drops, x, y);
        if (letter == '.' || letter == '#')
            return letter == '.' ? 0 : -1;
        const auto found = spawners.find(letter);
        if (found != spawners.end())
            return found->second;
        line = drops.line + Height - y;
        Complain(std::string("there is no drop ") + letter);
        return 0;
    }

    // Only references, so what they name has to outlive the Layout, which lasts for one call of
    // LayOutBoards.
    const Letters& pieces;
    const Letters& spawners;
    PuzzlePrototype::StageInfo& stage;
    Mistakes& mistakes;
    int line = 0;
    std::set<int> lying;
};

} // namespace

std::set<int> LayOutBoards(const std::vector<BoardText>& boards, const Letters& pieces,
                           const Letters& spawners, PuzzlePrototype::StageInfo& stage, Mistakes& mistakes)
{
    return Layout(pieces, spawners, stage, mistakes).LayOut(boards);
}

} // namespace k7n::stages
