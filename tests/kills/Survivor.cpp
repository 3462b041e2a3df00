#include "tests/kills/Survivor.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/Settings.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "engine/core/Seed.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Files.h"
#include "engine/ui/Pointer.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/rules/play/SessionManager.h"

#include <cstdlib>
#include <iostream>
#include <random>

namespace k7n {

namespace {

std::filesystem::path Folder()
{
    return std::getenv("K7N_LIFE");
}

/// The real phone, whose store still knows after a kill what was paid.
engine::App::Settings WithItsOwnPhone()
{
    engine::App::Settings settings;
    settings.data = Folder() / "game";
    settings.makePhone = [data = settings.data, version = settings.version] {
        return engine::MakeDesktopPhone({.data = data, .appVersion = version, .isHeadless = true});
    };
    return settings;
}

/// Where hardly any screen has something to touch.
constexpr engine::Vec2 Beside{60, 450};
/// So many looks at a screen that offers nothing, then he tries that.
constexpr int Patience = 4;
/// Seconds of the game, with all lessons before the first one.
constexpr double LongestErrand = 3600;

} // namespace

/// What he taps on a screen, if it is there to be tapped.
struct Survivor::Habit
{
    std::string scene; ///< Empty: wherever it is.
    Target control;
    std::optional<Errand> errand = {}; ///< Only then.
    const char* note = nullptr;        ///< For the diary.
    bool isEnd = false;                ///< Of the errand.
};

/// Those that stand first go first.
const std::vector<Survivor::Habit>& Survivor::Habits()
{
    using enum Errand;
    static const std::vector<Habit> habits{
        {"", "Slides/NextBtn"},
        {"", "Slides/CloseBtn"},
        // Of the system's windows: try again, or whatever else they offer.
        {"", "SystemWindow/Button2"},
        {"", "SystemWindow/Button1"},
        // The way into the game.
        {"TitleScene", "HeroinLastNameText/OkBtn"},
        {"TitleScene", "OkBtn"},
        {"TitleScene", "TapToStartButton"},
        {"TutorialHomeScene", "OkBtn"},
        {"TutorialHomeScene", "OkButton"},
        {"TutorialHomeScene", WithText("監査課")},
        {"StoryCharacterSelectScene", WithText("ハルト")},
        {"StaffDataProfileScene", "TutorialHomeScene/OkButton"}, // The window above it.
        {"StoryScene", "OkBtn"},
        {"StoryScene", "SkipButton"},
        {"StoryScene", "ShowMenuButton"},
        // Play.
        {"HomeScene", "Menu/PuzzleButton", Play},
        {"PuzzleMapTerminalScene", "MapButton", Play},
        {"PuzzleMapStageScene", "StageButton", Play},
        {"PuzzleMapStageScene", "ChangeBtn", Play}, // The other page has one that never rests.
        {"SupportCardSelectScene", "SupportCard", Play},
        {"TeamSelectScene", "StartButton", Play, "start"},
        {"PuzzleScene", "LastButtons/OkButton", Play, "played", true},
        {"PuzzleScene", "ResultParent/NextButton"},
        {"PuzzleScene", "EventNextButton"},
        {"FriendPopupScene", "LeftButton"},
        // Draw.
        {"HomeScene", "Menu/GachaButton", Draw},
        {"GachaHomeScene", "DrawButton22", Draw},
        {"GachaConfirmScene", "GachaRunButton", Draw, "draw"},
        {"GachaConfirmScene", "CrystalShopButton", Draw, nullptr, true}, // Too poor today.
        {"GachaResultScene", "OkButton", Draw, "drawn", true},
        // Buy.
        {"HomeScene", "InfoBar/MoreButton[1]", Buy},
        {"CrystalShopHome", "CrystalContentLoop/ContentBasePrefab", Buy},
        {"AgeVerificationScene", "Confirm"},
        {"AgeVerificationScene", WithText("登録する")},
        {"ShopPurchaseScene", "OkButton", Buy, "bought", true},
        {"ShopPurchaseScene", "OkBtn", Buy, "buy"},
        // The way on, wherever he is.
        {"", "NextBtn"},
        {"", "CloseBtn"},
        {"", "OkBtn"},
        {"", "OkButton"},
        {"", "CloseButton"},
    };
    return habits;
}

Survivor::Survivor()
    : AppTest(WithItsOwnPhone()), diary(Folder() / "diary"), homecomings(std::random_device()() % 3)
{
    Settings::Get().Read(engine::ContentPath("settings.json"));
    Settings::Get().UseServer(std::getenv("K7N_SERVER"));
    if (!HasBadConnection())
        return;
    // Each call and file that arrives damaged is logged.
    for (const char* error :
         {"api/", "に失敗しました", "can't play the movie", "the file catalogue", "the compressed data"})
        AllowErrors(error);
}

void Survivor::Live(int errands)
{
    Open("Splash");
    const std::string known = diary.Last("progress ");
    progress = known.empty() ? 0 : static_cast<std::uint32_t>(std::stoul(known));
    NoteProgress();
    const engine::Loop& loop = engine::Loop::Get();
    double end = loop.Time() + LongestErrand;
    while (errandsDone < errands && !HasFailure()) {
        const int before = errandsDone;
        Act();
        CheckErrors();
        if (errandsDone != before)
            end = loop.Time() + LongestErrand;
        ASSERT_LT(loop.Time(), end) << "he is stuck at " << lastScene;
    }
}

void Survivor::Trace(const std::string& what) const
{
    if (std::getenv("K7N_TRACE"))
        std::cout << engine::Loop::Get().Time() << ' ' << HistoryManager::GetLastLoadedSceneName() << ": "
                  << what << std::endl;
}

void Survivor::Act()
{
    Wait(0.4);
    NoteProgress();
    const std::string scene = HistoryManager::GetLastLoadedSceneName();
    if (scene != std::exchange(lastScene, scene) && scene == "HomeScene")
        errand = static_cast<Errand>(1 + homecomings++ % 3);
    if (scene == "PuzzleScene")
        LetBoardPlay();
    if (FillIn() || FollowGuide() || FollowHabit(scene)) {
        idle = 0;
    } else if (++idle % Patience == 0) {
        const auto back = PlaceOf("BackButton");
        Trace(back ? "back" : "beside");
        Touch(back.value_or(Beside));
    }
}

/// What nobody comes by without an answer.
bool Survivor::FillIn()
{
    if (IsVisible("UserNameCountText") && TextOf("UserNameCountText") == "0/10") {
        Tap("UserNameText");
        Type("ほしの");
        Press("Return");
        return true;
    }
    const auto birthday = PlaceOf("DateField");
    if (!birthday || TextOf("DateField/ResultText") != "生年月日")
        return false;
    Touch(*birthday);
    return true;
}

bool Survivor::FollowGuide()
{
    if (!IsVisible("GuidedStep"))
        return false;
    const engine::Node* target = Find("GuidedStep/Target");
    Trace("guided");
    Touch(target ? engine::LocalToScreen(*target, target->LocalRect().Center()) : Beside);
    return true;
}

bool Survivor::FollowHabit(const std::string& scene)
{
    for (const Habit& habit : Habits()) {
        if ((!habit.scene.empty() && habit.scene != scene) || (habit.errand && *habit.errand != errand))
            continue;
        const auto place = PlaceOf(habit.control);
        const auto* button = place ? Find(habit.control)->Get<MainButton>() : nullptr;
        if (!place || (button && !button->IsEnabled()))
            continue;
        Trace(habit.control.name);
        if (habit.note)
            diary.Note(habit.note);
        Touch(*place);
        if (habit.isEnd) {
            errand = Errand::None;
            ++errandsDone;
        }
        return true;
    }
    return false;
}

void Survivor::LetBoardPlay() const
{
    auto* manager = Puzzle::PuzzleManager::Instance();
    if (!manager || !manager->play)
        return; // It is still coming, or has gone before its screen.
    if (!manager->play->isAutoPlay && manager->play->session->isPlaying)
        manager->ChangeAutoMode(true);
}

/// No step of the tutorials is ever lost.
void Survivor::NoteProgress()
{
    const auto done =
        static_cast<std::uint32_t>(root.GetContainer().Resolve<ITutorialUtil>().GetTutorialProgressData());
    EXPECT_GE(done, progress) << "steps are lost"; // Later ones weigh more.
    if (done != std::exchange(progress, done))
        diary.Note("progress " + std::to_string(done));
}

} // namespace k7n
