/*
 * Walks through the model gallery as a user would, tapping tabs and buttons by name and taking
 * screenshots along the way. Taps that start a change are followed by a wait before the picture.
 */
#include "game/gallery/ModelGallery.h"
#include "tests/harness/AppTest.h"

namespace k7n {
namespace {

class ModelGalleryTest : public AppTest
{
protected:
    ModelGalleryTest() { Open("ModelGallery"); }
};

TEST_F(ModelGalleryTest, ShowsWhatTheLargeOnesCan)
{
    Tap("StageTab");
    Wait(0.6);
    Screenshot("idle");
    Tap("TalkButton");
    Wait(0.5);
    Screenshot("talking");
    // One string finds the button and names the picture.
    for (const char* light : {"昼", "夕方", "夜", "舞台"}) {
        Tap(light);
        Wait(0.1);
        Screenshot(light);
    }
    Tap("CostumeButton");
    Tap("NextButton");
    Wait(0.6);
    Screenshot("next");
}

TEST_F(ModelGalleryTest, ShowsWhatTheSmallOnesCan)
{
    Tap("SmallTab");
    for (const char* animation : {"Walk", "Wave"}) {
        Tap(animation);
        Wait(0.5);
        Screenshot(animation);
    }
    Tap("balloon");
    Wait(0.5);
    Screenshot("balloon");
}

} // namespace
} // namespace k7n
