/*
 * Loads the stories of a stage ahead, and on request puts one in the place of the puzzle and then
 * brings the puzzle back. Init has to come before Play, as it creates the story controller and
 * fills the map in which Play looks up the number. Play waits for the board to stand still, and
 * the transition then swaps the two behind a cover.
 */
#include "game/puzzle/StoryPuzzleController.h"

#include "client/assets/ResourceManager.h"
#include "client/media/AudioManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/UntilCalled.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/SessionManager.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(StoryPuzzleController, engine::Component, storyCanvas, storyTransition, sessionBar,
                   puzzleOnlyParts)

namespace {

// One transition consists of two such fades, so it takes 0.3 + 0.3 = 0.6 seconds.
constexpr float CoverSeconds = 0.3F;

} // namespace

Task<> StoryPuzzleController::Init(const Files& files, std::string voiceCueSheetName)
{
    if (files.empty())
        co_return;
    // What isn't active doesn't wake up.
    storyCanvas->SetActive(true);
    // The play also begins when a story can't be loaded.
    const engine::Finally end([canvas = storyCanvas] {
        // The guard runs however Init is left, possibly after the canvas has been destroyed during
        // a wait.
        if (canvas)
            canvas->SetActive(false);
    });
    storyController = storyStages->Create(storyCanvas.Get());
    // The loop walks through a copy, because the caller's map may be gone after the first wait.
    for (const auto& [number, file] : Files(files))
        co_await Load(number, file, voiceCueSheetName);
}

Task<> StoryPuzzleController::Load(int number, std::string file, std::string voiceCueSheetName)
{
    const std::string name = file + ".k7nscript";
    constexpr int attempts = 2;
    for (int i = 0; i < attempts; ++i) {
        const auto script = co_await ResourceManager::LoadAsync<ScriptResource>(name, DestroyToken());
        // The controller may vanish during the wait. A script that isn't there isn't asked for
        // again; the second attempt is for one that came but couldn't be read.
        if (!storyController || !script)
            co_return;
        if (co_await storyController->LoadPuzzleStory(script, voiceCueSheetName) ==
            StoryLoadStatus::Success) {
            storyScriptDict[number] = script;
            co_return;
        }
        engine::LogWarning("a puzzle's story can't be read: " + file);
        ResourceManager::Discard<ScriptResource>(name); // A damaged file comes anew.
    }
}

Task<> StoryPuzzleController::Play(k7n::Puzzle::Play& thePlay, int storyNo)
{
    const auto script = storyScriptDict.find(storyNo);
    if (script == storyScriptDict.end())
        engine::LogError("data is not found");
    if (script == storyScriptDict.end() || isPlaying)
        co_return;
    const Ref<k7n::Puzzle::Play> play = &thePlay;
    isPlaying = true;
    // A story asked for before the session runs waits here. A finished session ends the wait too,
    // as it would otherwise last for ever.
    co_await engine::WaitUntil(
        [play] { return !play || play->session->isPlaying || play->session->isFinished; }, DestroyToken());
    // If the board doesn't grant the story, everything in this block is left out and only the flag
    // is cleared.
    if (co_await play->board->WaitForStartStory(PuzzleStatus::story, DestroyToken())) {
        play->screen->AllowToPlayVoice(false);
        audio->StopAllSEs(CoverSeconds);
        audio->StopAllVoices(CoverSeconds);
        co_await PlayStoryTransition(true);
        play->timers->Pause();
        co_await engine::UntilCalled([&](engine::Delegate<void()> end) {
            storyController->PlayPuzzleStory(script->second, std::move(end)).Forget();
        });
        audio->SwitchVolumeType(VolumeType::Puzzle);
        co_await PlayStoryTransition(false);
        // The board is freed only after the cover is gone, so no piece moves unseen.
        play->board->FinishStory();
        play->screen->AllowToPlayVoice(true);
        play->timers->Resume();
    }
    isPlaying = false;
}

/// The one hides the other while nothing can be seen.
Task<> StoryPuzzleController::PlayStoryTransition(bool isOn)
{
    sessionBar->SetOverrideSorting(true);
    storyTransition->GetNode().SetActive(true);
    co_await engine::Tweens::Fade(storyTransition.Get(), 1, CoverSeconds).Wait(DestroyToken());
    // The cover is opaque at this point, between the fade to 1 and the one to 0.
    storyCanvas->SetActive(isOn);
    ShowPuzzleOnlyParts(!isOn);
    co_await engine::Tweens::Fade(storyTransition.Get(), 0, CoverSeconds).Wait(DestroyToken());
    storyTransition->GetNode().SetActive(false);
    // The bar is raised during both transitions, and stays so only while the story is shown.
    sessionBar->SetOverrideSorting(isOn);
}

/// They stay alive, and only take no room.
void StoryPuzzleController::ShowPuzzleOnlyParts(bool value)
{
    // Only new entries get the scale 1, so saved scales survive later calls.
    puzzleOnlyPartsScales.resize(puzzleOnlyParts.size(), {1, 1});
    for (std::size_t i = 0; i < puzzleOnlyParts.size(); ++i) {
        // The scale is saved before it is overwritten: a part at 0.8 is stored as 0.8, shrinks to
        // nothing, and gets 0.8 back. Hiding twice in a row would store the shrunken scale.
        if (!value)
            puzzleOnlyPartsScales[i] = puzzleOnlyParts[i]->Scale();
        puzzleOnlyParts[i]->SetScale(value ? puzzleOnlyPartsScales[i] : engine::Vec2());
    }
}

} // namespace k7n::Puzzle
