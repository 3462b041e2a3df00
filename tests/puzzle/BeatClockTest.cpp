/*
 * Checks that the puzzle keeps to the music: when blocks are deleted, when a seek bar reaches a
 * piece and which melody cue is begun. The first two tests count in ticks of TickSeconds, while
 * the third puts its own listener in place of the music.
 */
#include "game/puzzle/rules/play/BeatSounds.h"
#include "tests/puzzle/TestPlay.h"

#include <gtest/gtest.h>

namespace k7n::Puzzle {
namespace {

using namespace PuzzlePrototype;

// A beat lasts 60 / 120 = 0.5 seconds, and a tick is a quarter of it.
constexpr double TickSeconds = 0.125; ///< At 120 beats a minute.

TEST(BeatClock, BlocksWaitForTheirStepHoweverTheirCellWasHeard)
{
    TestPlay game({.lastBar = 64});
    SessionManager& session = *game.play->session;
    engine::Random off;
    double now = 0;
    for (int tick = 0; tick < 64 * 16; ++tick) {
        // What sound device and frame make of it comes a little early or late.
        const double heard = tick * TickSeconds + static_cast<double>(off.Range(-0.003F, 0.003F));
        // Only tick 0 can be heard before now, when its offset is negative. The frame then takes
        // no time instead of a negative one.
        game.loop.Frame(std::max(heard - now, 0.0));
        now = std::max(heard, now);
        // Each tick is reported as a beat of its own, as 60 / 480 is 0.125 seconds.
        session.OnBeatSync({.bar = tick / 4, .beat = tick % 4, .bpm = 480});
        if (tick % 8 == 0)
            ASSERT_NEAR(session.TimeToNextDelete(true), 4 * TickSeconds, 1e-3) << "tick " << tick;
    }
}

TEST(BeatClock, ASecondBarThatIsFasterLeavesOutNothing)
{
    TestStage stage;
    const SeekBarInfo columns{.cell = 1, .axis = 2, .start = 0, .end = 10};
    stage.chapters.push_back(Chapter{.seekBarInfo = SeekBarInfo{},
                                     .subSeekBarInfoList = {SubSeekBarInfo{.seekBarInfo = columns}},
                                     .quantize = {1}});
    for (const int column : {4, 5}) {
        TestPlay game(stage);
        Piece& clap = game.At(column, 7);
        game.play->board->ChangePieceAsNew(clap, PieceId::Clap_R);
        clap.seekBarDetector->canDetect = true;
        game.StartMusic();
        // Column 4 is due at 4 * 4 * 0.125 = 2 seconds, so the piece is checked at 1.9 and 2.1.
        game.Run(4 * column * TickSeconds - 0.1);
        EXPECT_FALSE(clap.seekBarDetector->hasDetected);
        game.Run(0.2);
        EXPECT_TRUE(clap.seekBarDetector->hasDetected) << "column " << column;
    }
}

TEST(BeatClock, AnotherInstrumentBeginsTheMelodyAnew)
{
    struct Ears : IMusicActions
    {
        void ResetCueTypeState(std::string_view cue) override { begun = cue; }
        std::string GetSelectorLabelName(std::string_view) override { return "Cmaj"; }
        std::string begun;
    };
    TestPlay game;
    const auto ears = engine::New<Ears>();
    game.play->session->sounds->music = ears;
    game.play->session->sounds->SwitchTone("piano");
    EXPECT_EQ(ears->begun, "piano_Cmaj");
}

} // namespace
} // namespace k7n::Puzzle
