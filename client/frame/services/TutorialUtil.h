#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/System.h"

#include <cstdint>

namespace k7n {

/// The steps of the tutorials, each a bit that is set once the player has done it.
enum class TutorialProgress : std::int32_t
{
    None = 0,
    UserCreate = 1,
    SrCardSelect = 2,
    PrologueB = 4,
    FirstPuzzleTutorial = 8,
    PrologueC = 16,
    OpeningMovie = 32,
    FirstHalfTutorial = 60,
    InitializeTutorialClear = 64,
    FirstHomeTutorialClear = 128,
    GachaTutorialClear = 256,
    PuzzleTerminalTutorialClear = 512,
    SecondPuzzleTutorialClear = 1024,
    PrologueD = 2048,
    SecondHomeTutorialClear = 4096,
    BeginnerMissionTutorialClear = 8192,
    SecondTutorialEnd = 16384,
    SecondHalfTutorial = 32704,
    AllTutorial = 32764
};
constexpr bool HasAll(TutorialProgress value, TutorialProgress wanted)
{
    return (static_cast<int>(value) & static_cast<int>(wanted)) == static_cast<int>(wanted);
}

/// How far the player is in the tutorials, and what plays them. Without it, all of them count as done.
class ITutorialUtil : public engine::Object
{
public:
    virtual TutorialProgress GetTutorialProgressData() { return TutorialProgress::AllTutorial; }
    /// Counts the steps up to this one as done; the other takes steps away again.
    virtual void SetTutorialProgress(TutorialProgress /*steps*/) {}
    virtual void RemoveTutorialProgress(TutorialProgress /*steps*/) {}
    virtual bool ShouldReadTutorialSlides(TutorialSlideCode) { return false; }
    virtual bool ShouldPlayGuildTutorial() { return false; }
    virtual bool IsPlayingGuidedTutorialMode() { return false; }
    virtual bool HasSecondPuzzleTutorialClear() { return true; }
    /// The introduction of the spin mode; it opens the mode's lobby when it ends.
    virtual void PlaySpinTutorialStory() {}
};

/// Wipes what this device keeps of the current player.
class IDeleteUserUtil : public engine::Object
{
public:
    virtual void DeleteUser() {}
};

} // namespace k7n
