#pragma once

#include "client/frame/Mvp.h"
#include "client/master/SystemTables.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Missions.h"
#include "schema/enums/System.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace k7n {

class PopUpContainer;
namespace Tutorial {
class TutorialSlideView;
}

/// The steps of the tutorials, each a bit that is set once the player has done it.
enum class TutorialProgress : std::int32_t
{
    None = 0,
    UserCreate = 1,
    SrCardSelect = 2,
    TemporaryUserRegister = 3,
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
constexpr TutorialProgress operator|(TutorialProgress a, TutorialProgress b)
{
    return static_cast<TutorialProgress>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr TutorialProgress Without(TutorialProgress value, TutorialProgress removed)
{
    return static_cast<TutorialProgress>(static_cast<int>(value) & ~static_cast<int>(removed));
}
constexpr bool HasAll(TutorialProgress value, TutorialProgress wanted)
{
    return Without(wanted, value) == TutorialProgress::None;
}

/// The screen, or its moment, that asks for its guided tutorial.
enum class GuidedTutorialScene : std::int32_t
{
    Home = 1, ///< Once it has settled, and each time it is shown again.
    GachaHome = 2,
    GachaResult = 3,
    PuzzleTerminal = 5,
    StageSelect = 6,
    SupportSelect = 7,
    TeamSelectFirst = 8, ///< Opened; the next one: shown again.
    TeamSelect = 9,
    CardSelector = 10,
    PuzzleResult = 11, ///< After its animation.
    SpinTop = 12,
    SpinSelectFirst = 13,
    SpinSelect = 14,
    SpinCardSelector = 15,
    BeginnerMission = 16,
    CardEnhanceStatus = 17,
    CardEnhanceCardLv = 18,
    CardEnhanceStoryLv = 19,
    CardEnhanceSkillLvBeforeSlide = 20,
    CardEnhanceSkillLvAfterSlide = 21,
    CardEnhanceRevision = 22,
    CardEnhanceLimitBreak = 23,
    PersonalSongUnlockPopUp = 24
};

/// A step of the guided tutorials.
enum class GuidedTutorialState : std::int32_t
{
    HomeExplain = 1,
    HomeGacha = 2,
    GachaTop = 3,
    GachaResult = 4,
    GachaReturn = 5,
    HomePuzzle = 6,
    PuzzleTerminal = 7,
    StageSelect = 8,
    SurpportSelect = 9,
    TeamSelect = 10,
    TeamSelectChange = 11,
    PuzzleResult = 12,
    HomeSpin = 13,
    SpinTopExplain = 14,
    SpinCardSelect = 15,
    SpinStaffSelect = 16,
    SpinOtherStaffSelect = 17,
    FirstPuzzleTutorialStep1 = 18,
    FirstPuzzleTutorialStep2 = 19,
    FirstPuzzleTutorialStep3 = 20,
    FirstPuzzleTutorialExplain = 21,
    FirstPuzzleTutorialMission1AfterStartPuzzle = 22,
    FirstPuzzleTutorialMission2 = 23,
    FirstPuzzleTutorialMission3 = 24,
    SecondHomeExplain = 25,
    CardEnhanceStatusExplain = 26,
    CardEnhanceCardLvExplain = 27,
    CardEnhanceStoryLvExplain = 28,
    CardEnhanceSkillLvExplainBeforeSlide = 29,
    CardEnhanceSkillLvExplainAfterSlide = 30,
    CardEnhanceRevisionExplain = 31,
    CardEnhanceLimitBreakExplain = 32,
    PersonalSongUnlockPopUpExplain = 33
};

/// How far the player is in the tutorials, and what plays them.
class ITutorialUtil : public engine::Object
{
public:
    using Action = Delegate<void()>;

    // What is done. It is kept on this device.

    virtual TutorialProgress GetTutorialProgressData() = 0;
    virtual void SaveTutorialProgress(TutorialProgress steps) = 0;
    virtual void RemoveTutorialProgress(TutorialProgress steps) = 0;
    /// Counts all steps up to this one as done, and no others.
    virtual void SetTutorialProgress(TutorialProgress lastStep) = 0;
    virtual bool HasSecondPuzzleTutorialClear() = 0;
    virtual bool HasOpeningMovie() = 0;
    /// Tells the game server of a step. The steps count as done once it has accepted; then comes `afterApi`.
    virtual void PosTutorialProgressCheckAPI(TutorialProgressCode code, TutorialProgress steps,
                                             Action afterApi = {}) = 0;

    // The road from the names to a complete account. Each step goes on to the next by itself.

    /// True when the game server has accepted the step; otherwise nothing has changed.
    virtual Task<bool> SetPlayerName(std::string userName, std::string heroinName) = 0;
    virtual Task<bool> SetCharacterId(CharacterId) = 0;
    struct PlayerNames
    {
        std::string userName;
        std::string heroinName;
    };
    /// What was entered, until the account is complete and the player's data hold it.
    virtual PlayerNames GetPlayerNames() = 0;
    /// Opens the choice of the first card. `onCancel` is called when the player doesn't get there.
    virtual Task<> ResumeSrCardSelect(Action onCancel) = 0;
    /// Goes on with the first step that isn't done yet.
    virtual Task<> ResumeFirstHalfTutorialProcess(Action onCancel = {}) = 0;
    /// Completes the account without any further step.
    virtual void SkipTutorial(Action onCancel = {}) = 0;
    /// What the stories of that road show and play.
    virtual Task<std::vector<std::string>> GetTutorialScriptResourceFileList() = 0;
    virtual void PlayPrologueD() = 0;
    /// The introduction of the spin mode; it opens the mode's lobby when it ends.
    virtual void PlaySpinTutorialStory() = 0;

    // Guided tutorials lead through a screen, tap by tap.

    /// Some guided tutorial is still due on the screen that is open.
    virtual bool ShouldPlayGuildTutorial() = 0;
    virtual bool ShouldPlaySpinTutorial() = 0;
    virtual bool IsPlayingGuidedTutorialMode() = 0;
    /// While makers try something out, none plays.
    virtual void SetIsDebugMode(bool isDebug) = 0;
    /// Plays what is due on a screen, if anything is, on top of `parent`.
    virtual void PlayGuildTutorial(GuidedTutorialScene, engine::Node* parent,
                                   PopUpContainer* popUpContainer = nullptr, Action endCallback = {}) = 0;
    /// One step of the first puzzle. Its extra button calls `openTutorialSlide`.
    virtual void PlayPuzzleTutorialStep(engine::Node* parent, GuidedTutorialState, Action endCallback,
                                        Action openTutorialSlide = {},
                                        PopUpContainer* popUpContainer = nullptr) = 0;
    /// The screen says that what the step asked for is done.
    virtual void SetExternalScriptIsCompleted() = 0;

    // Slides explain a feature at its first use.

    struct SlideOptions
    {
        bool isOpenPlayingTutorialMode = false; ///< Also when they were read, or a guided tutorial is due.
        bool shouldPostTutorialSlideAPI = true; ///< They count as read once they are closed.
        bool isForceShowCloseBtn = false;       ///< On every page, not on the last one only.
        std::optional<engine::CompletionSource<>> utc{}; ///< Completed when they are closed.
    };
    virtual bool ShouldReadTutorialSlides(TutorialSlideCode) = 0;
    /// None when there is nothing to show.
    virtual Tutorial::TutorialSlideView* OpenTutorialSlide(TutorialSlideCode, PopUpContainer* popUpContainer,
                                                           SlideOptions) = 0;
    Tutorial::TutorialSlideView* OpenTutorialSlide(TutorialSlideCode code, PopUpContainer* popUpContainer)
    {
        return OpenTutorialSlide(code, popUpContainer, {});
    }
    /// Ends when the player has closed them; at once when there is nothing to show.
    Task<> ReadTutorialSlide(TutorialSlideCode code, PopUpContainer* popUpContainer, SlideOptions options)
    {
        // Only the slides may hold the way to the end, so that whoever waits goes with them.
        const engine::CompletionSource<> closed;
        options.utc = closed;
        return OpenTutorialSlide(code, popUpContainer, std::move(options)) ? closed.GetTask() : Task<>();
    }
    /// Slides of a caller's own, with one of them at least. Nobody is told that they were read.
    virtual void OpenSlides(std::vector<TutorialSlideData> slides, PopUpContainer* popUpContainer,
                            SlideOptions options) = 0;
    /// What explains a beginner's mission. Given an `onStart`, a button leads there. False for a mission
    /// without slides.
    virtual bool OpenMissionSlides(MissionId, PopUpContainer* popUpContainer, Delegate<void()> onStart) = 0;
    /// Counts a feature's slides as read without showing them.
    virtual Task<> PostTutorialSlideAPI(TutorialSlideCode) = 0;
};

/// Wipes what this device keeps of the current player.
class IDeleteUserUtil : public engine::Object
{
public:
    /// With his account: this device plays as nobody from now on.
    virtual void DeleteUser() = 0;
    /// Another player has come: forgets all that was kept of the one before, in memory and in the store.
    virtual void ForgetPlayer() = 0;
};

} // namespace k7n
