/*
 * Draws small scenes and checks both the pixels and what the renderer spent on them: draw calls,
 * rebuilt meshes, cameras that needn't run. A test lays out graphics on a canvas or in the world,
 * calls Draw, and then reads the picture through At, the figures of the frame through LastFrame,
 * or a camera's target through Read. Where work may be left out, near misses follow in which
 * leaving it out would spoil the picture. Canvas places are pixels of a screen of 400 x 300,
 * places in the world are units in front of a camera.
 */
#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/PreparedTexture.h"
#include "tests/draw/DrawFixture.h"
#include "tests/harness/TemporaryFolder.h"

#include <array>

using namespace engine;

namespace {

constexpr Color Red{1, 0, 0, 1};
constexpr Color Green{0, 1, 0, 1};
constexpr Color Blue{0, 0, 1, 1};

/// Clear at the graphic's left edge, full at its right one.
class FadeToTheLeft : public Component, public IMeshEffect
{
    COMPONENT(FadeToTheLeft, Component)
public:
    // uv1.x is 0 at the left edge and 1 at the right one. A corner cut in at three quarters of the
    // width gets alpha 0.75, provided that uv1 was trimmed with it.
    void ModifyMesh(std::vector<Vertex>& vertices) override
    {
        for (Vertex& vertex : vertices)
            vertex.color.a = vertex.uv1.x;
    }
};

/// What needn't be drawn, and what can be drawn together.
struct EconomyTest : DrawTest
{
    int Calls()
    {
        Draw();
        return renderer->LastFrame().drawCalls;
    }
    /// A camera that draws what is on a layer of the world into a clear picture of 200 x 100 pixels.
    Camera* AddPhotographer(int layer)
    {
        auto* camera = scenes->Persistent().AddRoot("Photographer")->AddComponent<Camera>();
        // The layer is a mask and not an index: tests pass 2 or 4, and AddToWorld gives its node
        // the same value.
        camera->cullingMask = layer;
        // This is half the height of the view: 2 units fill 100 pixels, so a unit has 50 pixels
        // and 4 units fit across.
        camera->orthographicSize = 1;
        camera->background = {0, 0, 0, 0};
        camera->target = Texture::MakeTarget(200, 100);
        return camera;
    }
    template <class T>
    T* AddToWorld(int layer, Vec2 place, Vec2 size)
    {
        Node* node = scenes->Persistent().AddRoot("Graphic");
        node->SetLayerMask(layer);
        node->SetAnchoredPosition(place);
        node->SetSizeDelta(size);
        return node->AddComponent<T>();
    }
    // Each call makes a texture of its own outside the atlas, so two such images can't share a
    // draw call, and the number of calls tells how many were drawn.
    static Own<Sprite> Plain(std::uint8_t alpha)
    {
        Bitmap bitmap{600, 600, {}}; // Too large for the atlas.
        for (int i = 0; i < 600 * 600; ++i)
            bitmap.pixels.insert(bitmap.pixels.end(), {255, 255, 255, alpha});
        return Sprite::Make(Texture::Make(bitmap));
    }
};

} // namespace

TEST_F(EconomyTest, WhatOpaqueThingsHideIsNotDrawn)
{
    Node* canvas = AddCanvas();
    Add<Image>(canvas, {100, 100, 100, 100})->SetSprite(Plain(255));
    auto* cover = Add<Image>(canvas, {50, 50, 200, 200});
    cover->SetSprite(Plain(255));
    EXPECT_EQ(Calls(), 1);

    cover->SetAlpha(0.5F);
    EXPECT_EQ(Calls(), 2) << "it shimmers through";
    cover->SetAlpha(1);
    // One step below full alpha is enough: at 254 of 255 the image below still counts as visible.
    cover->SetSprite(Plain(254));
    EXPECT_EQ(Calls(), 2) << "the picture lets light through";
    cover->SetSprite(Plain(255));
    cover->GetNode().SetAnchoredPosition({101, 50});
    EXPECT_EQ(Calls(), 2) << "a part looks out";
    cover->GetNode().SetAnchoredPosition({50, 50});
    cover->GetNode().SetPivot({0.5F, 0.5F});
    cover->GetNode().SetAngle(45);
    EXPECT_EQ(Calls(), 2) << "turned";
}

TEST_F(EconomyTest, RoundCornersAndMasksLeaveWhatIsBesideThem)
{
    Node* canvas = AddCanvas();
    auto* below = Add<Image>(canvas, {0, 0, 200, 200});
    below->SetColor(Red);
    auto* box = Add<BoxGraphic>(canvas, {0, 0, 200, 200});
    box->radius = 60;
    box->fill = Green;
    Bitmap picture = Draw();
    // The corner's circle has its middle at 60, 60, and 5, 5 is about 78 away from it, beyond the
    // radius. If the box hid its whole rectangle, this would be black and not red.
    EXPECT_EQ(At(picture, 5, 5), Red);
    EXPECT_EQ(At(picture, 100, 100), Green);

    box->radius = 0;
    box->SetDirty();
    Node* window = canvas->AddChild("Window");
    window->SetAnchors({0, 0}, {0, 0});
    // The window is placed by its middle and so covers 0 to 100 across. Its image would cover the
    // whole box, but may hide only what the mask lets it fill.
    window->SetAnchoredPosition({50, 100});
    window->SetSizeDelta({100, 200});
    window->AddComponent<RectMask>()->softness = {20, 0};
    Add<Image>(window, {-100, 0, 400, 200})->SetColor(Blue);
    picture = Draw();
    EXPECT_EQ(At(picture, 50, 100), Blue);
    EXPECT_EQ(At(picture, 150, 100), Green) << "beside the mask";
    EXPECT_GT(At(picture, 90, 100).g, 0.2F) << "where it fades";
}

TEST_F(EconomyTest, CamerasOfHiddenPicturesRest)
{
    auto* model = scenes->Persistent().AddRoot("Model")->AddComponent<Camera>();
    model->cullingMask = 2;
    // An opaque background, so that even a run of this camera that finds nothing to draw would
    // leave alpha 1 in the target.
    model->background = Red;
    model->target = Texture::MakeTarget(100, 50);
    Node* canvas = AddCanvas();
    Add<RawImage>(canvas, {100, 100, 100, 50})->SetTexture(model->target);
    auto* cover = Add<Image>(canvas, {0, 0, 400, 300});
    Draw();
    EXPECT_EQ(At(model->target->Read(), 50, 25).a, 0) << "nobody has drawn there";
    cover->SetAlpha(0);
    EXPECT_EQ(At(Draw(), 150, 125), Red);

    // What moves there isn't followed, and is in its place as soon as it can be seen.
    auto* block = AddToWorld<Image>(2, {}, {100, 100});
    block->SetColor(Green);
    EXPECT_EQ(At(Draw(), 150, 125), Green);
    cover->SetAlpha(1);
    // This Draw takes up the cover's new alpha. The block changes only afterwards, so work done
    // for it would show in the count of the next frame.
    Draw();
    block->SetColor(Blue);
    Draw();
    EXPECT_EQ(renderer->LastFrame().rebuilt, 0);
    cover->SetAlpha(0.5F);
    // Half of the white cover over blue gives a blue of 1 and a red of 0.5. Over a block that was
    // still green, blue would be 0.5.
    EXPECT_NEAR(At(Draw(), 150, 125).b, 1, 0.01F);
    EXPECT_NEAR(At(Draw(), 150, 125).r, 0.5F, 0.01F);
}

TEST_F(EconomyTest, WhatIsHiddenOnTheScreenMayBeSeenByAnotherCamera)
{
    const auto addCamera = [this](const char* name) {
        auto* camera = scenes->Persistent().AddRoot(name)->AddComponent<Camera>();
        camera->orthographicSize = 1;
        return camera;
    };
    addCamera("Main");
    auto* model = addCamera("Model");
    model->cullingMask = 2;
    model->background = Red;
    model->target = Texture::MakeTarget(100, 50);
    Node* shown = scenes->Persistent().AddRoot("Shown");
    shown->SetSizeDelta({1, 1});
    shown->AddComponent<RawImage>()->SetTexture(model->target);
    // This covers the screen, and with it the picture on Shown. The photographer has a target of
    // its own with Shown in its middle, so the model's camera must run all the same.
    Add<Image>(AddCanvas(), {0, 0, 400, 300});
    auto* photographer = addCamera("Photographer");
    photographer->target = Texture::MakeTarget(100, 100);
    Draw();
    EXPECT_EQ(At(photographer->target->Read(), 50, 50), Red);
}

TEST_F(EconomyTest, ThingsOfOneKindGoTogetherInTheirOrder)
{
    // Rows with a panel, a picture on it and a mark on that; the rows touch each other.
    Node* canvas = AddCanvas();
    constexpr std::array colors{Red, Green, Blue};
    std::vector<Node*> rows;
    for (int i = 0; i < 3; ++i) {
        const float y = 100.0F * static_cast<float>(i);
        auto* panel = Add<BoxGraphic>(canvas, {0, y + 10, 400, 80});
        panel->radius = 10;
        rows.push_back(&panel->GetNode());
        Add<Image>(&panel->GetNode(), {10, 10, 380, 60})->SetColor(colors[static_cast<std::size_t>(i)]);
        Add<BoxGraphic>(&panel->GetNode(), {20, 20, 300, 40})->radius = 10;
    }
    Bitmap picture = Draw();
    // Nine graphics of three kinds. The panels take 10 to 90, 110 to 190 and 210 to 290, so no row
    // overlaps another and each kind can go in one call.
    EXPECT_EQ(renderer->LastFrame().drawCalls, 3);
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(At(picture, 100, 100 * i + 50), Color());
        EXPECT_EQ(At(picture, 350, 100 * i + 50), colors[static_cast<std::size_t>(i)]);
    }

    // Where rows overlap, the later one lies on top, with all that belongs to it.
    rows[1]->SetAnchoredPosition({0, 40});
    // Row 1 now has its panel at 40 to 120 and its picture at 50 to 110, over row 0's picture at
    // 20 to 80. So 60 is green, 23 stays red, and at 45 the later panel covers the earlier
    // picture.
    picture = Draw();
    EXPECT_EQ(At(picture, 350, 60), Green);
    EXPECT_EQ(At(picture, 350, 23), Red);
    EXPECT_EQ(At(picture, 350, 45), Color());
}

TEST_F(EconomyTest, LargeBoxesShowNoSeams)
{
    struct Look
    {
        float angle;
        float gradientAngle;
        Vec2 stops;
    };
    for (const Look& look : {Look{0, 90, {0, 1}}, Look{0, 180, {0.3F, 0.6F}}, Look{30, -90, {0.2F, 0.9F}},
                             Look{-50, 0, {0.1F, 0.4F}}, Look{0, 30, {0.2F, 0.8F}}}) {
        auto* box = Add<BoxGraphic>(AddCanvas(), {20, 20, 360, 260});
        box->GetNode().SetPivot({0.5F, 0.5F});
        box->GetNode().SetAnchoredPosition({200, 150});
        box->GetNode().SetAngle(look.angle);
        box->radius = 0;
        // Only red differs between the three colours. Over black, green comes to 0.5 * 0.5 = 0.25;
        // it would be 0.375 where two pieces of the box overlapped, and 0 in a gap.
        box->fill = {0.2F, 0.5F, 0.5F, 0.5F};
        box->fillCenter = {0.6F, 0.5F, 0.5F, 0.5F};
        box->fillEnd = {0.2F, 0.5F, 0.5F, 0.5F};
        box->stops = look.stops;
        box->centerStop = (look.stops.x + look.stops.y) / 2;
        box->gradientAngle = look.gradientAngle;
        const Bitmap picture = Draw();
        EXPECT_NEAR(At(picture, 200, 150).g, 0.25F, 0.01F);
        // Seen from its pivot the box reaches 180 to each side and 130 up and down. Four pixels
        // less keep its edge out of the test, also for the neighbours at x + 1 and y + 1.
        const Rect inside{-176, -126, 352, 252};
        for (int y = 20; y < 280; ++y) {
            for (int x = 20; x < 380; ++x) {
                const Vec2 place{static_cast<float>(x), static_cast<float>(y)};
                if (!inside.Contains(box->GetNode().ToLocal(place)))
                    continue;
                ASSERT_NEAR(At(picture, x, y).g, 0.25F, 0.01F) << x << ", " << y << " at " << look.angle;
                // Once blended, red climbs by 0.2 within 0.15 of the gradient in the steepest
                // looks. Along the short side of 260 that is 39 pixels, about 0.005 each, so 0.015
                // is passed only at a seam.
                ASSERT_NEAR(At(picture, x, y).r, At(picture, x + 1, y).r, 0.015F) << x << ", " << y;
                ASSERT_NEAR(At(picture, x, y).r, At(picture, x, y + 1).r, 0.015F) << x << ", " << y;
            }
        }
        scenes->Persistent().Roots().back()->Destroy();
    }
}

TEST_F(EconomyTest, ACurtainWithAHoleIsPlainAroundIt)
{
    Node* canvas = AddCanvas();
    Add<Image>(canvas, {0, 0, 400, 300});
    // The frame leaves a hole that starts at -1850 + 2000 = 150 and is 4100 - 4000 = 100 wide;
    // upwards it starts at 100 and is 60 high. Of the radius of 2026, 26 remain for its corners.
    auto* curtain = Add<BoxGraphic>(canvas, {-1850, -1900, 4100, 4060});
    curtain->radius = 2026;
    curtain->frameWidth = 2000;
    curtain->fill = {0, 0, 0, 0};
    curtain->frame = Color{0, 0, 1, 0.4F};
    const Bitmap picture = Draw();
    Keep(picture, "Curtain");
    for (int y = 0; y < 300; ++y) {
        for (int x = 0; x < 400; ++x) {
            const Rect hole{150, 100, 100, 60};
            const Vec2 place{static_cast<float>(x) + 0.5F, static_cast<float>(y) + 0.5F};
            // Within two pixels of the hole only the rectangle in its middle is tested, which
            // keeps clear of the edge and the round corners. Elsewhere blue at 0.4 over white
            // leaves a red of 0.6.
            const bool isNear = Rect{148, 98, 104, 64}.Contains(place);
            if (!isNear || Rect{170, 104, 60, 52}.Contains(place))
                ASSERT_NEAR(At(picture, x, y).r, hole.Contains(place) ? 1 : 0.6F, 0.01F) << x << ", " << y;
        }
    }
}

TEST_F(EconomyTest, OfACamerasPictureOnlyTheDrawnPartIsShown)
{
    Camera* model = AddPhotographer(2);
    auto* block = AddToWorld<Image>(2, {-1, 0.5F}, {1, 0.5F});
    block->SetColor(Red);

    auto* shown = Add<RawImage>(AddCanvas(), {100, 100, 200, 100});
    shown->SetTexture(model->target);
    Bitmap picture = Draw();
    // The target is shown at its own size from 100, 100 on, which puts the block at 125 to 175
    // across and 162.5 to 187.5 up. The four points lie closely inside and outside of that.
    EXPECT_EQ(At(picture, 127, 165), Red);
    EXPECT_EQ(At(picture, 172, 184), Red);
    EXPECT_EQ(At(picture, 178, 165), (Color{0, 0, 0, 1}));
    EXPECT_EQ(At(picture, 150, 190), (Color{0, 0, 0, 1}));
    block->GetNode().SetAnchoredPosition({1, -0.5F});
    picture = Draw();
    EXPECT_EQ(At(picture, 250, 125), Red);
    EXPECT_EQ(At(picture, 150, 175), (Color{0, 0, 0, 1}));
    model->background = Green;
    EXPECT_EQ(At(Draw(), 150, 175), Green);

    model->background = {0, 0, 0, 0};
    shown->GetNode().AddComponent<FadeToTheLeft>();
    shown->SetDirty();
    // 250 is three quarters of the way from 100 to 300. If the fade ran from 0 to 1 over the drawn
    // part alone, 225 to 275, this would be 0.5.
    EXPECT_NEAR(At(Draw(), 250, 125).r, 0.75F, 0.02F) << "each corner keeps its colour";
}

TEST_F(EconomyTest, PicturesWithinPicturesAreDrawnFirst)
{
    Camera* viewer = AddPhotographer(2);
    Camera* model = AddPhotographer(4);
    AddToWorld<RawImage>(2, {}, {4, 2})->SetTexture(model->target);
    auto* block = AddToWorld<Image>(4, {-1, 0}, {1, 1});
    block->SetColor(Red);
    for (const int place : {-1, 1}) {
        block->GetNode().SetAnchoredPosition({static_cast<float>(place), 0});
        // A single Draw has to do. The viewer was added before the camera whose picture it shows;
        // drawn in that order, it would show the block where it was a round earlier.
        Draw();
        const Bitmap picture = viewer->target->Read();
        EXPECT_EQ(At(picture, 100 + 50 * place, 50), Red) << place;
        EXPECT_EQ(At(picture, 100 - 50 * place, 50).a, 0) << place;
    }
}

TEST_F(EconomyTest, LargePicturesAreReadWhenTheyAreDrawn)
{
    const k7n::TemporaryFolder folder;
    Node* canvas = AddCanvas();
    constexpr int Count = 6;
    for (int i = 0; i < Count; ++i) {
        Bitmap bitmap{700, 600, {}};
        for (int pixel = 0; pixel < 700 * 600; ++pixel)
            bitmap.pixels.insert(bitmap.pixels.end(), {static_cast<std::uint8_t>(40 * i), 0, 255, 255});
        const auto file = folder / (std::to_string(i) + ".png");
        WriteFile(file, bitmap.EncodePng());
        const auto texture = LoadTexture(file);
        EXPECT_EQ(texture->Width(), 700);
        EXPECT_EQ(texture->Height(), 600);
        Add<Image>(canvas, {50.0F * static_cast<float>(i), 0, 50, 50})->SetSprite(Sprite::Make(texture));
    }
    // The last one breaks before anybody looks at it.
    Bytes broken = ReadFile(folder / "5.png");
    broken.resize(broken.size() / 2);
    WriteFile(folder / "5.png", broken);
    int errors = 0;
    const int listener =
        AddLogListener([&errors](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    const Bitmap picture = Draw();
    RemoveLogListener(listener);
    for (int i = 0; i + 1 < Count; ++i)
        EXPECT_EQ(At(picture, 50 * i + 25, 25), (Color{static_cast<float>(40 * i) / 255, 0, 1, 1}));
    EXPECT_EQ(errors, 1);
    // The file's own red would be 200 / 255, about 0.78, and an image left out would be black, so
    // more than 0.9 means that something else stands in for it.
    EXPECT_GT(At(picture, 275, 25).r, 0.9F) << "a broken picture can't be overlooked";
}

TEST_F(EconomyTest, TheAtlasMayGrowForALatePictureOfAMaterial)
{
    const auto make = [](std::uint8_t red) {
        Bitmap bitmap{500, 500, {}};
        for (int i = 0; i < 500 * 500; ++i)
            bitmap.pixels.insert(bitmap.pixels.end(), {red, 0, 0, 255});
        return Texture::Make(bitmap);
    };
    SetPicturesLate(true);
    Node* canvas = AddCanvas();
    constexpr int Count = 8; // They fill the first pages.
    for (int i = 0; i < Count; ++i)
        Add<Image>(canvas, {40.0F * static_cast<float>(i), 0, 40, 40})->SetSprite(Sprite::Make(make(255)));
    auto* image = Add<Image>(canvas, {0, 100, 100, 100});
    image->SetMaterial(Material::Make("Grabbed"));
    // The ninth picture comes in through a material and not a sprite. It is black, so a red image
    // that took its pixels from the wrong part of the atlas would fail below.
    image->GetMaterial()->SetTexture("_GrabTargetLayer", make(0));
    SetPicturesLate(false);
    const Bitmap picture = Draw();
    for (int i = 0; i < Count; ++i)
        EXPECT_EQ(At(picture, 40 * i + 20, 20), Red);
}
