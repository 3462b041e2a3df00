/*
 * Tests where FreePlace puts a sheet of paper with a head on it among things that are already on
 * the screen. PlaceBeside builds a fresh search for each case, adds the things with their costs
 * and returns the rectangle of the paper alone. The tests then compare that rectangle with the
 * things, mostly by asking whether they overlap. Heights grow upwards, and the head rises 60 above
 * the paper.
 */
#include "client/models/FreePlace.h"

#include <gtest/gtest.h>

using namespace k7n;
using engine::Rect;
using engine::Vec2;

namespace {

constexpr Rect Room = {0, 0, 1600, 900};
constexpr Vec2 Size = {600, 100};

struct Thing
{
    Rect rect;
    float worth;
    float cut = 0;
};
/// With a head that looks out over the paper.
constexpr Rect Head = {20, 0, 100, 160};

// The head is part of the shape that is searched for but not of the result; a test that cares
// about it has to add Head to the place found.
Rect PlaceBeside(const std::vector<Thing>& things, Vec2 wish = {})
{
    const auto layer = engine::New<engine::Node>("Layer");
    FreePlace place(*layer, Room, wish, {{0, 0, Size.x, Size.y}, Head});
    for (const Thing& thing : things)
        place.Add(thing.rect, thing.worth, thing.cut);
    const Vec2 found = place.Find();
    return {found.x, found.y, Size.x, Size.y};
}

bool AreApart(const Rect& one, const Rect& other)
{
    // Rectangles that only touch count as apart, since their intersection has no width or no
    // height.
    const Rect both = one.Intersection(other);
    return both.width == 0 || both.height == 0;
}

} // namespace

TEST(FreePlace, IsTheWishedOneWhileNothingIsThere)
{
    const Rect found = PlaceBeside({}, {1000, 687});
    EXPECT_EQ(found.Min(), (Vec2{1000, 687}));
}

TEST(FreePlace, StaysInARoomThatHasBecomeSmaller)
{
    // The right edge limits x to 1600 - 600 = 1000. The head, not the paper, limits y: 900 - 160 =
    // 740.
    EXPECT_EQ(PlaceBeside({}, {1400, 1100}).Min(), (Vec2{1000, 740}));
}

TEST(FreePlace, LeavesWhatCountsInSight)
{
    // The default wish of (0, 0) lies in the lit strip. Left of the face only 500 are free, too
    // few for the paper's 600; to its right there are 700.
    const Rect lit = {0, 0, 1600, 180};
    const Rect face = {500, 200, 400, 500};
    const Rect found = PlaceBeside({{lit, FreePlace::Never}, {face, 40}});
    EXPECT_TRUE(AreApart(found, lit));
    EXPECT_TRUE(AreApart(found, face));
    EXPECT_GE(found.x, Room.x);
    EXPECT_LE(found.Right(), Room.Right());
}

TEST(FreePlace, CoversTheLeastWhereEverythingIsFull)
{
    // Both bands together fill the room, so something must be covered, and only the texts may be.
    const Rect lit = {0, 0, 1600, 500};
    const Rect texts = {0, 500, 1600, 400};
    const Rect found = PlaceBeside({{texts, 4}, {lit, FreePlace::Never}});
    EXPECT_TRUE(AreApart(found, lit));
}

TEST(FreePlace, HidesAWordWholeRatherThanHalf)
{
    // At the wish the paper ends at 100 and cuts the word, which spans 70 to 130. Raised by 30 to
    // 60 it hides the word whole, and from x = 700 on it misses it.
    const Rect word = {500, 70, 200, 60}; // Its upper half would stand out.
    const Rect lit = {0, 220, 1600, 680};
    const Rect found = PlaceBeside({{word, 1, 1}, {lit, FreePlace::Never, FreePlace::Never}});
    EXPECT_TRUE(AreApart(found, word) || found.Intersection(word).Size() == word.Size());
}

TEST(FreePlace, NeverTakesAWordBehindTheHeadForHidden)
{
    // At the wish this word lies behind the head but above the paper's edge at 100. The head must
    // not count as hiding it.
    const Rect word = {30, 110, 80, 20};
    const Rect other = {300, 20, 80, 20}; // The paper hides it whole: that costs less.
    const Rect found = PlaceBeside({{word, 0.4F, 1}, {other, 0.4F, 1}});
    EXPECT_TRUE(AreApart({found.x + Head.x, found.y, Head.width, Head.height}, word) ||
                found.Intersection(word).Size() == word.Size());
}

TEST(FreePlace, HidesSmallLettersBeforeLargeOnes)
{
    // Four bands fill the room without a gap, so every place costs something; the remark at 0.5 is
    // the cheapest against 4 and 40.
    const Rect figures = {0, 0, 1600, 100};
    const Rect remark = {0, 400, 1600, 100};
    const Rect above = {0, 500, 1600, 400};
    const Rect between = {0, 100, 1600, 300};
    const Rect found = PlaceBeside({{figures, 4, 1}, {remark, 0.5F, 1}, {above, 40, 40}, {between, 40, 40}});
    EXPECT_FALSE(AreApart(found, remark));
}
