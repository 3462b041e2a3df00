/*
 * Drives a new player's evening from registration to the last menu and holds the helpers that its
 * chapters share. Each chapter starts on the screen where the one before it stopped, so a shorter
 * run can only drop chapters from the end. The helpers find out where they are from the last
 * loaded scene name and from which nodes are visible, then tap, wait and look again. Loops that
 * tap their way forward are capped, so a screen that never changes cannot hold up the run forever.
 */
#include "tests/evening/Evening.h"

#include "client/frame/HistoryManager.h"
#include "engine/core/Seed.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Pointer.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "tests/harness/Sanitizers.h"

#include <cstdio>

namespace k7n {

namespace {

// Carries two opposite corners through the node's transform. The result bounds the node as long as
// it is neither turned nor mirrored.
engine::Rect PlaceOnScreen(const engine::Node& node)
{
    const engine::Rect rect = node.LocalRect();
    const engine::Vec2 low = engine::LocalToScreen(node, rect.Min());
    const engine::Vec2 high = engine::LocalToScreen(node, {rect.Right(), rect.Top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Both sides must be greater than zero, so rectangles that merely share an edge don't count.
bool AreOverEachOther(const engine::Node& one, const engine::Node& other)
{
    const engine::Rect both = PlaceOnScreen(one).Intersection(PlaceOnScreen(other));
    return both.width > 0 && both.height > 0;
}

} // namespace

/// A few files stand for all that a new player downloads on the way.
Evening::Evening() : GameTest({.catalogueLength = 150, .clock = engine::DateTime::FromDate(2026, 12, 24, 19)})
{
    engine::RepeatSeeds(1);
}

void Evening::Play(std::size_t chapters)
{
    constexpr void (Evening::*All[])() = {
        &Evening::Register,       &Evening::ChoosePartner,    &Evening::PlayPrologue, &Evening::ComeHome,
        &Evening::DrawFirstCards, &Evening::PlaySecondPuzzle, &Evening::EndTutorials, &Evening::PlayFreely,
        &Evening::PlayReel,       &Evening::CollectRewards,   &Evening::GrowCards,    &Evening::ReadMainStory,
        &Evening::DrawMoreCards,  &Evening::TakeATour};
    // The default of 100 is cut down to the 14 entries, while Play(3) stops after the prologue.
    for (std::size_t i = 0; i < std::min(chapters, std::size(All)); ++i)
        (this->*All[i])();
}

void Evening::Look(const std::string& name, double seconds)
{
    Wait(seconds);
    char number[8];
    // Leading zeros keep the pictures sorted in the order of play: 001-, then 002-, and 012- for
    // the twelfth.
    std::snprintf(number, sizeof number, "%03d-", ++pictures);
    if (!HasSanitizers) // Other tests draw nearly all of these screens.
        Screenshot(number + name);
}

void Evening::GoOnTo(const std::string& scene)
{
    std::string last;
    for (int i = 0; i < 40 && last != scene; ++i) {
        Wait(1.5);
        const std::string now = HistoryManager::GetLastLoadedSceneName();
        // A scene on the way gets one picture while it stays in front. The scene that is sought
        // gets none, since callers take their own.
        if (now != scene && now != last)
            Look(now, 1);
        last = now;
        // Leaves without a tap, as the loop ends once last equals scene. A touch here could
        // already set off something on the new screen.
        if (now == scene)
            continue;
        if (IsVisible("GachaAnimationScene/SkipButton"))
            Tap("GachaAnimationScene/SkipButton");
        else
            Touch(Beside);
    }
    WaitForScene(scene);
}

void Evening::Visit(const std::string& button, const std::string& scene, Where where)
{
    Tap(button, where);
    WaitForScene(scene, 30, where);
    Wait(1);
    // Comes before the picture, so that the picture shows the screen itself and not a lesson on
    // top of it.
    ReadLessons();
    Look(scene);
}

void Evening::ReadLessons()
{
    constexpr int MostPages = 20;
    for (int page = 0; page < MostPages; ++page) {
        if (IsVisible("Slides")) {
            Look("lesson");
            // Three slides take two taps on NextBtn and then one on CloseBtn, once no next button
            // is visible.
            Tap(IsVisible("Buttons/NextBtn") ? "Buttons/NextBtn" : "Buttons/CloseBtn");
        } else if (IsVisible("GuidedStep")) {
            Look("guided");
            Touch(Beside);
        } else {
            return;
        }
        Wait(1);
    }
    FAIL() << "the lessons don't end";
}

void Evening::Back(const std::string& scene, Where where)
{
    Tap("BackButton", where);
    WaitForScene(scene, 10, where);
    Wait(0.5);
}

void Evening::FollowGuide()
{
    constexpr double Silence = 5;
    constexpr int MostSteps = 40;
    int steps = 0;
    // Each guided step sets the silence back to zero, so only 20 empty looks in a row, a quarter
    // of a second apart, end the loop.
    for (double silent = 0; silent < Silence;) {
        if (!IsVisible("GuidedStep")) {
            Wait(0.25);
            silent += 0.25;
            continue;
        }
        silent = 0;
        Look(HistoryManager::GetLastLoadedSceneName() + "-guided", 1.3);
        ASSERT_LT(++steps, MostSteps) << "the guide doesn't go on";
        ExpectGuideBesideWhatSheShows();
        const engine::Node* target = Find("GuidedStep/Target");
        // A step without a target only talks, and a touch beside everything moves it on.
        Touch(target ? engine::LocalToScreen(*target, target->LocalRect().Center()) : Beside);
        Wait(0.5);
    }
}

void Evening::ExpectGuideBesideWhatSheShows()
{
    for (const char* part : {"GuidedStep/Target", "GuidedStep/Subject"}) {
        for (const char* words : {"GuidedStep/Speech1", "GuidedStep/Speech2"}) {
            if (IsVisible(part) && IsVisible(words))
                EXPECT_FALSE(AreOverEachOther(*Find(part), *Find(words)))
                    << "the guide covers what she shows";
        }
    }
}

void Evening::PlayPuzzle()
{
    const auto isOver = [this] {
        // Some puzzles end on a result page, others go straight on to the next scene and take
        // their manager with them.
        return !Puzzle::PuzzleManager::Instance() || IsVisible("ResultParent/NextButton");
    };
    for (int second = 0; second < 400 && !isOver(); ++second) {
        // isOver has just seen the manager, so it exists here. It may be gone after the Wait
        // below, which is why it is fetched anew in each round.
        const auto& play = Puzzle::PuzzleManager::Instance()->play;
        if (play && !play->isAutoPlay && play->session->isPlaying)
            Puzzle::PuzzleManager::Instance()->ChangeAutoMode(true);
        if (play && play->spSkill->CanActivate())
            play->spSkill->ActivateSpSkill().Forget();
        Touch(FindWayOn().value_or(Beside));
        Wait(1);
    }
    ASSERT_TRUE(isOver()) << "the puzzle never ends";
}

void Evening::ReadStory()
{
    constexpr int MostTaps = 600;
    bool hasChosen = false;
    for (int i = 0; i < MostTaps && HistoryManager::GetLastLoadedSceneName() == "StoryScene"; ++i) {
        if (IsVisible("Choices/First")) {
            // exchange returns the old value, so only the first choice of a story gets a picture.
            if (!std::exchange(hasChosen, true))
                Look("story-choice", 1);
            Tap("Choices/First");
        } else {
            Touch(Beside);
        }
        Wait(0.4);
    }
    EXPECT_NE(HistoryManager::GetLastLoadedSceneName(), "StoryScene") << "the story never ends";
}

void Evening::SeeResult()
{
    Look("result", 3);
    Tap("ResultParent/NextButton");
    Wait(2);
    if (IsVisible("EventNextButton")) {
        Look("result-event");
        Tap("EventNextButton");
    }
    // Stops with OkButton in view but untapped: the caller decides whether to leave or play again.
    SeeGifts("PuzzleScene", "LastButtons/OkButton");
    Look("result-cards");
}

void Evening::SeeGifts(const std::string& scene, const std::string& control)
{
    constexpr int MostWindows = 10;
    std::string last = scene;
    for (int window = 0; window < MostWindows; ++window) {
        Wait(6);
        const std::string now = HistoryManager::GetLastLoadedSceneName();
        if (now != std::exchange(last, now) && now != scene)
            Look(now);
        // Both are needed, because the scene can be in front again before its control is shown.
        if (now == scene && IsVisible(control))
            break;
        Touch(Beside);
    }
}

/// Where the button is that goes on, if any.
std::optional<engine::Vec2> Evening::FindWayOn() const
{
    for (const char* name : {"CloseBtn", "NextBtn", "OkBtn", "OkButton"}) {
        if (engine::Node* node = Find(name))
            return engine::LocalToScreen(*node, {});
    }
    return {};
}

} // namespace k7n
