/*
 * Draws small scenes through one or more cameras and compares single pixels, world positions and
 * touch hits with values worked out by hand. Cameras, blocks and canvases hang on roots of the
 * persistent scene; a canvas bound to a camera is sorted among the other things that camera draws.
 * The later tests put a blur pass between the layers and check which parts stay sharp, which may
 * be drawn smaller and which may be one frame old. Drawing does not step the loop here, so tests
 * that depend on a backdrop's age step it by hand.
 */
#include "engine/draw/Camera.h"

#include "tests/draw/DrawFixture.h"

using namespace engine;

namespace {

constexpr Color Red{1, 0, 0, 1};
constexpr Color Green{0, 1, 0, 1};
constexpr Color Blue{0, 0, 1, 1};

struct CameraTest : DrawTest
{
    Camera* AddCamera(const char* name, Vec2 position = {})
    {
        Node* node = scenes->Persistent().AddRoot(name);
        node->SetAnchoredPosition(position);
        return node->AddComponent<Camera>();
    }
    /// A square of the game's world.
    Image* AddBlock(Vec2 center, Vec2 size, Color color)
    {
        Node* node = scenes->Persistent().AddRoot("Block");
        node->SetAnchoredPosition(center);
        node->SetSizeDelta(size);
        auto* image = node->AddComponent<Image>();
        image->SetColor(color);
        return image;
    }
    // Takes an overlay canvas and binds it to the camera, so that its layer and order count among
    // what this camera draws. Places of graphics added to it are still given in screen pixels.
    Node* AddCanvasFor(Camera* camera, const char* layer, int order)
    {
        Node* canvas = AddCanvas();
        canvas->Get<Canvas>()->SetMode(Canvas::Mode::Camera);
        canvas->Get<Canvas>()->SetCamera(camera);
        canvas->Get<Canvas>()->SetSorting(layer, order);
        return canvas;
    }
};

} // namespace

TEST_F(CameraTest, WorldAndCanvasShareLayersAndPlaces)
{
    Camera* main = AddCamera("Main", {10, 20});
    main->orthographicSize = 1.5F; // 100 pixels for each unit of the world.
    main->background = Blue;
    // Order 2 lies between the canvases of orders 1 and 3 on the same layer. At 100 pixels a unit,
    // the block covers x from 150 to 250 and y from 100 to 200.
    AddBlock({10, 20}, {1, 1}, Red)->SetSorting("Default", 2);
    Node* behind = AddCanvasFor(main, "Default", 1);
    Node* before = AddCanvasFor(main, "Default", 3);
    Add<Image>(behind, {150, 100, 60, 100})->SetColor(Green);
    Image* front = Add<Image>(before, {220, 100, 10, 100});
    front->SetColor(Green);

    const Bitmap picture = Draw();
    Keep(picture, "World");
    EXPECT_EQ(At(picture, 10, 10), Blue);
    EXPECT_EQ(At(picture, 160, 150), Red) << "the block lies before the first canvas";
    EXPECT_EQ(At(picture, 225, 150), Green) << "and behind the second";
    // The image's corner at pixel (220, 100) is 20 right of and 50 below the screen's centre,
    // which gives 10 + 0.2 and 20 - 0.5.
    EXPECT_EQ(front->GetNode().WorldPosition(), (Vec2{10.2F, 19.5F}));
    EXPECT_EQ(ScreenToLocal(front->GetNode(), {225, 110}), (Vec2{5, 10}));
    EXPECT_EQ(main->WorldToScreen({10, 20}), (Vec2{200, 150}));

    // Half a unit is 50 pixels, so the block now begins at x = 100 and covers 110, where the
    // background was before.
    main->GetNode().SetAnchoredPosition({10.5F, 20});
    const Bitmap moved = Draw();
    EXPECT_EQ(At(moved, 110, 150), Red) << "the world moves past the camera";
    EXPECT_EQ(At(moved, 225, 150), Green) << "its canvases come with it";
}

TEST_F(CameraTest, StacksDrawInOrderAndOverlaysOnTop)
{
    Camera* main = AddCamera("Main");
    Camera* first = AddCamera("First");
    Camera* second = AddCamera("Second");
    for (Camera* popUp : {first, second}) {
        popUp->isOverlay = true;
        // A mask of zero does not hide the canvases bound to these cameras: both must still appear
        // in the picture.
        popUp->cullingMask = 0;
    }
    second->depth = 2;
    first->depth = 1;
    // The camera with the greater depth is added first, so the order checked below depends on
    // SortStack.
    main->AddToStack(second);
    main->AddToStack(first);
    main->SortStack();
    Add<Image>(AddCanvasFor(second, "Default", 0), {50, 50, 100, 100})->SetColor(Red);
    // Layer and order rank only within one camera. Even with order 9 this image stays below the
    // red one, whose camera comes later in the stack.
    Add<Image>(AddCanvasFor(first, "Error", 9), {0, 0, 100, 100})->SetColor(Green);
    Add<Image>(AddCanvas(), {0, 0, 60, 60})->SetColor(Blue);
    Bitmap picture = Draw();
    EXPECT_EQ(At(picture, 55, 55), Blue);
    EXPECT_EQ(At(picture, 80, 80), Red);
    EXPECT_EQ(At(picture, 40, 80), Green);
    EXPECT_EQ(Camera::Main(), main);

    second->GetNode().SetActive(false);
    picture = Draw();
    EXPECT_EQ(At(picture, 80, 80), Green);
}

TEST_F(CameraTest, TargetsShowWhatTheirCameraSees)
{
    AddCamera("Main");
    Camera* model = AddCamera("Model", {-20, 0});
    // Two units on 50 pixels make 25 pixels a unit, so the block fills about 25 by 25 pixels
    // around (50, 25).
    model->orthographicSize = 1;
    model->background = {0, 0, 0, 0};
    model->cullingMask = 2;
    model->target = Texture::MakeTarget(100, 50);
    Image* block = AddBlock({-20, 0}, {1, 1}, Red.WithAlpha(0.5F));
    block->GetNode().SetLayerMask(2);

    model->Render();
    const Bitmap picture = model->target->Read();
    EXPECT_EQ(At(picture, 5, 25), (Color{0, 0, 0, 0}));
    EXPECT_EQ(At(picture, 50, 25).r, 1) << "colours stay full where the picture is transparent";
    EXPECT_NEAR(At(picture, 50, 25).a, 0.5F, 0.01F);

    // The same picture on the screen, the right way up.
    block->GetNode().SetAnchoredPosition({-20, 0.5F});
    // The block moved after Render, so Draw has to fill the target anew. It now covers the
    // target's rows 25 to 50, which are 125 to 150 on the screen; upside down it would cover row
    // 110 instead. Half transparent red over black gives 0.5.
    auto* shown = Add<RawImage>(AddCanvas(), {100, 100, 100, 50});
    shown->SetTexture(model->target);
    const Bitmap screen = Draw();
    Keep(screen, "Target");
    EXPECT_NEAR(At(screen, 150, 140).r, 0.5F, 0.01F);
    EXPECT_EQ(At(screen, 150, 110).r, 0);
}

TEST_F(CameraTest, PassesRunBetweenLayers)
{
    Camera* main = AddCamera("Main");
    Add<Image>(AddCanvasFor(main, "Default", 0), {0, 0, 200, 300})->SetColor({1, 1, 1, 1});
    Add<Image>(AddCanvasFor(main, "UI", 0), {190, 100, 20, 20})->SetColor(Red);
    // The pass runs before order 0 of "UI" and does nothing until it is made active: 205 is still
    // black, 5 pixels beyond the white edge.
    RenderPass* blur = renderer->AddPass(MakeBlurPass("PopUpBlur", "UI", 0));
    EXPECT_EQ(At(Draw(), 205, 200), (Color{0, 0, 0, 1}));

    blur->isActive = true;
    const Bitmap picture = Draw();
    Keep(picture, "Blur");
    EXPECT_GT(At(picture, 203, 200).r, 0.2F) << "the edge at 200 is blurred";
    EXPECT_LT(At(picture, 197, 200).r, 0.8F);
    EXPECT_EQ(At(picture, 191, 110), Red) << "what is drawn later is sharp";
    EXPECT_EQ(At(picture, 100, 110), (Color{1, 1, 1, 1}));

    // With a name to publish under, the blurred picture goes to the materials that read it and no
    // longer replaces what is on the screen.
    blur->publishAs = "_GrabTargetLayer";
    Image* window = Add<Image>(AddCanvasFor(main, "UI", 1), {150, 0, 100, 50});
    window->SetMaterial(Material::Make("Grabbed"));
    const Bitmap grabbed = Draw();
    EXPECT_EQ(At(grabbed, 203, 200).r, 0) << "the picture itself stays sharp";
    EXPECT_GT(At(grabbed, 203, 25).r, 0.2F) << "where the material asks for it, it is blurred";
}

TEST_F(CameraTest, WhatLiesBehindABlurMayBeDrawnSmaller)
{
    renderer->Resize(1200, 900);
    Camera* main = AddCamera("Main");
    Node* behind = AddCanvasFor(main, "Default", 0);
    for (int i = 0; i < 12; ++i) {
        Image* stripe = Add<Image>(behind, {103.0F * static_cast<float>(i), -50, 61, 1000});
        stripe->SetColor(i % 2 ? Red : Green);
        stripe->GetNode().SetAngle(4);
    }
    Node* before = AddCanvasFor(main, "UI", 0);
    Image* window = Add<Image>(before, {300, 300, 600, 300});
    window->SetColor(Blue);
    window->GetNode().AddComponent<Mask>();
    // This reaches from x = 200 to 1000, past the window's 300 to 900 on both sides, so the mask
    // must clip it while the smaller backdrop is in use.
    Add<Image>(&window->GetNode(), {-100, 100, 800, 100});
    RenderPass* blur = renderer->AddPass(MakeBlurPass("PopUpBlur", "UI", 0));
    blur->isActive = true;
    const Bitmap whole = Draw();
    blur->coversAll = true;
    const Bitmap small = Draw();
    Keep(small, "SmallBackdrop");
    int largest = 0;
    // Compares every channel of every pixel in steps of 1/255, so the limit of 6 is about 2
    // percent.
    for (std::size_t i = 0; i < whole.pixels.size(); ++i)
        largest = std::max(largest, std::abs(whole.pixels[i] - small.pixels[i]));
    EXPECT_LE(largest, 6) << "nobody sees the difference";
    EXPECT_GT(largest, 0) << "but it is drawn in another way";
    EXPECT_EQ(At(small, 350, 450), (Color{1, 1, 1, 1})) << "what lies before it stays sharp";
    EXPECT_EQ(At(small, 350, 350), Blue);
}

TEST_F(CameraTest, WhatLiesBehindABlurIsDrawnInEverySecondFrame)
{
    renderer->Resize(1200, 900);
    Camera* main = AddCamera("Main");
    Image* behind = Add<Image>(AddCanvasFor(main, "Default", 0), {0, 0, 1200, 900});
    Image* before = Add<Image>(AddCanvasFor(main, "UI", 0), {0, 0, 100, 100});
    RenderPass* blur = renderer->AddPass(MakeBlurPass("PopUpBlur", "UI", 0));
    blur->isActive = true;
    blur->coversAll = true;
    // Steps the loop once, recolours both images and returns a pixel from behind the blur. The
    // pixel at (50, 50) belongs to the sharp image, which must follow at once in every frame.
    const auto drawNext = [&](Color color) {
        loop.Frame(1.0 / 60);
        behind->SetColor(color);
        before->SetColor(color);
        const Bitmap picture = Draw();
        EXPECT_EQ(At(picture, 50, 50), color);
        return At(picture, 200, 200);
    };
    EXPECT_EQ(drawNext(Red), Red);
    EXPECT_EQ(drawNext(Green), Red) << "still the blurred picture of the frame before";
    EXPECT_EQ(drawNext(Blue), Blue);
    // Blue was drawn anew, so the next frame could reuse it. This step without a drawing makes the
    // kept picture two frames old, too old to show.
    loop.Frame(1.0 / 60);
    EXPECT_EQ(drawNext(Green), Green) << "after a pause, nothing old is shown";
    behind->SetColor(Red);
    EXPECT_EQ(At(Draw(), 200, 200), Red) << "nor when one frame is drawn again";
}

TEST_F(CameraTest, AWindowGoesBehindTheBlurInTheFrameInWhichTheNextOneOpens)
{
    renderer->Resize(1200, 900);
    Camera* main = AddCamera("Main");
    Add<Image>(AddCanvasFor(main, "Default", 0), {0, 0, 1200, 900})->SetColor(Red);
    constexpr int OnTop = 1;
    // Order -1 puts the blur just before a window's order 0, and the renderer index limits it to
    // the camera that is on top.
    RenderPass* blur = renderer->AddPass(MakeBlurPass("PopUpBlur", "Default", -1));
    blur->rendererIndex = OnTop;
    blur->isActive = true;
    blur->coversAll = true;
    Camera* top = main;
    const auto open = [&](const Rect& place, Color color) {
        // Must happen before the new camera takes the index, or the blur would still belong to the
        // old window's camera as well.
        top->rendererIndex = 0;
        top = AddCamera("Window");
        top->isOverlay = true;
        top->cullingMask = 0;
        top->rendererIndex = OnTop;
        main->AddToStack(top);
        Add<Image>(AddCanvasFor(top, "Default", 0), place)->SetColor(color);
        loop.Frame(1.0 / 60);
        return Draw();
    };
    EXPECT_EQ(At(open({300, 200, 600, 500}, Green), 600, 450), Green);
    // This is the frame in which the old backdrop could be reused. It holds only red, because the
    // first window was in front of it, so a reuse would show red at (600, 450).
    const Bitmap picture = open({0, 0, 100, 100}, Blue);
    EXPECT_EQ(At(picture, 50, 50), Blue);
    EXPECT_EQ(At(picture, 600, 450), Green) << "the first window has not gone";
}

TEST_F(CameraTest, TouchesFindTheFrontGraphicFirst)
{
    Camera* main = AddCamera("Main");
    main->orthographicSize = 1.5F;
    // Four by three units fill the whole 400 by 300 picture, so the block is the last hit
    // everywhere.
    Graphic* block = AddBlock({0, 0}, {4, 3}, Red);
    Node* canvas = AddCanvasFor(main, "UI", 0);
    Graphic* back = Add<Image>(canvas, {0, 0, 200, 200});
    Node& area = Add<Image>(canvas, {0, 0, 100, 100})->GetNode();
    // The area takes no touches itself, yet its mask still limits those of its child: that reaches
    // to 150 but can be hit only up to 100.
    area.Get<Image>()->SetRaycastTarget(false);
    area.AddComponent<RectMask>();
    Graphic* clipped = Add<Image>(&area, {50, 50, 100, 100});
    Graphic* overlay = Add<Image>(AddCanvas(), {0, 0, 60, 60});
    using Hits = std::vector<Graphic*>;
    EXPECT_EQ(renderer->Raycast({55, 55}), (Hits{overlay, clipped, back, block}));
    EXPECT_EQ(renderer->Raycast({120, 120}), (Hits{back, block})) << "clipped away at 100";
    EXPECT_EQ(renderer->Raycast({300, 250}), Hits{block});

    overlay->GetNode().AddComponent<CanvasGroup>()->SetBlocksRaycasts(false);
    // Moves one side of the touchable area in by 60, so a touch at 55 misses the graphic although
    // it is still drawn there.
    back->raycastPadding[0] = 60;
    EXPECT_EQ(renderer->Raycast({55, 55}), (Hits{clipped, block}));
}
