/*
 * Declares the one service behind `ITutorialUtil`, from the first steps of a new player to the
 * slides that explain a feature. What ties its parts together is the stored progress record: it is
 * loaded when needed and changed through `Update`, not kept in a member. The members are mainly
 * the injected services, besides a little state that isn't stored.
 */
#pragma once

#include "client/frame/StageData.h"
#include "game/title/TutorialProgressData.h"
#include "schema/messages/Teams.h"

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

// Declarations are enough for the references and injected members below. A source file that calls
// into one of these types has to include its header.
class IAccountUtil;
class IApiManager;
class IErrorManager;
class IGameManager;
class IParamUtil;
class ISceneLoader;
class IStageUtil;
class IStoryUtil;
class ITable;
class ITextUtil;
class IUserData;
class SceneLoaderManager;
struct StoryResources;
struct TutorialSlideData;

/// The steps of the first half are in TutorialFirstHalf.cpp, the guided tutorials in TutorialCatalogue.cpp,
/// the slides in TutorialSlides.cpp.
class TutorialUtil final : public ITutorialUtil
{
public:
    // The steps that are done.
    TutorialProgress GetTutorialProgressData() override;
    // Adds to the stored steps and leaves the others alone. `steps` may join several members.
    void SaveTutorialProgress(TutorialProgress steps) override;
    // Takes away just these steps; later ones that are done stay done.
    void RemoveTutorialProgress(TutorialProgress steps) override;
    // Replaces instead of adding: all steps up to `lastStep` are done afterwards, and the later
    // ones aren't.
    void SetTutorialProgress(TutorialProgress lastStep) override;
    bool HasSecondPuzzleTutorialClear() override;
    bool HasOpeningMovie() override;
    // Reports the step in the background and stores it on success. `afterApi` may be empty; it
    // isn't called if the report fails.
    void PosTutorialProgressCheckAPI(TutorialProgressCode code, TutorialProgress steps,
                                     Action afterApi) override;
    /// The account is complete, and the title screen logs in from now on.
    void SetInitializeTutorialClear();

    // The first half.
    Task<bool> SetPlayerName(std::string userName, std::string heroinName) override;
    PlayerNames GetPlayerNames() override;
    Task<bool> SetCharacterId(CharacterId characterId) override;
    Task<> ResumeSrCardSelect(Action onCancel) override;
    Task<> ResumeFirstHalfTutorialProcess(Action onCancel) override;
    void SkipTutorial(Action onCancel) override;
    Task<std::vector<std::string>> GetTutorialScriptResourceFileList() override;
    void PlayPrologueD() override;
    void PlaySpinTutorialStory() override;
    /// The team of the first puzzle.
    TeamPuzzleInfo GetTutorialTeamPuzzleInfo();
    /// The files behind what a story shows and plays.
    static std::vector<std::string> GetResourceFileNames(const StoryResources& resources,
                                                         const ITable& table);

    // The guided tutorials.
    bool ShouldPlayGuildTutorial() override;
    bool ShouldPlaySpinTutorial() override;
    bool IsPlayingGuidedTutorialMode() override;
    void SetIsDebugMode(bool isDebug) override;
    void PlayGuildTutorial(GuidedTutorialScene scene, engine::Node* parent, PopUpContainer* popUpContainer,
                           Action endCallback) override;
    void PlayPuzzleTutorialStep(engine::Node* parent, GuidedTutorialState state, Action endCallback,
                                Action openTutorialSlide, PopUpContainer* popUpContainer) override;
    void SetExternalScriptIsCompleted() override;

    // The slides.
    bool ShouldReadTutorialSlides(TutorialSlideCode code) override;
    // Returns false and opens nothing if the mission has no slides. With `onStart`, the pop-up
    // gets an extra button that leaves it with this action.
    bool OpenMissionSlides(MissionId mission, PopUpContainer* popUpContainer,
                           Delegate<void()> onStart) override;
    using ITutorialUtil::OpenTutorialSlide;
    // Returns null if nothing was opened, be it that the slides needn't be read, that a guided
    // tutorial comes first or that there are none.
    Tutorial::TutorialSlideView* OpenTutorialSlide(TutorialSlideCode code, PopUpContainer* popUpContainer,
                                                   SlideOptions options) override;
    // Opens the pop-up without asking whether the slides were read, and turns reporting off
    // whatever `options` say.
    void OpenSlides(std::vector<TutorialSlideData> slides, PopUpContainer* popUpContainer,
                    SlideOptions options) override;
    // Reports the slides of this code as read without opening them.
    Task<> PostTutorialSlideAPI(TutorialSlideCode code) override;
    std::vector<TutorialSlideData> GetTutorialSlideData(TutorialSlideCode code);

private:
    // Changes what is stored in this moment: other steps may have been stored since the caller last looked.
    template <class F>
    void Update(F change)
    {
        // `change` has to finish its work before it returns, as the whole record is saved right
        // after it. It must not call another method that stores progress: the save here would
        // overwrite that with the older copy.
        TutorialProgressData data = LoadTutorialProgressData();
        change(data);
        SaveTutorialProgressData(data);
    }

    // Takes its arguments by value because it is started without being awaited: references to the
    // caller's variables could dangle once it is suspended.
    Task<> ReportStep(TutorialProgressCode code, TutorialProgress steps, Action afterApi);

    // Only declared here. The type has to be complete wherever `FirstHalfSteps` is defined or
    // called, since a span needs the size of its elements.
    struct FirstHalfStep;
    static std::span<const FirstHalfStep> FirstHalfSteps();
    Task<bool> ResumeBackgroundDownload();
    Task<> DownloadInBackground(std::vector<engine::Shared<FileAssetListInfo>> files);
    void PlayPrologueB(Action onCancel);
    void PlayPuzzleTutorial(Action onCancel);
    void PlayPrologueC(Action onCancel);
    void PlayOpeningMovie(Action onCancel);
    void InitialDataSet(Action onCancel);
    Task<> SendInitialData(Action onCancel);
    Task<> OpenPuzzle(Action onCancel);
    void PlayStory(std::string_view fileName, TutorialProgress step, TutorialProgressCode code);
    Task<> EndStep(TutorialProgress step, TutorialProgressCode code);
    Task<> GiveUpStep();
    void ReturnToTitle();

    static bool IsInFront(const engine::Node& node);
    Task<> PlayOnceInFront(GuidedTutorialScene scene, Ref<engine::Node> parent,
                           Ref<PopUpContainer> popUpContainer, Action endCallback);

    bool ShouldPlaySecondHalfTutorial();
    bool ShouldPlayCardEnhanceTutorial();
    bool ShouldPlayJukeboxTutorial();
    // As with `FirstHalfStep`, code that walks through the rows needs the full definition first.
    struct CatalogueRow;
    static std::span<const CatalogueRow> Catalogue();
    bool IsDue(const CatalogueRow& row, TutorialProgress done);
    void BeginFirstHome(const Action&);
    void BeginSecondHome(const Action&);
    void EndSecondPuzzle(const Action&);
    void SetLastPlayedPuzzleMap(const Action&);
    // Gives `PlayPrologueD` the same signature as its neighbours. The action isn't passed on, so
    // it isn't called.
    void GoOnWithPrologueD(const Action&) { PlayPrologueD(); }
    void OpenEndPopUp(const Action& endCallback);

    Inject<IAccountUtil> accountUtil;
    Inject<IApiManager> apiManager;
    Inject<IErrorManager> errorManager;
    Inject<IGameManager> gameManager;
    Inject<IParamUtil> paramUtil;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<IStageUtil> stageUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IUserData> userData;
    // Belongs to this object and not to the stored record, so it is false again after a restart.
    bool backgroundDownloadIsRunning = false;
    // The keys are bare addresses: an entry neither keeps its node alive nor shows whether it
    // still exists.
    std::map<const engine::Node*, int> requests; ///< Of covered screens: the last one of each.
    int lastRequest = 0;
};

} // namespace k7n
