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
    constexpr void (Evening::*All[])() = {&Evening::Register, &Evening::ChoosePartner,
                                          &Evening::PlayPrologue};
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

void Evening::PlayPuzzle()
{
    const auto isOver = [] { return !Puzzle::PuzzleManager::Instance(); };
    for (int second = 0; second < 400 && !isOver(); ++second) {
        const auto& play = Puzzle::PuzzleManager::Instance()->play;
        if (play && !play->isAutoPlay && play->session->isPlaying)
            Puzzle::PuzzleManager::Instance()->ChangeAutoMode(true);
        if (play && play->spSkill->CanActivate())
            play->spSkill->ActivateSpSkill().Forget();
        engine::Input& input = engine::Input::Get();
        const engine::Vec2 place = FindWayOn().value_or(engine::Vec2{60, 450});
        input.PointerDown(0, place);
        app.StepFrames(2);
        input.PointerUp(0, place);
        Wait(1);
    }
    EXPECT_TRUE(isOver()) << "the puzzle never ends";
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
