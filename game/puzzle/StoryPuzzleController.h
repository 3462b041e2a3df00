#pragma once

#include "client/frame/services/StoryPlayer.h"
#include "game/puzzle/rules/play/Play.h"

#include <map>
#include <string>
#include <vector>

namespace engine {
class Canvas;
class CanvasGroup;
class Node;
} // namespace engine

namespace k7n {
class AudioManager;
} // namespace k7n

namespace k7n::Puzzle {

/// Tells short stories in the middle of a puzzle. The board stands still meanwhile, the music goes on.
class StoryPuzzleController : public engine::Component
{
    COMPONENT(StoryPuzzleController)

public:
    using Files = std::map<int, std::string>; ///< By the numbers that the stage's chapters name.
    /// What can't be loaded is left out.
    Task<> Init(const Files& files, std::string voiceCueSheetName);
    /// Ends when the board plays again; at once for a story that there isn't.
    Task<> Play(k7n::Puzzle::Play& play, int storyNo);
    bool IsPlaying() const { return isPlaying; }

private:
    Task<> Load(int number, std::string file, std::string voiceCueSheetName);
    Task<> PlayStoryTransition(bool isOn);
    void ShowPuzzleOnlyParts(bool value);

    Inject<AudioManager> audio;
    engine::Inject<IStoryStages> storyStages;
    Ref<engine::Node> storyCanvas;
    Ref<engine::CanvasGroup> storyTransition;
    Ref<engine::Canvas> sessionBar; ///< The song goes on: its bar lies above the story.
    std::vector<Ref<engine::Node>> puzzleOnlyParts;
    std::vector<engine::Vec2> puzzleOnlyPartsScales; ///< That they had before the story.

    Ref<IStoryController> storyController;
    std::map<int, Own<ScriptResource>> storyScriptDict;
    bool isPlaying = false;
};

} // namespace k7n::Puzzle
