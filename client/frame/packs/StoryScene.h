#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Values.h"
#include "schema/enums/Stories.h"

#include <string>

namespace k7n {

/// Which part of a tutorial a story belongs to.
enum class TutorialStoryType : std::int32_t
{
    NotTutorial = 0,
    PrologueTutorial = 1,
    SpinTutorial = 2
};

} // namespace k7n

/// What a story is played with.
namespace k7n::Story {

/// One section of a story.
struct StoryIdentifier
{
    StoryTypeCode Type{};
    StoryTargetBaseId Thread{};     ///< Or the character; 0 for cards and events.
    StoryTargetChapterId Chapter{}; ///< Or the card, or the event.
    StoryTargetSectionNo Section{};

    /// It names none: tutorials belong to no list.
    bool IsDefault() const { return *this == StoryIdentifier(); }
    bool operator==(const StoryIdentifier&) const = default;
};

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
