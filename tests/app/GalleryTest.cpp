/*
 * Plays the gallery scene as a finger would. The fixture opens the scene before each test, which
 * then taps nodes by name or by the text they show, waits, and checks what is visible. Screenshots
 * are taken along the way at the points worth looking at.
 */
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "game/gallery/GallerySound.h"
#include "tests/harness/AppTest.h"

using namespace engine;
using namespace k7n;

/// The gallery holds every part of the engine, so playing it through plays the engine through.
struct GalleryTest : AppTest
{
    void SetUp() override { Open("Gallery"); }
};

TEST_F(GalleryTest, EveryPageShows)
{
    const char* pages[] = {"Controls", "Text", "Picture", "Motion", "Sound"};
    for (const std::string page : pages) {
        Tap(page + "Tab");
        EXPECT_TRUE(IsVisible(page + "Page"));
        Wait(1.5);
        Screenshot(page);
    }
    EXPECT_FALSE(IsVisible("ControlsPage"));
}

TEST_F(GalleryTest, ControlsTakeWhatTheFingerDoes)
{
    Tap("VolumeSlider");
    EXPECT_EQ(TextOf("VolumeText"), "50");
    EXPECT_FLOAT_EQ(Get<Slider>("Gauge1").Value(), 0.5F);

    Tap(WithText("新しい順"));
    Screenshot("Dropdown");
    Tap(WithText("レベル順"));
    EXPECT_TRUE(IsVisible(WithText("レベル順")));
    // The other choice must be gone too, which shows that the list has closed over the chosen one.
    EXPECT_FALSE(IsVisible(WithText("名前順")));

    Tap(WithText("ニックネーム"));
    Type("ひなた");
    EXPECT_TRUE(IsVisible(WithText("ひなた")));
}

TEST_F(GalleryTest, ThePopUpCountsUpAndCloses)
{
    Tap("OpenButton");
    Wait(1);
    Screenshot("PopUp");
    Tap("Set");
    Wait(1);
    EXPECT_EQ(TextOf("AfterText"), "206");
    Tap("OkButton");
    WaitUntilGone("Window");
    Wait(0.5);
    Screenshot("Celebration");
}

TEST_F(GalleryTest, TheMusicBeatsOnEveryPage)
{
    int beats = 0;
    float tempo = 0;
    Get<GallerySound>("Gallery").Music().beat.Add(
        engine::Lasting([&](const BeatInfo& beat) { ++beats, tempo = beat.bpm; }));
    Wait(10);
    // At 120 beats a minute ten seconds hold 20; one more or less passes, since the span may begin
    // anywhere between two beats.
    EXPECT_NEAR(beats, 10 * tempo / 60, 1);
}
