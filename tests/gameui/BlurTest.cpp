/*
 * Checks how the layers switched on in RenderFeatureManager reach the blur passes, and how
 * BlurAdjuster saves work when frames are slow. The tests set and clear BlurLayer flags, let some
 * frames pass for the fades, and read the result back from the passes of the Renderer or from the
 * pixels it has drawn. The manager comes from Instance() and the adjuster's values are static, so
 * they don't belong to a single fixture.
 */
#include "client/frame/RenderFeatureManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "tests/gameui/UiFixture.h"

using namespace engine;
using namespace k7n;

namespace {

struct BlurTest : GameUiTest
{
    RenderFeatureManager& manager = RenderFeatureManager::Instance();

    // The name must be that of a pass the renderer has, since the result is used directly.
    static bool IsOn(const char* pass) { return Renderer::Get().FindPass(pass)->isActive; }
    static float Get(const char* pass, const char* property)
    {
        return Renderer::Get().FindPass(pass)->material->GetFloat(property);
    }
};

} // namespace

TEST_F(BlurTest, TheHighestLayerIsDrawn)
{
    manager.SetEnableBlur(BlurLayer::UI);
    EXPECT_TRUE(IsOn("UiBlur"));
    app.StepFrames(2);
    EXPECT_LT(Get("UiBlur", "_BlurDensityRatio"), 0.5F) << "it fades in";
    Wait(0.2);
    EXPECT_FLOAT_EQ(Get("UiBlur", "_BlurDensityRatio"), 1);

    // The UI blur stands at 1 already, so the overlay takes over at full strength instead of
    // fading in again.
    manager.SetEnableBlur(BlurLayer::Overlay);
    EXPECT_TRUE(IsOn("OverlayBlur"));
    EXPECT_FALSE(IsOn("UiBlur"));
    app.StepFrames(1);
    EXPECT_FLOAT_EQ(Get("OverlayBlur", "_BlurDensityRatio"), 1) << "in its place at once";
    manager.SetDisableBlur(BlurLayer::Overlay);
    EXPECT_TRUE(IsOn("UiBlur"));
    manager.SetDisableBlur(BlurLayer::Overlay | BlurLayer::UI); // Not all of that is on.
    EXPECT_EQ(manager.BlurType(), BlurLayer::UI);

    // Off and on again without a frame between. The wait of 0.3 is longer than the fade, so a
    // fade-out that was still running would have switched the pass off by then.
    manager.SetDisableBlur(BlurLayer::UI);
    manager.SetEnableBlur(BlurLayer::UI);
    Wait(0.3);
    EXPECT_TRUE(IsOn("UiBlur")) << "asked for again while it faded";
    manager.SetDisableBlur(BlurLayer::UI);
    Wait(0.3);
    EXPECT_FALSE(IsOn("UiBlur"));
}

TEST_F(BlurTest, CurtainsOfColour)
{
    manager.NormalColor = {0.1F, 0.2F, 0.3F, 1};
    manager.SpinColor = {0.5F, 0, 0, 1};
    manager.SetEnableBlur(BlurLayer::UI | BlurLayer::NormalColor | BlurLayer::SpinColor);
    Wait(0.2);
    const auto color = [] { return Renderer::Get().FindPass("UiBlur")->material->GetColor("_Color"); };
    // With both colours on, NormalColor goes before SpinColor. Its alpha is replaced by 0.3,
    // whatever the colour itself had.
    EXPECT_EQ(color(), manager.NormalColor.WithAlpha(0.3F));
    manager.SetDisableBlur(BlurLayer::NormalColor);
    app.StepFrames(1);
    EXPECT_EQ(color(), manager.SpinColor.WithAlpha(0.3F));
    manager.SetDisableBlur(BlurLayer::SpinColor);
    Wait(0.2);
    // The UI blur is still on; only its tint has faded away with the last colour.
    EXPECT_FLOAT_EQ(color().a, 0);
}

TEST_F(BlurTest, StoriesBlurTheirPicturesButNotTheirWindows)
{
    Node* screen = OpenEmpty();
    app.Scenes().Persistent().AddRoot("Camera")->AddComponent<Camera>();
    // Each box is 400 wide and placed from the middle of a picture 1600 wide. Offset -400 puts the
    // first at x = 200 to 600, offset 400 puts the second at 1000 to 1400.
    const auto addBox = [&](const char* layer, int order, float left) {
        Node* node = screen->AddChild(layer);
        node->SetAnchoredPosition({left, 0});
        node->SetSizeDelta({400, 400});
        auto* canvas = node->AddComponent<Canvas>();
        canvas->SetOverrideSorting(true);
        canvas->SetSorting(layer, order);
        node->AddComponent<BoxGraphic>();
    };
    addBox("StoryScene", 25, -400);
    addBox("UI", 0, 400);
    manager.SetEnableBlur(BlurLayer::Background, BlurAmountType::Story, 0);
    Wait(0.1);
    Renderer::Get().DrawFrame();
    const Bitmap seen = Renderer::Get().Capture();
    // First byte of the pixel at x in row 450, with four bytes to a pixel.
    const auto brightness = [&](std::size_t x) { return seen.pixels[(450 * 1600 + x) * 4]; };
    EXPECT_GT(brightness(400), 250);
    // x = 203 is three pixels inside the story box, where blur has mixed in the dark around it.
    // The same distance inside the UI box, at 1003, must still be bright.
    EXPECT_LT(brightness(203), 245) << "just within the edge";
    EXPECT_GT(brightness(1003), 250);
    manager.SetDisableBlur(BlurLayer::Background, 0);
}

TEST_F(BlurTest, SlowDevicesGetLessOfIt)
{
    manager.SetEnableBlur(BlurLayer::UI);
    const unsigned before = BlurAdjuster::KernelStep;
    // Frames of 0.05 seconds, 20 to the second, for five seconds. The longer run below shows that
    // the step stops at 6.
    for (int i = 0; i < 100; ++i)
        app.GetLoop().Frame(0.05);
    EXPECT_LT(BlurAdjuster::KernelStep, before);
    for (int i = 0; i < 1000; ++i)
        app.GetLoop().Frame(0.05);
    EXPECT_EQ(BlurAdjuster::KernelStep, 6U);
    EXPECT_NEAR(BlurAdjuster::Sigma, 1.93F, 0.01F);

    const auto adjuster = engine::New<BlurAdjuster>();
    BlurAdjuster::KernelStep = 9;
    adjuster->SetBlurAmountType(BlurAmountType::Story);
    EXPECT_FLOAT_EQ(BlurAdjuster::DefaultBlurAmount, 1.56575F);
    // At 14 the top is reached, so Strengthen has nothing to add and says so.
    BlurAdjuster::KernelStep = 14;
    EXPECT_FALSE(adjuster->Strengthen());
    // Static values outlive the adjuster made here, so step and amount are set again before the
    // test ends.
    BlurAdjuster::KernelStep = 9;
    adjuster->SetBlurAmountType(BlurAmountType::Default);
}
