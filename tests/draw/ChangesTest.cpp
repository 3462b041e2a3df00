/*
 * Checks that a frame which redraws only what has changed looks like one drawn from nothing, and
 * that it costs no more draw calls than it must. One long test makes random changes to a mixed
 * scene and compares both ways of drawing after each. The others count draw calls or read pixels
 * in small scenes, each aimed at one thing the renderer keeps: the finished picture, the ground
 * below moving things, the blurred backdrop or the stencil. Many repeat a frame some 30 times
 * first, because the ground is kept only after it has stood still for a while.
 */
#include "engine/draw/Camera.h"
#include "tests/draw/DrawFixture.h"

#include <array>
#include <random>

using namespace engine;

namespace {

/// What has changed since the last frame is drawn anew, and nothing else.
struct ChangesTest : DrawTest
{
    // The fixed seed makes every run take the same changes, so a round named in a failure can be
    // reached again.
    std::mt19937 random{5};
    // Whole numbers from 0 to below - 1, so Number(5) / 4 gives 0, 0.25, 0.5, 0.75 or 1. Below
    // must not be zero.
    float Number(int below) { return static_cast<float>(random() % static_cast<unsigned>(below)); }
    /// Between two pixels.
    Vec2 Place() { return {Number(3000) / 10, Number(2000) / 10}; }

    /// The same, with nothing left of the frames before.
    Bitmap DrawAll()
    {
        // Going to another size and back makes the renderer give up its kept pictures. The frame
        // between makes sure the smaller size is really used.
        renderer->Resize(200, 150);
        renderer->DrawFrame();
        renderer->Resize(400, 300);
        return Draw();
    }
    // Steps the loop and draws one frame, then tells how many draw calls that frame took. Zero
    // means that nothing was drawn again.
    int Calls()
    {
        loop.Frame(1.0 / 60);
        renderer->DrawFrame();
        return renderer->LastFrame().drawCalls;
    }
    static Own<Texture> Dots(std::uint8_t red)
    {
        Bitmap bitmap{16, 16, {}};
        // Green counts from 0 to 255 over the 256 pixels, so no two are alike and a shifted
        // picture shows. Alpha 200 lets things below shine through.
        for (int i = 0; i < 16 * 16; ++i)
            bitmap.pixels.insert(bitmap.pixels.end(), {red, static_cast<std::uint8_t>(i), 0, 200});
        return Texture::Make(bitmap);
    }
};

} // namespace

TEST_F(ChangesTest, AnyChangeGivesWhatADrawingOfEverythingWouldGive)
{
    auto* camera = scenes->Persistent().AddRoot("Model")->AddComponent<Camera>();
    camera->cullingMask = 2;
    camera->target = Texture::MakeTarget(60, 60);
    auto* main = scenes->Persistent().AddRoot("Main")->AddComponent<Camera>();
    main->orthographicSize = 150;
    Node* canvas = AddCanvas();
    canvas->Get<Canvas>()->SetMode(Canvas::Mode::Camera);
    Add<Image>(canvas, {0, 0, 400, 300})->SetColor({0.2F, 0.4F, 0.6F, 1});
    Node* window = canvas->AddChild("Window");
    // The anchors span the whole canvas, so the negative size makes the window 100 smaller each
    // way: 300 by 200.
    window->SetSizeDelta({-100, -100});
    window->SetAnchors({0, 0}, {1, 1});
    window->AddComponent<RectMask>();
    auto* stencil = Add<RawImage>(canvas, {20, 20, 150, 100});
    stencil->SetTexture(Dots(255));
    stencil->GetNode().AddComponent<Mask>();
    const Own<Texture> film = Dots(0);
    // The parent changes with i % 3 and the kind of graphic with i % 4, so the 24 graphics cover
    // all 12 pairs twice: plain, clipped by a rectangle or masked by the stencil.
    const std::array parents{canvas, window, &stencil->GetNode()};
    std::vector<Graphic*> graphics;
    for (int i = 0; i < 24; ++i) {
        Node* parent = parents[static_cast<std::size_t>(i) % parents.size()];
        const Vec2 corner = Place();
        const Rect place{corner.x, corner.y, 20 + Number(100), 20 + Number(60)};
        if (i % 4 == 0) {
            graphics.push_back(Add<BoxGraphic>(parent, place));
            continue;
        }
        auto* image = Add<RawImage>(parent, place);
        if (i % 4 == 1)
            image->SetTexture(film);
        else if (i % 4 == 2)
            image->SetTexture(camera->target);
        graphics.push_back(image);
    }
    // Number 3 is a plain image directly on the canvas. Its own material lets kind 10 change a
    // material without touching the node.
    graphics[3]->SetMaterial(Material::Make("K7N/Silhouette"));

    auto* front = scenes->Persistent().AddRoot("Front")->AddComponent<Camera>();
    front->orthographicSize = 150;
    front->isOverlay = true;
    front->rendererIndex = 1;
    main->AddToStack(front);
    Node* popUps = AddCanvas();
    popUps->Get<Canvas>()->SetMode(Canvas::Mode::Camera);
    popUps->Get<Canvas>()->SetCamera(front);
    auto* fade = popUps->AddComponent<CanvasGroup>();
    auto* popUp = Add<BoxGraphic>(popUps, {100, 60, 200, 150});
    popUp->SetAlpha(0.7F);
    RenderPass* blur = renderer->AddPass(MakeBlurPass("PopUpBlur", "", 0));
    blur->rendererIndex = 0;
    blur->shrink = 12; // As on a larger screen.

    for (int round = 0; round < 150; ++round) {
        // Before some of the changes, the lowest things stand still for long enough to be kept.
        for (int i = 0; round % 3 == 0 && i < 25; ++i) {
            // Only the last graphic changes here, so what lies below it can become kept ground.
            // The 25th step has i = 24 and leaves it with alpha 0.
            graphics.back()->SetAlpha(static_cast<float>(i % 2));
            renderer->DrawFrame();
        }
        Graphic& graphic = *graphics[random() % graphics.size()];
        Node& node = graphic.GetNode();
        const auto kind = random() % 22;
        switch (kind) {
        case 0:
            graphic.SetColor({Number(2), Number(2), Number(2), Number(5) / 4});
            break;
        case 1:
            node.SetAnchoredPosition(Place());
            break;
        case 2:
            node.SetAngle(Number(90));
            break;
        case 3:
            node.SetActive(!node.IsActive());
            break;
        case 4:
            node.SetSiblingIndex(static_cast<int>(random() % 4));
            break;
        case 5:
            window->SetAnchoredPosition({Number(40), Number(40)});
            break;
        case 6:
            stencil->GetNode().SetAnchoredPosition({Number(100), Number(100)});
            break;
        case 7:
            // The film is shared by every graphic with i % 4 == 1, so one update has to redraw all
            // their places, though none of their nodes has changed.
            film->Update([&] {
                Bitmap bitmap{16, 16, {}};
                for (int i = 0; i < 16 * 16; ++i)
                    bitmap.pixels.insert(bitmap.pixels.end(),
                                         {static_cast<std::uint8_t>(random()), 0, 9, 255});
                return bitmap;
            }());
            break;
        case 8:
            main->background = {Number(2), Number(2), 1, 1};
            break;
        case 9:
            camera->background = {Number(2), Number(2), Number(2), Number(2)};
            break;
        case 10:
            graphics[3]->GetMaterial()->SetColor("_Color", {Number(2), Number(2), Number(2), 1});
            break;
        case 11:
            main->GetNode().SetAnchoredPosition({Number(30), Number(30)});
            break;
        case 13:
            popUp->GetNode().SetAnchoredPosition(Place());
            break;
        case 14:
            fade->SetAlpha(Number(3) / 2);
            break;
        case 15:
            blur->isActive = !blur->isActive;
            break;
        case 16:
            blur->coversAll = !blur->coversAll;
            break;
        case 17:
            node.SetScale({Number(30) / 10 - 1, 1});
            // The scale runs from -1 to 1.9, which includes mirrored graphics and ones without any
            // width.
            break;
        case 18:
            graphic.SetSorting(random() % 2 ? "Default" : "", static_cast<int>(random() % 3));
            break;
        case 19:
            front->SetEnabled(random() % 2 == 0);
            break;
        case 20:
            node.SetSizeDelta({Number(400), Number(300)});
            break;
        // Kinds 12 and 21 both end here.
        default:
            graphic.SetAdditive(random() % 2 == 0);
        }
        // This must come before DrawAll, which throws away the kept pictures under test. The loop
        // is not stepped in this test, so a blur that covers all has no reason to show the
        // backdrop of an earlier frame.
        const Bitmap picture = Draw();
        const Bitmap whole = DrawAll();
        int difference = 0;
        for (std::size_t i = 0; i < whole.pixels.size(); ++i)
            difference = std::max(difference, std::abs(whole.pixels[i] - picture.pixels[i]));
        ASSERT_LE(difference, 1) << "after the change " << kind << " in round " << round;
        // One more frame without a change, so that the next change does not meet a picture fresh
        // from the resizing.
        Draw();
    }
}

TEST_F(ChangesTest, WhatStandsStillIsNotDrawnAgain)
{
    Node* canvas = AddCanvas();
    auto* left = Add<Image>(canvas, {0, 0, 100, 100});
    auto* right = Add<RawImage>(canvas, {200, 0, 100, 100});
    right->SetTexture(Dots(0));
    EXPECT_EQ(Calls(), 2);
    EXPECT_EQ(Calls(), 0);
    left->SetColor({1, 0, 0, 1});
    // The two images do not overlap, so the right one need not be drawn again.
    EXPECT_EQ(Calls(), 1);
    left->SetMaterial(Material::Make("Puzzle/SpBall"));
    // This frame is drawn because of the new material, so its calls prove nothing. Only the next
    // one, without any change, shows that the shader asks for it.
    Calls();
    EXPECT_EQ(Calls(), 1) << "a shader that knows the time moves by itself";
}

TEST_F(ChangesTest, TheGroundBelowWhatMovesIsDrawnOnce)
{
    Node* canvas = AddCanvas();
    auto* low = Add<Image>(canvas, {0, 0, 400, 300});
    auto* high = Add<RawImage>(canvas, {0, 0, 400, 300});
    high->SetTexture(Dots(0));
    // Alpha starts at 1, goes to 0.5 and then swaps between 0.25 and 0.5, so every call is a real
    // change.
    const auto move = [&] {
        high->SetAlpha(high->GetColor().a == 0.5F ? 0.25F : 0.5F);
        return Calls();
    };
    EXPECT_EQ(move(), 2);
    for (int i = 0; i < 30; ++i)
        move();
    // Only the upper image is left to draw; the lower one now comes from the kept ground.
    EXPECT_EQ(move(), 1);
    for (int i = 0; i < 30; ++i)
        Calls();
    EXPECT_EQ(Calls(), 0) << "now all stands still";
    // The kept ground still shows the old colour and must be given up. Hiding the upper image
    // leaves just the ground to be seen.
    low->SetColor({0, 0, 1, 1});
    high->SetAlpha(0);
    EXPECT_EQ(At(Draw(), 200, 150), (Color{0, 0, 1, 1}));
    for (int i = 0; i < 30; ++i)
        Calls();
    EXPECT_EQ(Calls(), 0);
}

TEST_F(ChangesTest, ABlurIsMadeAnewWhenSomethingMovesBehindIt)
{
    auto* main = scenes->Persistent().AddRoot("Main")->AddComponent<Camera>();
    main->orthographicSize = 150;
    Node* canvas = AddCanvas();
    canvas->Get<Canvas>()->SetMode(Canvas::Mode::Camera);
    auto* behind = Add<Image>(canvas, {0, 0, 400, 300});
    RenderPass* blur = renderer->AddPass(MakeBlurPass("PopUpBlur", "", 0));
    blur->isActive = true;
    blur->coversAll = true;
    blur->shrink = 12; // As on a larger screen.
    Calls();
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(Calls(), 0);
    behind->SetColor({1, 0, 0, 1});
    EXPECT_GT(Calls(), 0);
    blur->material->SetColor("_Color", {0, 0, 1, 1});
    // Two frames, since a blur that covers all may show the backdrop of the frame before once.
    // Opaque blue must then replace the red behind it.
    Calls();
    Calls();
    EXPECT_EQ(At(Draw(), 200, 150), (Color{0, 0, 1, 1}));
}

TEST_F(ChangesTest, WhatOnlyTouchesTheChangedPartIsDrawnThere)
{
    Node* canvas = AddCanvas();
    // Its upper edge at 50 + 50.6 = 100.6 lies within pixel row 100, while the other image begins
    // at 101.9. If the part drawn anew reaches row 100, this picture must be drawn there too, or
    // the row would change.
    auto* below = Add<RawImage>(canvas, {0, 50, 100, 50.6F});
    below->SetTexture(Dots(255));
    auto* above = Add<Image>(canvas, {0, 101.9F, 100, 50});
    const Bitmap before = Draw();
    above->SetColor({0, 1, 0, 1});
    EXPECT_EQ(At(Draw(), 50, 100), At(before, 50, 100));
}

TEST_F(ChangesTest, APictureTakenOnDemandIsNewBehindABlur)
{
    auto* main = scenes->Persistent().AddRoot("Main")->AddComponent<Camera>();
    main->orthographicSize = 150;
    auto* snapshot = scenes->Persistent().AddRoot("Snapshot")->AddComponent<Camera>();
    // A disabled camera fills its target only when Render is called. With nothing in its mask, the
    // target is the plain background colour.
    snapshot->SetEnabled(false);
    snapshot->cullingMask = 0;
    snapshot->target = Texture::MakeTarget(400, 300);
    Node* canvas = AddCanvas();
    canvas->Get<Canvas>()->SetMode(Canvas::Mode::Camera);
    Add<RawImage>(canvas, {0, 0, 400, 300})->SetTexture(snapshot->target);
    RenderPass* blur = renderer->AddPass(MakeBlurPass("PopUpBlur", "", 0));
    blur->isActive = true;
    blur->coversAll = true;
    blur->shrink = 12; // As on a larger screen.
    for (const Color color : {Color{1, 0, 0, 1}, Color{0, 1, 0, 1}}) {
        snapshot->background = color;
        // In the second pass this is the only thing that changes: no node on the canvas is
        // touched, so the new contents of the target alone must renew the backdrop.
        snapshot->Render();
        Calls();
        Calls();
        EXPECT_EQ(At(Draw(), 200, 150), color);
    }
}

TEST_F(ChangesTest, MarksInTheStencilOutliveTheGround)
{
    Node* canvas = AddCanvas();
    const auto add = [&](float width, float compare, float operation) {
        auto* image = Add<Image>(canvas, {0, 0, width, 300});
        Own<Material> material = Material::Make("K7N/SimpleVertexGradient");
        material->SetFloat("_Stencil", 1);
        material->SetFloat("_StencilComp", compare);
        material->SetFloat("_StencilOp", operation);
        image->SetMaterial(material);
        return image;
    };
    Add<Image>(canvas, {0, 0, 400, 300});
    add(200, 8, 2);
    // The image before it marks the stencil over x from 0 to 200, and this one appears only where
    // the mark is, though it is 400 wide.
    auto* inside = add(400, 3, 0);
    // The white image and the mark stand still long enough to become ground, while the red one
    // changes each time and still needs the mark.
    for (int i = 0; i < 30; ++i) {
        inside->SetColor({1, 0, 0, i % 2 == 0 ? 0.25F : 0.5F});
        Draw();
    }
    const Bitmap picture = Draw();
    // The last step, i = 29, sets alpha 0.5, which leaves half of the white's green. Without the
    // mark nothing red would be drawn and green would stay 1.
    EXPECT_LT(At(picture, 100, 150).g, 0.6F);
    EXPECT_EQ(At(picture, 300, 150), (Color{1, 1, 1, 1}));
}
