#include "tests/evening/Evening.h"

namespace k7n {

void Evening::Register()
{
    Start();
    Look("maker", 1);
    WaitForScene("TitleScene", 20);
    Look("title", 3);
    Tap("TapToStartButton");
    WaitFor("LongText");
    Look("terms");
    Tap("OkBtn");
    WaitFor("DownloadSizeText");
    Look("download");
    Tap("OkBtn");
    WaitFor("UserNameText", 60);
    Look("names");
    Tap("UserNameText");
    Type("ほしの");
    Press("Return");
    Look("named");
    Tap("OkBtn");
    WaitFor("HeroinLastNameText");
    Look("confirm", 1);
    Tap("OkBtn");
    WaitFor(WithText("ようこそ、夜の街へ"));
    Look("guidance");
    Tap("OkBtn");
    WaitFor("DownloadSizeText");
    Look("background-download");
    Tap("OkBtn");
}

void Evening::ChoosePartner()
{
    WaitForScene("TutorialHomeScene");
    Look("departments");
    Tap(WithText("監査課"));
    WaitForScene("StoryCharacterSelectScene");
    Look("partners");
    Tap(WithText("ハルト"));
    WaitForScene("StaffDataProfileScene");
    Look("partner", 2.5);
    Tap("StaffDataProfileScene/OkButton");
    WaitFor("CardThumbnail");
    Look("first-card", 1);
    Tap("TutorialHomeScene/OkButton");
}

void Evening::PlayPrologue()
{
    WaitForScene("StoryScene");
    Look("prologue");
    SkipStory();
    WaitForScene("PuzzleScene", 60);
    Look("first-puzzle");
    PlayPuzzle();
    WaitForScene("StoryScene", 60);
    Look("prologue-ends");
    SkipStory();
    WaitForScene("TitleMovieScene");
    Look("opening", 3);
    WaitForScene("TitleScene", 60);
    Wait(3);
    Tap("TapToStartButton");
    WaitFor("HomeScene", 60);
}

void Evening::ComeHome()
{
    GoOnTo("DailyLoginBonusScene");
    Look("bonus", 1);
    GoOnTo("HomeScene");
    Look("home", 1);
}

void Evening::DrawFirstCards()
{
    FollowGuide();
    GoOnTo("GachaResultScene");
}

void Evening::PlaySecondPuzzle()
{
    FollowGuide(); // Back home, and on to the team.
    for (int member = 0; member < 2; ++member) {
        WaitForScene("CardSelectorScene");
        Look("member");
        Tap("CardSelectorScene/OkBtn");
        FollowGuide();
    }
    WaitForScene("PuzzleScene");
    Look("puzzle", 5);
    PlayPuzzle();
    Look("result", 3);
    Tap("ResultParent/NextButton");
    FollowGuide();
}

} // namespace k7n
