#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct RoadTest : GameTest
{
    /// A few files stand for all that a new player downloads on the way.
    RoadTest() : GameTest({.catalogueLength = 150}) {}
};

} // namespace

TEST_F(RoadTest, ANewPlayerComesHome)
{
    Start("TitleScene");
    Wait(3);
    Screenshot("title");
    Tap("TapToStartButton");
    WaitFor("LongText");
    Wait(0.5);
    Screenshot("terms");
    Tap("OkBtn");
    WaitFor("DownloadSizeText");
    Wait(0.5);
    Tap("OkBtn");
    WaitFor("UserNameText", 60);
    Wait(0.5);
    Tap("UserNameText");
    Type("ほしの");
    Press("Return");
    Screenshot("names");
    Tap("OkBtn");
    WaitFor("HeroinLastNameText");
    Wait(1);
    Screenshot("confirm");
    Tap("OkBtn");
    WaitFor(WithText("ようこそ、夜の街へ"));
    Wait(0.5);
    Screenshot("guidance");
    Tap("OkBtn");
    WaitFor("DownloadSizeText");
    Wait(0.5);
    Screenshot("background");
    Tap("OkBtn");
    WaitForScene("TutorialHomeScene");
    Wait(0.5);
    Screenshot("departments");
    Tap(WithText("監査課"));
    WaitForScene("StoryCharacterSelectScene");
    Wait(0.5);
    Screenshot("partners");
    Tap(WithText("ハルト"));
    WaitFor("CardThumbnail");
    Wait(1);
    Screenshot("card");
    Tap("OkButton");
    WaitForScene("StoryScene");
    Wait(0.5);
    Screenshot("story");
    Tap("CloseButton");
    WaitForScene("PuzzleScene");
    Wait(0.5);
    Tap("CloseButton");
    WaitForScene("StoryScene");
    Wait(0.5);
    Tap("CloseButton");
    WaitForScene("TitleMovieScene");
    Wait(3);
    Screenshot("movie");
    WaitForScene("TitleScene", 60);
    Wait(3);
    Tap("TapToStartButton");
    WaitForScene("HomeScene");
    Wait(0.5);
    Screenshot("home");
}
