#include "client/models/FreePlace.h"

#include <gtest/gtest.h>

using namespace k7n;
using engine::Rect;
using engine::Vec2;

namespace {

constexpr Rect Room = {0, 0, 1600, 900};
constexpr Vec2 Size = {600, 100};

Rect PlaceBeside(const std::vector<std::pair<Rect, float>>& things, Vec2 wish = {})
{
    const auto layer = engine::New<engine::Node>("Layer");
    FreePlace place(*layer, Room, wish, {{0, 0, Size.x, Size.y}});
    for (const auto& [rect, worth] : things)
        place.Add(rect, worth);
    const Vec2 found = place.Find();
    return {found.x, found.y, Size.x, Size.y};
}

bool AreApart(const Rect& one, const Rect& other)
{
    const Rect both = one.Intersection(other);
    return both.width == 0 || both.height == 0;
}

} // namespace

TEST(FreePlace, IsTheWishedOneWhileNothingIsThere)
{
    const Rect found = PlaceBeside({}, {1000, 787});
    EXPECT_EQ(found.Min(), (Vec2{1000, 787}));
}

TEST(FreePlace, StaysInARoomThatHasBecomeSmaller)
{
    EXPECT_EQ(PlaceBeside({}, {1400, 1100}).Min(), (Vec2{1000, 800}));
}

TEST(FreePlace, LeavesWhatCountsInSight)
{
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
    const Rect lit = {0, 0, 1600, 500};
    const Rect texts = {0, 500, 1600, 400};
    const Rect found = PlaceBeside({{texts, 4}, {lit, FreePlace::Never}});
    EXPECT_TRUE(AreApart(found, lit));
}
