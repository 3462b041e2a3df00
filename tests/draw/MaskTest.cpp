/*
 * Checks which pixels are left of graphics below a RectMask or a Mask, and now and then what the
 * clipping cost in draw calls and rebuilt meshes. The tests nest plain coloured images, whose
 * places count from the corner of their parent, and probe points that only one of the masks in
 * play would cut away. Several tests change a mask after a first Draw and draw again, since
 * clipping has to follow without the scene being set up anew.
 */
#include "tests/draw/DrawFixture.h"

using namespace engine;

namespace {

constexpr Color Red{1, 0, 0, 1};
constexpr Color Green{0, 1, 0, 1};
constexpr Color Blue{0, 0, 1, 1};
constexpr Color Black{0, 0, 0, 1};

Image* AddPlain(Node* parent, Rect place, Color color)
{
    auto* image = DrawTest::Add<Image>(parent, place);
    image->SetColor(color);
    return image;
}

/// A disc: opaque in the middle, nothing in the corners.
Own<Sprite> Disc()
{
    Bitmap bitmap{64, 64, std::vector<std::uint8_t>(64 * 64 * 4)};
    // The circle has a radius of 30 around 32, 32, so even the middle of each side keeps a narrow
    // clear edge. Stretched to 200 pixels, as the tests do, the radius is 30 * 200 / 64 = 93.75.
    for (int i = 0; i < 64 * 64; ++i) {
        const int x = i % 64 - 32;
        const int y = i / 64 - 32;
        for (int c = 0; c < 4; ++c)
            bitmap.pixels[static_cast<std::size_t>(i * 4 + c)] = x * x + y * y < 900 ? 255 : 0;
    }
    return Sprite::Make(Texture::Make(bitmap));
}

} // namespace

TEST_F(DrawTest, RectMasksClipWhatLiesBelow)
{
    Node* canvas = AddCanvas();
    Node& outer = AddPlain(canvas, {50, 50, 200, 200}, Green)->GetNode();
    outer.AddComponent<RectMask>();
    Node& inner = AddPlain(&outer, {100, 100, 200, 200}, Blue)->GetNode();
    inner.AddComponent<RectMask>();
    AddPlain(&inner, {-50, -50, 80, 80}, Red);
    const Bitmap picture = Draw();
    Keep(picture, "RectMasks");
    EXPECT_EQ(At(picture, 60, 60), Green);
    EXPECT_EQ(At(picture, 260, 200), Black) << "the outer mask ends at 250";
    // The outer mask spans 50 to 250 and the inner one 150 to 350, so 150 to 250 is left. The red
    // image spans 100 to 180 and shows from 150 on.
    EXPECT_EQ(At(picture, 170, 170), Red);
    EXPECT_EQ(At(picture, 145, 145), Green) << "the inner mask starts at 150";
    EXPECT_EQ(renderer->LastFrame().drawCalls, 2) << "all that is clipped goes together";

    // Moving a mask moves the clipping, without a new mesh for what it clips.
    inner.SetAnchoredPosition({80, 100});
    // The inner mask now starts at 130 across, and the red image moved along to 80 to 160. At 135
    // it was cut off before.
    EXPECT_EQ(At(Draw(), 135, 170), Red);
    EXPECT_EQ(renderer->LastFrame().rebuilt, 0);
}

TEST_F(DrawTest, TurnedMasksClipExactly)
{
    Node* canvas = AddCanvas();
    Node& mask = Add<Image>(canvas, {100, 50, 200, 200})->GetNode();
    mask.AddComponent<RectMask>();
    mask.SetPivot({0.5F, 0.5F});
    mask.SetAnchoredPosition({200, 150});
    mask.SetAngle(45);
    // The image only gives the mask its place. Switched off, it leaves black wherever the mask
    // cuts.
    mask.Get<Image>()->SetEnabled(false);
    Node& still = AddPlain(&mask, {-100, -100, 400, 400}, Red)->GetNode();
    const Bitmap picture = Draw();
    Keep(picture, "TurnedMask");
    EXPECT_EQ(At(picture, 200, 150), Red);
    EXPECT_EQ(At(picture, 200, 285), Red) << "the square stands on its corner";
    // Half the diagonal of the square is about 141. This point is 90 across and 90 up from the
    // middle, 180 in sum, so it is outside, though a box drawn around the turned square would
    // contain it.
    EXPECT_EQ(At(picture, 290, 240), Black);

    // A mask within it along the screen's axes: both hold.
    still.SetAngle(-45);
    still.SetPivot({0.5F, 0.5F});
    // The two angles cancel out, and the middle is that of the outer mask: 0 to 400 across and 100
    // to 200 up on the screen. At 230 only this mask cuts, at 370 only the turned one.
    still.SetAnchoredPosition({100, 100});
    still.SetSize({400, 100});
    still.AddComponent<RectMask>();
    AddPlain(&still, {0, 0, 400, 400}, Blue);
    const Bitmap both = Draw();
    EXPECT_EQ(At(both, 200, 190), Blue);
    EXPECT_EQ(At(both, 200, 230), Black);
    EXPECT_EQ(At(both, 370, 150), Black);
}

TEST_F(DrawTest, BoxesClipSmoothlyAndPicturesByTheirShape)
{
    Node* canvas = AddCanvas();
    auto* box = Add<BoxGraphic>(canvas, {20, 20, 100, 100});
    box->radius = 50;
    box->GetNode().AddComponent<Mask>();
    AddPlain(&box->GetNode(), {0, 0, 100, 100}, Red);
    EXPECT_EQ(At(Draw(), 70, 70), Red);
    EXPECT_EQ(renderer->LastFrame().drawCalls, 3) << "a round mask needs no stencil";

    auto* disc = Add<Image>(canvas, {150, 20, 200, 200});
    disc->SetSprite(Disc());
    Mask* mask = disc->GetNode().AddComponent<Mask>();
    mask->showGraphic = false;
    AddPlain(&disc->GetNode(), {0, 0, 200, 200}, Green);
    auto* inner = Add<Image>(&disc->GetNode(), {100, 50, 200, 100});
    inner->SetSprite(Disc());
    inner->GetNode().AddComponent<Mask>();
    AddPlain(&inner->GetNode(), {0, 0, 200, 200}, Blue);
    AddPlain(canvas, {0, 0, 400, 10}, Red);
    const Bitmap picture = Draw();
    Keep(picture, "ShapeMasks");
    EXPECT_EQ(At(picture, 22, 22), Black);
    EXPECT_EQ(At(picture, 250, 50), Green);
    EXPECT_EQ(At(picture, 152, 22), Black);
    // The outer disc has its middle at 250, 120, the inner one at 350, 120, and each reaches 93.75
    // sideways. 300 is 50 from both; 349 is 99 from the outer middle and so beyond its edge.
    EXPECT_EQ(At(picture, 300, 120), Blue) << "within both discs";
    EXPECT_EQ(At(picture, 349, 120), Black) << "within the inner disc only";
    EXPECT_EQ(At(picture, 390, 5), Red) << "masks end with their nodes";
}

TEST_F(DrawTest, MasksMayChangeWhileTheyAreSeen)
{
    Node* canvas = AddCanvas();
    auto* shape = Add<Image>(canvas, {50, 50, 200, 200});
    auto* mask = shape->GetNode().AddComponent<Mask>();
    AddPlain(&shape->GetNode(), {0, 0, 200, 200}, Green);
    EXPECT_EQ(At(Draw(), 55, 55), Green);
    shape->SetSprite(Disc()); // As when it comes from a server.
    EXPECT_EQ(At(Draw(), 55, 55), Black);
    EXPECT_EQ(At(Draw(), 150, 150), Green);
    // Even the fully opaque middle of the disc doesn't pass a cutoff of 1, so the green child is
    // gone everywhere.
    mask->cutoff = 1;
    EXPECT_EQ(At(Draw(), 150, 150), Color()) << "only the mask's own picture is left";
}

TEST_F(DrawTest, WhatLeavesTheOrderLeavesTheMaskButSortedGraphicsStay)
{
    Node* canvas = AddCanvas();
    Node& area = AddPlain(canvas, {0, 0, 100, 100}, Black)->GetNode();
    area.AddComponent<RectMask>();
    Node& lifted = AddPlain(&area, {150, 50, 50, 50}, Red)->GetNode();
    auto* own = lifted.AddComponent<Canvas>();
    own->SetOverrideSorting(true);
    own->SetSorting("Tutorial", 5);
    Image* sorted = AddPlain(&area, {50, 50, 100, 20}, Green);
    sorted->SetSorting("UI", 20);
    AddPlain(canvas, {0, 0, 400, 300}, Blue);
    const Bitmap picture = Draw();
    EXPECT_EQ(At(picture, 175, 75), Red);
    // The sorted image reaches from 50 to 150 but is still cut at the area's edge, 100. The lifted
    // one has a canvas that sorts for itself and shows though it lies wholly outside the area.
    EXPECT_EQ(At(picture, 75, 60), Green);
    EXPECT_EQ(At(picture, 125, 60), Blue);
}
