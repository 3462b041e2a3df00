#include "tests/evening/Evening.h"

#include "client/frame/HistoryManager.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Pointer.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/rules/session/SessionManager.h"
#include "game/puzzle/rules/skills/SpSkillController.h"

#include <cstdio>
#include <cstdlib>

namespace k7n {

namespace {

/// Where hardly any screen has something to touch.
constexpr engine::Vec2 Beside{60, 450};

engine::App::Settings ScreenSize()
{
    engine::App::Settings settings;
    if (const char* size = std::getenv("K7N_SIZE"))
        std::sscanf(size, "%dx%d", &settings.width, &settings.height);
    return settings;
}

} // namespace

/// A few files stand for all that a new player downloads on the way.
Evening::Evening() : GameTest({.catalogueLength = 150}, ScreenSize()) {}

void Evening::Play(std::size_t chapters)
{
    constexpr void (Evening::*All[])() = {&Evening::Register,       &Evening::ChoosePartner,
                                          &Evening::PlayPrologue,   &Evening::ComeHome,
                                          &Evening::DrawFirstCards, &Evening::PlaySecondPuzzle};
    for (std::size_t i = 0; i < std::min(chapters, std::size(All)); ++i)
        (this->*All[i])();
}

void Evening::Look(const std::string& name, double seconds)
{
    Wait(seconds);
    char number[8];
    std::snprintf(number, sizeof number, "%03d-", ++pictures);
    Screenshot(number + name);
}

void Evening::Touch(engine::Vec2 place)
{
    engine::Input& input = engine::Input::Get();
    input.PointerDown(0, place);
    app.StepFrames(3);
    input.PointerUp(0, place);
    app.StepFrames(2);
}

void Evening::GoOnTo(const std::string& scene)
{
    std::string last = HistoryManager::GetLastLoadedSceneName();
    for (int i = 0; i < 40 && last != scene; ++i) {
        Wait(1.5);
        const std::string now = HistoryManager::GetLastLoadedSceneName();
        if (now != scene && (now != last || i == 0))
            Look(now, 1);
        last = now;
        if (now != scene)
            Touch(Beside);
    }
    WaitForScene(scene);
}

void Evening::FollowGuide()
{
    constexpr double Silence = 3;
    constexpr int MostSteps = 40;
    int steps = 0;
    for (double silent = 0; silent < Silence;) {
        if (!IsVisible("GuidedStep")) {
            Wait(0.25);
            silent += 0.25;
            continue;
        }
        silent = 0;
        Look(HistoryManager::GetLastLoadedSceneName() + "-guided", 1);
        ASSERT_LT(++steps, MostSteps) << "the guide doesn't go on";
        const engine::Node* target = Find("GuidedStep/Target");
        Touch(target ? engine::LocalToScreen(*target, target->LocalRect().Center()) : Beside);
        Wait(0.5);
    }
}

void Evening::PlayPuzzle()
{
    const auto isOver = [this] {
        return !Puzzle::PuzzleManager::Instance() || IsVisible("ResultParent/NextButton");
    };
    for (int second = 0; second < 400 && !isOver(); ++second) {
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
