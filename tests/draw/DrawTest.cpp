/*
 * Draws single kinds of graphics, boxes, images, compressed textures and lines, and compares
 * pixels with values computed from the same numbers that placed them. The first tests use the
 * usual 400 by 300 picture; the last two use a larger one, for a whole screen of panels and for
 * the falloff of a blur. Bitmaps made here are filled from their top row, while places in the
 * scene and in the finished picture count from the lower left corner, so some checks turn y
 * around.
 */
#include "engine/draw/Camera.h"
#include "engine/draw/Line.h"
#include "engine/draw/PreparedTexture.h"
#include "tests/draw/DrawFixture.h"

using namespace engine;

namespace {

constexpr Color Red{1, 0, 0, 1};
constexpr Color Blue{0, 0, 1, 1};

} // namespace

TEST_F(DrawTest, BoxesAndImages)
{
    Node* canvas = AddCanvas();
    auto* box = Add<BoxGraphic>(canvas, {20, 20, 200, 100});
    box->fill = Red;
    auto* image = Add<Image>(canvas, {100, 60, 200, 100});
    image->SetColor(Blue);
    const Bitmap picture = Draw();
    Keep(picture, "BoxesAndImages");
    EXPECT_EQ(At(picture, 50, 70), Red);
    // This pixel lies inside the box's rectangle but shows the background, since the corner is
    // rounded although no radius is set here.
    EXPECT_EQ(At(picture, 21, 21), (Color{0, 0, 0, 1}));
    EXPECT_EQ(At(picture, 150, 100), Blue);
    // An image has square corners: this is its last column, 100 + 200 - 1, near its lower edge.
    EXPECT_EQ(At(picture, 299, 61), Blue);
}

TEST_F(DrawTest, DarkGradientsShowNoSteps)
{
    Node* canvas = AddCanvas();
    auto* gradient = Add<BoxGraphic>(canvas, {0, 100, 400, 100});
    gradient->fill = Color::FromRgb(0x202020);
    gradient->fillEnd = Color::FromRgb(0x242424);
    const Color plain = Color::FromRgb(0x14142B);
    Add<BoxGraphic>(canvas, {0, 0, 400, 100})->fill = plain;
    const Bitmap picture = Draw();
    int longest = 0;
    for (int x = 1, run = 1; x < 400; ++x) {
        // Counts how many neighbours in a row have exactly the same colour. From 0x20 to 0x24
        // there are four steps over 400 pixels, so without some mixing of neighbouring shades a
        // run would be about 100 long.
        run = At(picture, x, 150) == At(picture, x - 1, 150) ? run + 1 : 1;
        longest = std::max(longest, run);
        // What breaks up the gradient's steps must not touch a box of one colour, so every pixel
        // has to match exactly.
        ASSERT_EQ(At(picture, x, 50), plain) << x;
    }
    EXPECT_LT(longest, 40); // The eye would see each of the four steps, 100 pixels wide.
}

TEST_F(DrawTest, APictureMayChangeWhileItIsShown)
{
    const auto plain = [](int side, std::uint8_t green) {
        Bitmap bitmap{side, side, {}};
        for (int i = 0; i < side * side; ++i)
            bitmap.pixels.insert(bitmap.pixels.end(), {0, green, 0, 255});
        return bitmap;
    };
    Node* canvas = AddCanvas();
    // Each side gets its own texture and a new image over the one before, so the second round sees
    // only its own picture.
    for (const int side : {100, 600}) { // Among others in the atlas, and alone.
        const auto texture = Texture::Make(plain(side, 204));
        Add<RawImage>(canvas, {0, 0, 100, 100})->SetTexture(texture);
        // 204 / 255 is 0.8. Drawing once before the updates makes sure that a texture already in
        // use is changed.
        EXPECT_EQ(At(Draw(), 50, 50).g, 0.8F);
        for (const std::uint8_t green : {0, 51, 255, 102}) {
            texture->Update(plain(side, green));
            EXPECT_EQ(At(Draw(), 50, 50).g, static_cast<float>(green) / 255) << side;
        }
    }
}

TEST_F(DrawTest, CompressedPicturesKeepTheirPlaceAndColours)
{
    Bitmap bitmap{90, 61, {}}; // No whole number of blocks.
    for (int y = 0; y < bitmap.height; ++y) {
        for (int x = 0; x < bitmap.width; ++x) {
            // Red grows from 0 to 255 over the columns 0 to 89 and green over the rows 0 to 60, so
            // each pixel's colour tells its place.
            const auto red = static_cast<std::uint8_t>(x * 255 / 89);
            const auto green = static_cast<std::uint8_t>(y * 255 / 60);
            bitmap.pixels.insert(bitmap.pixels.end(), {red, green, 40, 255});
        }
    }
    const auto texture = PreparedTexture::Compress(bitmap).Make();
    EXPECT_TRUE(texture->IsCompressed());
    // A compressed texture cannot take plain pixels later; the call must throw and leave the
    // texture fit to be drawn below.
    EXPECT_THROW(texture->Update(bitmap), std::logic_error);
    // The same size as the bitmap, so one pixel of the picture falls on one of the screen.
    auto* image = Add<Image>(AddCanvas(), {100, 100, 90, 61});
    image->SetSprite(Sprite::Make(texture));
    const Bitmap seen = Draw();
    for (int y = 0; y < 61; ++y) {
        for (int x = 0; x < 90; ++x) {
            const Color color = At(seen, 100 + x, 100 + y);
            ASSERT_NEAR(color.r, static_cast<float>(x) / 89, 0.05) << x << ", " << y;
            // Row 0 of the bitmap is the top one and y counts from below, so green falls from 1 to
            // 0. The tolerance of 0.05, about 13 steps of 255, leaves room for the loss of the
            // compression.
            ASSERT_NEAR(color.g, 1 - static_cast<float>(y) / 60, 0.05) << x << ", " << y;
        }
    }
}

TEST_F(DrawTest, CompressedPicturesShrinkSmoothly)
{
    Bitmap stripes{256, 256, {}};
    for (int i = 0; i < 256 * 256; ++i) {
        // Two dark columns, then two light ones. The width of 256 is a multiple of four, so the
        // stripes stand upright.
        const std::uint8_t light = i / 2 % 2 ? 255 : 0;
        stripes.pixels.insert(stripes.pixels.end(), {light, light, light, 255});
    }
    // 256 columns on 32 pixels make 8 for each, two dark and two light stripes, whose mean is 0.5.
    // Picking single columns instead would give black or white.
    auto* image = Add<Image>(AddCanvas(), {100, 100, 32, 32});
    image->SetSprite(Sprite::Make(PreparedTexture::Compress(stripes).Make()));
    const Bitmap seen = Draw();
    // Leaves out 4 pixels at either side, where the picture's edge may mix in.
    for (int x = 104; x < 128; ++x)
        ASSERT_NEAR(At(seen, x, 116).r, 0.5, 0.06) << x;
}

TEST_F(DrawTest, LinesKeepTheirWidthAroundCorners)
{
    // The points reach far beyond this rectangle of one by one, so the line is not limited to its
    // node's size.
    auto* line = Add<Line>(AddCanvas(), {0, 0, 1, 1});
    line->SetColor(Red);
    line->SetWidth(10);
    line->SetPoints({{50, 50}, {200, 50}, {200, 200}});
    const Bitmap picture = Draw();
    Keep(picture, "Line");
    const Color none{0, 0, 0, 1};
    // A width of 10 reaches 5 to either side of the middle. Pixel -4 and pixel 3 lie within that,
    // and 57 in the check below lies outside.
    for (const int off : {-4, 3}) {
        EXPECT_EQ(At(picture, 100, 50 + off), Red);
        EXPECT_EQ(At(picture, 200 + off, 150), Red);
    }
    EXPECT_EQ(At(picture, 100, 57), none);
    EXPECT_EQ(At(picture, 203, 47), Red) << "the outer corner is filled";
    EXPECT_EQ(At(picture, 190, 60), none) << "the inner one is not";
}

namespace {

/// The glass panels and buttons of the home screen.
struct LookTest : DrawTest
{
    LookTest() : DrawTest(1600, 900) {}

    // Takes a place measured from the top left corner and turns it around for Add: y = 28 with
    // height 92 becomes 900 - 28 - 92 = 780. The height of 900 must match the one the fixture is
    // made with.
    BoxGraphic* Glass(Node* parent, Rect place, float radius)
    {
        auto* box =
            Add<BoxGraphic>(parent, {place.x, 900 - place.y - place.height, place.width, place.height});
        box->radius = radius;
        box->fill = Color::FromRgb(0x14142B, 0.78F);
        box->frame = Color::FromRgb(0x6F59F0, 0.55F);
        box->frameWidth = 1;
        box->shadow = Color::FromRgb(0x050514, 0.55F);
        box->shadowOffset = {0, -10};
        box->shadowBlur = 40;
        box->highlight = 0.14F;
        box->highlightWidth = 1;
        return box;
    }

    Image* Icon(Node* parent, const char* name, Rect place, std::uint32_t rgb)
    {
        auto* icon = Add<Image>(parent, {place.x, 900 - place.y - place.height, place.width, place.height});
        icon->SetSprite(name);
        icon->SetColor(Color::FromRgb(rgb));
        return icon;
    }
};

} // namespace

TEST_F(LookTest, Home)
{
    Node* canvas = AddCanvas();
    Add<Image>(canvas, {0, 0, 1600, 900})->SetSprite("backgrounds/night-city");
    auto* profile = Glass(canvas, {36, 28, 430, 92}, 18);
    // Half of the height of 92, so the right end is a half circle.
    profile->radiusRight = {46, 46};
    const char* const icons[] = {"icons/news", "icons/flag", "icons/gift"};
    for (int i = 0; i < 3; ++i) {
        // Panels of 104 with gaps of 20 begin at 176, 300 and 424 from the top.
        const float y = 176 + 124.0F * static_cast<float>(i);
        Glass(canvas, {36, y, 104, 104}, 24);
        Icon(canvas, icons[i], {66, y + 16, 44, 44}, 0xD5D5FF);
    }
    auto* speech = Glass(canvas, {900, 246, 420, 132}, 30);
    speech->radiusLeft = {6, 30};
    for (int i = 0; i < 5; ++i) {
        const bool isMain = i == 4;
        // Placed from the bottom, without turning y around. The buttons begin every 224 pixels and
        // are 206 wide, which leaves gaps of 18; the fifth is wider and reaches from 1105 to 1391.
        auto* button = Add<BoxGraphic>(canvas, {209 + 224.0F * i, 30, isMain ? 286.0F : 206, 112});
        button->radius = 26;
        button->shadow = Color::FromRgb(0x08081C, 0.55F);
        button->highlight = 0.28F;
        button->highlightWidth = 2;
        if (isMain) {
            button->fill = button->fillCenter = Color::FromRgb(0x229FFF);
            button->centerStop = 0.38F;
            button->fillEnd = Color::FromRgb(0xFF58FD);
            button->gradientAngle = -10;
        } else {
            button->fill = Color::FromRgb(0x37337A);
            button->fillEnd = Color::FromRgb(0x25224F);
            button->gradientAngle = -90;
            button->frame = Color::FromRgb(0x6F59F0, 0.8F);
            button->frameWidth = 1;
        }
    }
    // Its top is 166 from the upper edge, so it sticks out by 10 above and to the right of the
    // first panel. A radius of 17 makes the 34 wide box a circle.
    auto* badge = Add<BoxGraphic>(canvas, {116, 900 - 166 - 34.0F, 34, 34});
    badge->radius = 17;
    badge->fill = Color::FromRgb(0xFF8EA9);
    badge->fillEnd = Color::FromRgb(0xFF4E84);
    badge->gradientAngle = -90;
    badge->frame = Color::FromRgb(0x14142B);
    badge->frameWidth = 3;
    const Bitmap picture = Draw();
    Keep(picture, "Home");
    // There are 15 graphics in all, so the limit holds only if several share a draw call.
    EXPECT_LE(renderer->LastFrame().drawCalls, 12) << "things of one kind go together";
}

TEST_F(LookTest, ABlurredLineFadesEvenly)
{
    auto* camera = scenes->Persistent().AddRoot("Camera")->AddComponent<Camera>();
    Node* canvas = AddCanvas();
    canvas->Get<Canvas>()->SetMode(Canvas::Mode::Camera);
    canvas->Get<Canvas>()->SetCamera(camera);
    // Five white columns from 798 to 802, with 800 in the middle, so the light must fall from
    // there to the right.
    Add<Image>(canvas, {798, 0, 5, 900});
    renderer->AddPass(MakeBlurPass("Blur", "", 0))->isActive = true;
    const Bitmap picture = Draw();
    EXPECT_GT(At(picture, 800, 450).r, 0.1F);
    // Each pixel may be brighter than its left neighbour by at most 0.005, which allows one step
    // of 1/255 from rounding but no visible band. Here x + 1 reaches 860, where the light must
    // have ended.
    for (int x = 800; x < 860; ++x)
        ASSERT_LE(At(picture, x + 1, 450).r, At(picture, x, 450).r + 0.005F) << x;
    EXPECT_LT(At(picture, 860, 450).r, 0.01F);
}
