#pragma once

#include "client/frame/services/Stories.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Values.h"

#include <string>

/// What a story is played with.
namespace k7n::Story {

struct StorySceneDataPack
{
    StoryIdentifier Identifier;
    std::string FileName; ///< The script.
    bool IsPlayVoice = true;
    Delegate<void()> StoryEndCallback; ///< In place of going back to the screen before.
    k7n::TutorialStoryType TutorialStoryType{};
    StoryCommandId BookmarkCommandId = StoryCommandId::None;
    engine::Dictionary<engine::Text, int> Choices; ///< That were made on the way to the bookmark.
    bool IsCallReadAPIAtEnd = true;                ///< Its end is reported, if it is the first time.
    bool IsPuzzleStory = false;                    ///< A puzzle belongs to the section,
    bool IsSkipPuzzle = false;                     ///< and is left out.
    bool HasRead = false;
    k7n::PuzzleStoryStatus PuzzleStoryStatus = k7n::PuzzleStoryStatus::BeforePuzzle;
    bool IsTeamSelectUISet = false; ///< The story has led to its puzzle, and only its place is shown.
};

} // namespace k7n::Story
