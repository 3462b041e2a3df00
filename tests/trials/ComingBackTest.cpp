/*
 * Goes through the screens of the menus with a player who has a lot, and checks that a trip to the
 * crystal shop changes nothing on them. On each screen, chosen controls are touched or dragged,
 * then the screen is looked at twice, left, entered again and looked at once more. What differs is
 * reported together with the touches that led there. The choices come from one random generator
 * and from counts that live as long as the test, so a later screen depends on what was done on the
 * earlier ones.
 */
#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/PopUp.h"
#include "client/ui/TouchBlock.h"
#include "engine/ui/Pointer.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/messages/Cheats.h"
#include "tests/harness/Sanitizers.h"
#include "tests/harness/Setting.h"
#include "tests/play/GameTest.h"
#include "tests/play/Menus.h"
#include "tests/trials/ScreenLook.h"

#include <algorithm>
#include <iostream>
#include <random>

using namespace k7n;
using namespace engine;

namespace {

/// Somebody who begins something on each screen, is led elsewhere, comes back and goes on.
///
/// K7N_STEPS=40 K7N_SEED=7 build/tests/trials/test_trials --gtest_filter=ComingBack* does so for longer, and
/// K7N_START=ProfileScene on one screen and those behind it only. With K7N_ALL=1, it goes on after a fault.
class ComingBackTest : public GameTest
{
protected:
    ComingBackTest()
        : GameTest({.catalogueLength = 150, .seed = Seed(), .clock = DateTime::FromDate(2026, 12, 24, 12)},
                   {.drawing = App::Drawing::OnDemand}),
          random(Seed())
    {
    }
    // Static, because the base class needs it before any member exists. The same number goes to
    // GameTest and to the random choices here.
    static std::uint32_t Seed() { return static_cast<std::uint32_t>(Setting("K7N_SEED", 7)); }

    /// Somebody with much to scroll through.
    void MakeRich()
    {
        Send(engine::New<CheatCharacterCardAPI>(
            CheatCharacterCardInParam{.CardGiveCount = 2, .IsAllCardComplete = true}));
        CheatItemCountInParam items{.ItemCount = 50};
        for (const MstItem& item : Service<ITable>().MstItemTable->All()) {
            const auto id = static_cast<std::uint32_t>(item.ItemId);
            if (id >= 6 && id <= 81)
                items.ItemIds.push_back(item.ItemId);
        }
        Send(engine::New<CheatItemCountAPI>(items));
    }

    void GoHome()
    {
        Service<IErrorManager>().CloseAllErrorWin();
        Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
        WaitForScene("HomeScene", 30);
        Wait(1);
    }

    /// From one screen on, wherever what is touched leads.
    void Visit(const Way& way, int steps)
    {
        SCOPED_TRACE(way.scene);
        // Starts anew with each screen, so that a report tells only the touches since it was
        // opened.
        done = {way.scene};
        way.open();
        WaitForScene(way.scene, 30);
        Wait(2);
        for (int step = 0; step < steps && (!HasFailure() || isThorough); ++step) {
            // Three changes at least. If a window is open then, up to twelve more may close it, 15
            // in all; when that doesn't help, the visit ends without a further trip.
            for (int changes = 0; changes < 3 || (changes < 15 && IsWindowOpen()); ++changes)
                ChangeSomething();
            if (IsWindowOpen())
                return;
            if (!CanBeLeft())
                return;
            LeaveAndComeBack();
        }
    }

private:
    void ChangeSomething()
    {
        const auto controls = ReachableControls(app, true);
        if (controls.empty())
            return Wait(1);
        const ReachableControl* least = nullptr;
        // Three draws, which may hit the same control twice. The least touched wins, and the
        // earlier one on a tie: with counts of 4, 1 and 1 it is the second. A name not seen before
        // counts as 0.
        for (int i = 0; i < 3; ++i) {
            const ReachableControl& candidate = controls[random() % controls.size()];
            if (!least || touched[candidate.name] < touched[least->name])
                least = &candidate;
        }
        ++touched[least->name];
        done.push_back(least->name);
        Input& input = Input::Get();
        input.PointerDown(0, least->place);
        Wait(0.05);
        if (random() % 4 == 0) { // A list scrolls.
            done.back() += ", dragged up";
            for (int i = 1; i <= 6; ++i) {
                // Six moves of 40 end at 240, which is where the finger is lifted below.
                input.PointerMove(0, least->place + Vec2{0, 40.0F * static_cast<float>(i)});
                Wait(0.03);
            }
            Wait(0.2);
            input.PointerUp(0, least->place + Vec2{0, 240});
        } else {
            input.PointerUp(0, least->place);
        }
        Wait(1);
    }

    /// What a screen has opened goes with it, and belongs to something that the player hasn't ended.
    bool IsWindowOpen()
    {
        for (const auto& scene : app.Scenes().Scenes()) {
            for (const auto& root : scene->Roots()) {
                for (const PopUpContainer* stack : root->AllInChildren<PopUpContainer>(true)) {
                    const auto& windows = stack->PopUps();
                    // A place in the stack may be empty, and a root pop-up doesn't count as a
                    // window.
                    if (std::ranges::any_of(
                            windows, [](const auto& window) { return window && !window->GetIsRootPopUp(); }))
                        return true;
                }
            }
        }
        return false;
    }

    /// Plays and stories have ways of their own to go on, the title begins anew, and from some nobody is led
    /// elsewhere.
    bool CanBeLeft()
    {
        static constexpr std::string_view Others[]{
            "Title", "Puzzle",          "SpinScene",   "SpinResult",  "Story",   "Gacha",  "Info",
            "Help",  "AgeVerification", "FriendPopup", "CrystalShop", "Jukebox", "Option", "StaminaRecovery"};
        // Exceptions to the beginnings above: "PuzzleMap" begins with "Puzzle", but can be left
        // all the same.
        static constexpr std::string_view Still[]{"PuzzleMap",     "StorySelect",          "StoryTeamSelect",
                                                  "StoryBookmark", "StoryCharacterSelect", "GachaHome",
                                                  "GachaHistory"};
        // Comes before the controls are looked up, since an error window could lie over them.
        Service<IErrorManager>().CloseAllErrorWin();
        Wait(1);
        const auto startsWithAny = [](const std::string& name, auto& starts) {
            return std::ranges::any_of(starts, [&](auto start) { return name.starts_with(start); });
        };
        for (const auto& name :
             {HistoryManager::GetActualSingleSceneName(), HistoryManager::GetLastLoadedSceneName()}) {
            if (startsWithAny(name, Others) && !startsWithAny(name, Still))
                return false;
        }
        const auto controls = ReachableControls(app);
        // Control names are made of scene and node, so the slash makes the whole node name count.
        const bool isLookingOnly = std::ranges::any_of(controls, [](const auto& control) {
            return control.name.ends_with("/PreviewBackButton") || control.name.ends_with("/ShowButton");
        });
        return HistoryManager::IsSceneLoadEnd() && !controls.empty() && !isLookingOnly;
    }

    ScreenLook LookAndListen(const std::string& screen)
    {
        ScreenLook look = LookAt(app, screen);
        const auto* music = Service<AudioManager>().CurrentMusic();
        // Music has no place on the screen. With the same empty place in each look, only the name
        // of the cue decides.
        look.push_back({"music: " + (music ? music->CueName : "none"), {}});
        return look;
    }

    void LeaveAndComeBack()
    {
        constexpr double Trip = 3;
        const std::string front = HistoryManager::GetLastLoadedSceneName();
        const auto screens = HistoryManager::GetCurrentAdditiveSceneNameList();
        if (front == "HomeScene")
            return; // It tells something new each time.
        const ScreenLook earlier = LookAndListen(front);
        // As long as the wait after the return, so that what changes within such a time shows up
        // before the trip already.
        Wait(Trip);
        const ScreenLook before = LookAndListen(front);

        Service<SceneLoaderManager>().OpenCrystalShopScene({});
        WaitForScene("CrystalShopHome", 30);
        Wait(0.5);
        // The task is kept here and asked until it is done; only then is it worth waiting for the
        // screen.
        const Task<> back = HistoryManager::ReturnScene();
        WaitUntil(
            "the way back", [&] { return back.IsDone(); }, 30);
        WaitForScene(front, 30);
        Wait(Trip);
        EXPECT_EQ(HistoryManager::GetCurrentAdditiveSceneNameList(), screens);
        // A block that the trip left behind would keep the count above 0.
        EXPECT_EQ(TouchBlock::Instance().Count(), 0);
        Compare(earlier, before, LookAndListen(front));
        ++trips;
    }

    /// What comes and goes by itself tells nothing.
    void Compare(const ScreenLook& earlier, const ScreenLook& before, const ScreenLook& after)
    {
        std::string differences;
        for (const SeenThing& thing : before) {
            // Only what both looks before the trip had in common can be missed. A text that was
            // there in just one of them may stay away.
            if (Shows(earlier, thing) && !Shows(after, thing))
                differences += "\n  gone: " + thing.what;
        }
        for (const SeenThing& thing : after) {
            // One earlier look is enough to make a thing known. A toggle that was on and comes
            // back off gives two lines: its "on" is gone and its "off" is new.
            if (!Shows(earlier, thing) && !Shows(before, thing))
                differences += "\n  new: " + thing.what;
        }
        if (differences.empty())
            return;
        std::string story;
        for (const std::string& action : done)
            story += "\n  " + action;
        // Doesn't end the test by itself: the loops in Visit and in the test decide, by
        // isThorough, whether to go on.
        ADD_FAILURE() << "after" << story << "\nthe player comes back to another screen:" << differences;
    }

protected:
    int trips = 0;
    const bool isThorough = Setting("K7N_ALL", 0) != 0;

private:
    std::mt19937 random;
    // By scene and node name, and kept from screen to screen, so that controls touched seldom go
    // first throughout the run.
    std::map<std::string, int> touched;
    std::vector<std::string> done; ///< Since the screen was opened.
};

} // namespace

TEST_F(ComingBackTest, FindsEverythingAsItWas)
{
    Start("UiGallery");
    LogIn();
    SkipTutorials();
    SeeNews();
    MakeRich();
    const char* start = std::getenv("K7N_START");
    // The number of rounds on each screen, every one with its changes and a trip. Under sanitizers
    // one has to do, unless K7N_STEPS says otherwise.
    const int steps = Setting("K7N_STEPS", HasSanitizers ? 1 : 2);
    for (const Way& way : Menus(Service<SceneLoaderManager>())) {
        if (start && start != std::string_view(way.scene))
            continue;
        // Each screen is opened from home, whatever the visit before has left open.
        GoHome();
        Visit(way, steps);
        if (HasFailure() && !isThorough)
            break;
    }
    std::cout << "came back " << trips << " times\n";
}
