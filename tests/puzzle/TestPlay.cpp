/*
 * Builds a puzzle play for tests out of letters and runs it by hand. The letters of a stage become
 * piece ids, spawners and chapters, which the constructor hands over with a made-up party and
 * piece table before it starts the play. From then on time moves when a test runs frames, and the
 * music joins in once there is a metronome. The board can be written back as letters, with the
 * same colour string read the other way round.
 */
#include "tests/puzzle/TestPlay.h"

#include <algorithm>
#include <stdexcept>

namespace k7n::Puzzle {

namespace {

using namespace PuzzlePrototype;

constexpr std::string_view Colors = "rplbyg";

// A colour's id is its place in `Colors` plus one, so `r` is 1 and `g` is 6. A negative id marks a
// cell that `Make` gives no spawner.
int Read(char letter)
{
    const std::size_t color = Colors.find(letter);
    if (color != std::string_view::npos)
        return static_cast<int>(color) + 1;
    switch (letter) {
    case '~':
        return 0;
    case '.':
        return -1;
    case '#':
        return -2;
    case '1':
        return static_cast<int>(PieceId::Clap_R);
    case 'o':
        return static_cast<int>(PieceId::Bomb);
    case '-':
        return static_cast<int>(PieceId::Arrow_H);
    case 'x':
        return static_cast<int>(PieceId::Bush);
    case 'B':
        return static_cast<int>(PieceId::Boss1);
    default:
        throw std::invalid_argument(std::string("no piece is written as ") + letter);
    }
}

PieceInfo Gimmick(PieceId id, int group)
{
    return {.id = id,
            .GroupId = PieceGroupId{group},
            .race = PieceRace::specialPiece,
            .isSwap = true,
            .isDrop = true,
            .PowerHitGroup = {PieceGroupId{1}, PieceGroupId{2}},
            .deleteScore = 100};
}

} // namespace

StageInfo TestStage::Make() const
{
    StageInfo stage;
    stage.map.assign(PuzzleUtil::mapSize, 0);
    // The first letter of a line becomes the last entry of its row. A line must not be longer than
    // the board is wide, or its end would land in the row before. Cells without a letter keep the
    // 0 from above.
    for (std::size_t line = 0; line < board.size(); ++line) {
        // Files list the cells from the upper right corner.
        for (std::size_t x = 0; x < board[line].size(); ++x)
            stage.map[line * PuzzleUtil::width + PuzzleUtil::width - 1 - x] = Read(board[line][x]);
    }
    // 0 is the index of the one spawner pushed below, -1 stands for none.
    for (const int id : stage.map)
        stage.spawnerMap.push_back(id < 0 ? -1 : 0);
    DropCell spawner{.ratio = {1, 0}};
    for (int color = 1; color <= 6; ++color)
        spawner.pieceDrop.push_back(PieceDrop{.id = color, .ratio = 10});
    stage.spawnerType.push_back(std::move(spawner));
    ChapterInfo info{.chapter = chapters};
    if (info.chapter.empty())
        info.chapter.push_back(Chapter{.seekBarInfo = SeekBarInfo{}, .quantize = {1}});
    stage.phaseList.push_back(Phase{.bgmInfo = BGMInfo{.lastBar = lastBar}, .chapterInfo = std::move(info)});
    stage.targetInfoList = targets;
    stage.scoreInfo.scoreRank = {{"ssRank", 100'000}};
    return stage;
}

PieceInfos TestPieces()
{
    PieceInfos pieces;
    for (const PieceId id : {PieceId::unusable, PieceId::none})
        pieces[id] = {.id = id, .race = PieceRace::placeholder, .hp = 9999};
    for (int color = 1; color <= 6; ++color) {
        // The three variants of a colour differ in their id and in the coins they carry; colour
        // and matching are the same.
        for (const int addition :
             {0, PuzzleUtil::pieceId_addition_coin, PuzzleUtil::pieceId_addition_shock}) {
            const PieceId id{color + addition};
            pieces[id] = {.id = id,
                          .GroupId = PieceGroupId{0},
                          .coinCount = addition == PuzzleUtil::pieceId_addition_coin ? 10 : 0,
                          .color = static_cast<PieceColor>(color),
                          .isSwap = true,
                          .isDrop = true,
                          .isMatch = true,
                          .PowerHitGroup = {PieceGroupId{1}, PieceGroupId{2}}};
        }
    }
    // The groups are 0 for colours, 1 for the bomb, 2 for arrows, 3 for claps and 4 for the bush.
    // A `PowerHitGroup` of {1, 2} thus names the bomb and the arrows.
    for (const PieceId clap : {PieceId::Clap_R, PieceId::Clap_SR, PieceId::Clap_SSR})
        pieces[clap] = Gimmick(clap, 3);
    pieces[PieceId::Bomb] = Gimmick(PieceId::Bomb, 1);
    for (const PieceId arrow : {PieceId::Arrow_H, PieceId::Arrow_V})
        pieces[arrow] = Gimmick(arrow, 2);
    pieces[PieceId::Bush] = Gimmick(PieceId::Bush, 4);
    // Other than the gimmicks above, the bush can't be swapped, and its `HitGroup` names the
    // colours.
    pieces[PieceId::Bush].isSwap = false;
    pieces[PieceId::Bush].hp = 2;
    pieces[PieceId::Bush].HitGroup = {PieceGroupId{0}};
    pieces[PieceId::Boss1] = {.id = PieceId::Boss1, .race = PieceRace::gimmick, .hp = 9999};
    return pieces;
}

TestPlay::TestPlay(PuzzlePrototype::StageInfo stage, std::uint64_t seed, const RuleOptions& options, int bpm)
{
    PuzzleParty party;
    party.Aura.fill(1000);
    play = engine::New<Play>(Play::Setup{.stage = std::move(stage),
                                         .options = options,
                                         .party = party,
                                         .pieces = TestPieces(),
                                         .bpm = bpm,
                                         .seed = seed});
    play->Start();
}

void TestPlay::Run(double seconds)
{
    constexpr double frame = 1.0 / 60;
    // Half a frame less keeps rounding from adding a frame. One second ends at 0.9917: after 59
    // frames the time is 0.9833 and one more runs, after 60 it is past the end.
    for (const double end = loop.Time() + seconds - frame / 2; loop.Time() < end;) {
        // Without a metronome the music's time stands still, so it begins at 0 however long the
        // loop has run before.
        if (metronome)
            metronome->Tell(music += frame);
        loop.Frame(frame);
    }
}

std::vector<std::string> TestPlay::Show() const
{
    std::vector<std::string> lines;
    for (int y = PuzzleUtil::height - 1; y >= 0; --y) {
        std::string& line = lines.emplace_back();
        for (int x = 0; x < PuzzleUtil::width; ++x) {
            const Piece* piece = play->board->GetPieceFromIndex(y * PuzzleUtil::width + x);
            const int color = piece ? static_cast<int>(piece->color()) : -1;
            const char letter = color > 0   ? Colors[static_cast<std::size_t>(color - 1)]
                                : color < 0 ? ' '
                                            : '*';
            // Blue has colour 4 and is shown as `b`, or as `B` in a waiting block. `Read` takes
            // `B` for a boss, so such a line can't be used as a board again.
            line += piece && piece->blockId >= 0 ? static_cast<char>(std::toupper(letter)) : letter;
        }
    }
    return lines;
}

} // namespace k7n::Puzzle
