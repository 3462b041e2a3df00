/*
 * Checks the arithmetic of a spin's reel, its films and its fever on plain objects, without a
 * scene or a server. Films builds a strip of frames, which a Reel takes before it is moved; Settle
 * then brakes the reel step by step until it stands on a film. The films of a real turn come from
 * MakeFilms, which joins the turn's draw with the frame order of the master data.
 */
#include "game/spin/Reel.h"

#include "game/spin/SpinFever.h"
#include "schema/master/Spin.h"
#include "schema/messages/Spin.h"

#include <gtest/gtest.h>

using namespace k7n;
using namespace k7n::Spin;

namespace {

/// Sixteen frames; 0, 4, 8 and 12 can be hit and are numbered from 1.
std::vector<FilmData> Films(int first = 0)
{
    std::vector<FilmData> films(16);
    for (std::size_t i = 0; i < 16; i += 4) {
        films[i].IsDummy = false;
        films[i].FilmId = static_cast<FilmId>(i / 4 + 1);
    }
    std::ranges::rotate(films, films.begin() + first);
    return films;
}

constexpr float Frame = 1.0F / 60;

// Brakes the reel to a stand and gives the number of steps. The parameters are set once, before
// the first step; the count starts at 1 for the step that reports the end.
int Settle(Reel& reel, float seconds = Frame)
{
    reel.SetOrganizeParameter();
    int frames = 1;
    while (!reel.OrganizeReel(seconds, 5000, ReelOrganizeType::Deceleration))
        ++frames;
    return frames;
}

TEST(ReelTest, ItSettlesOnTheNextFilmWhereverItIsStopped)
{
    // Four beginnings are enough, since the hits repeat every four frames. Steps of 0.4 s try a
    // very low frame rate: at speed 5000 one step is worth 2000 units, against about 83 at 1/60 s.
    for (int first = 0; first < 4; ++first) {
        for (float distance = 0; distance < 16 * Reel::FilmDist; distance += 61) {
            for (const float seconds : {Frame, 0.4F}) {
                Reel reel;
                reel.SetFilmDataList(Films(first));
                reel.AdvanceReel(distance);
                // The search begins at 1: a film already standing at 0 does not count, as the reel
                // must still move on.
                int next = 1;
                while (reel.FilmAt(next).IsDummy)
                    ++next;
                const FilmId wanted = reel.FilmAt(next).FilmId;
                const double before = reel.Travel();
                Settle(reel, seconds);
                ASSERT_EQ(reel.Hit().FilmId, wanted) << first << " " << distance;
                EXPECT_EQ(reel.Offset(), 0);
                EXPECT_GT(reel.Travel(), before);
                EXPECT_LE(reel.Travel() - before, 4 * double{Reel::FilmDist});
            }
        }
    }
}

TEST(ReelTest, ItSlowsDownOnItsWay)
{
    Reel reel;
    reel.SetFilmDataList(Films());
    reel.AdvanceReel(2.1F * Reel::FilmDist); // Film 2 has just gone by.
    const int frames = Settle(reel);
    EXPECT_GT(frames, 20); // At full speed it would take 18.
    EXPECT_LT(frames, 90);
}

/// The reel is stopped with the second film that comes, and in the turns after it with the first one.
TEST(ReelTest, AutoStopCountsTheFilmsThatCome)
{
    Reel reel;
    // Each call puts in a fresh list, which starts the count of passed frames anew but does not
    // forget that an auto stop has happened: that lasts until OnReleaseAutoLoop.
    const auto passed = [&reel] {
        reel.SetFilmDataList(Films());
        while (true) {
            reel.AdvanceReel(5000 * Frame);
            if (reel.CheckIsAutoStop(2))
                return reel.Passed();
        }
    };
    EXPECT_EQ(passed(), 6); // Films stand 2 and 6 frames ahead.
    EXPECT_EQ(passed(), 2);
    reel.OnReleaseAutoLoop();
    EXPECT_EQ(passed(), 6);
}

TEST(FilmsTest, FramesShowWhomTheirKindNames)
{
    const auto id = [](std::uint32_t n) { return static_cast<CharacterId>(n); };
    SpinOneTurnLotteryResult draw{.ShuffleNFrameCharacterIds = {id(1), id(2), id(3), id(4), id(5)},
                                  .ShuffleRFrameCharacterIds = {id(6), id(7), id(8), id(9), id(10)},
                                  .ShuffleSRFrameCharacterIds = {id(11), id(12), id(13), id(14), id(15)}};
    for (std::uint32_t i = 1; i <= 4; ++i)
        draw.SpinLotteryResults.push_back(SpinLotteryResult{.FilmId = static_cast<FilmId>(i)});
    using enum SpinFrameRarity;
    // The number in a rarity picks one of its five characters, counted from 1: R2 gives 7, the
    // second of 6 to 10. A promoted frame takes its character from SR but is marked as raising,
    // and an unknown value gives 0.
    const MstSpinReelArray reel{
        .SpinFrameRarities = {N1, N5, R2, SR3, PromotedToSR5, static_cast<SpinFrameRarity>(99)}};
    const auto films = MakeFilms(draw, reel, RareConfirmedDirectingType::RDirecting);
    ASSERT_EQ(films.size(), 6U);
    const std::uint32_t shown[] = {1, 5, 7, 13, 15, 0};
    for (std::size_t i = 0; i < films.size(); ++i)
        EXPECT_EQ(films[i].ImageCharaId, id(shown[i])) << i;
    EXPECT_TRUE(films[4].IsRaising && films[4].FilmRarityCode == FilmRarityCode::SR);
    EXPECT_TRUE(!films[0].IsDummy && !films[4].IsDummy && films[1].IsDummy);

    Reel empty;
    draw.SpinLotteryResults.clear();
    EXPECT_THROW(empty.SetFilmDataList(MakeFilms(draw, reel, {})), std::runtime_error);
}

TEST(FeverTest, ItTakesTheTurnsThatWereDrawn)
{
    using enum SpinFever::Turn;
    // Six turns are drawn in blocks of three, so the third continues into a second block and the
    // sixth ends the fever. 40 + 50 = 90 does not fill the gauge, 90 + 25 = 115 does.
    SpinFever fever{.gauge = 40, .remaining = 3, .continuation = 3, .drawn = 6, .block = 3};
    EXPECT_FALSE(fever.Fill(50));
    EXPECT_TRUE(fever.Fill(25));
    EXPECT_EQ(fever.LeftInBlock(), 3);
    for (const auto turn : {Goes, Goes, Continues, Goes, Goes, Ends})
        EXPECT_EQ(fever.EndTurn(), turn);
    EXPECT_EQ(fever.gauge, 0);
    // No turns are left for a second one: the gauge stays full until the next play.
    EXPECT_FALSE(fever.Fill(120));
    EXPECT_EQ(fever.gauge, 120);
}

TEST(FeverTest, ThereIsNoneWithoutTurns)
{
    SpinFever none{.gauge = 100, .remaining = 5, .drawn = 0, .block = 5};
    none.Begin();
    EXPECT_FALSE(none.isOn);
    // Two turns of the block of 5 were played before the break; Begin keeps that progress, so 3
    // are left.
    SpinFever interrupted{.gauge = 104, .remaining = 5, .progress = 2, .drawn = 5, .block = 5};
    interrupted.Begin();
    EXPECT_TRUE(interrupted.isOn);
    EXPECT_EQ(interrupted.LeftInBlock(), 3);
}

} // namespace
