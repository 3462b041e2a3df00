#pragma once

#include "client/frame/ReceiveData.h"
#include "client/frame/packs/StoryScene.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/StoryPlayer.h"
#include "client/ui/QuestionPopUp.h"
#include "schema/files/SaveData.h"

#include <string>
#include <vector>

namespace engine {
class Image;
class Label;
} // namespace engine

namespace k7n {
class AudioManager;
class IApiManager;
class IErrorManager;
class IMissionUtil;
class IRewardUtil;
class IStoryUtil;
class ITable;
class ITextUtil;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// The screen that plays a story.
namespace k7n::Story {

class StoryController;

/// Where a story begins, and all that follows when it has ended: however it is left, the server learns what
/// the player has read and marked.
class StorySceneModel : public Model
{
public:
    void Initialize() override;
    void AfterBind() override { Begin(Run()); }

    void SetSkipFlag() { isSkipped = true; }
    /// Leads to the section's puzzle, if it comes now.
    Task<bool> OpenSupportScene();
    /// Keeps the place, and leaves.
    Task<> PutBookmark();

    Delegate<Task<>(Own<ScriptResource> script, std::string voices)> LoadStory;
    Delegate<bool()> IsLoaded;
    /// Ends with the story. `resumed` is called once there is something to see.
    Delegate<Task<>(Delegate<void()> resumed)> PlayStory;
    Delegate<void(std::string kind, std::string title)> SetEpisode;
    Delegate<BookmarkData()> OnGetBookmark;
    Delegate<bool()> IsFavorite;
    Delegate<void(Own<engine::Sprite> background)> ShowStageBackground;

private:
    Task<> Run();
    Task<> Play();
    void UseUpBookmark();
    Task<> TellAndLeave();
    Task<> EndStory();
    Task<> Leave(bool mayLeadToPuzzle);

    BookmarkData MakeBookmark() const;
    Task<> TryFavoritingStory();
    Task<> CallStoryReadAPI();
    bool IsWholeStory() const;
    bool LeadsToPuzzle() const;
    Task<IStageUtil::StageInfo> LoadStage() const;
    Task<> ShowRewards();
    Task<> SetPuzzleStoryStageBackground();
    void TellEpisode();
    std::string VoicesOfStory() const;

    Inject<AudioManager> audio;
    Inject<IApiManager> apiManager;
    Inject<IErrorManager> errorManager;
    Inject<IMissionUtil> missionUtil;
    Inject<IRewardUtil> rewardUtil;
    Inject<IStageUtil> stageUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;

    StorySceneDataPack* storySceneDataPack = nullptr; ///< Part of the screen's arguments.
    bool isSkipped = false;
    bool isLeaving = false; ///< At its end, or with a bookmark: whichever came first.
};

/// Asks whether to skip the rest, and whether to keep the place.
class StoryCommonPopup : public QuestionPopUp
{
    COMPONENT(StoryCommonPopup)

public:
    /// Without a cancel button a tap beside the window confirms.
    void SetText(const std::string& text, bool hasCancel);
    void CurtainCallBack() override;

private:
    Ref<engine::Label> MainText;
};

class StorySceneView : public View
{
    COMPONENT(StorySceneView)

public:
    void Initialize() override;

    Task<> LoadStory(Own<ScriptResource> script, std::string voices);
    bool IsLoaded() const { return isLoaded; }
    Task<> PlayStory(Delegate<void()> resumed);
    void SetEpisode(std::string kind, std::string title);
    BookmarkData GetBookmark() const;
    bool IsFavorite() const;
    void ShowStageBackground(Own<engine::Sprite> background);

    Delegate<void()> SetSkipFlagAction;
    Delegate<Task<>()> BookmarkAction;
    Delegate<void()> ChooseTeam;

private:
    void ShowSkipWindow();
    void ShowBookmarkWindow();
    Task<> ReportWhenResumed(Delegate<void()> resumed);
    StoryCommonPopup* MakePopUp();

    Inject<ITextUtil> textUtil;
    Inject<IStoryUtil> storyUtil;
    Ref<StoryController> storyController;
    Ref<PopUpContainer> popUpContainer;
    Ref<engine::Image> puzzleStoryStageBackground;
    Ref<MainButton> teamButton;
    StorySceneDataPack* storySceneDataPack = nullptr;
    bool isLoaded = false;
};

class StoryScenePresenter : public Presenter<StorySceneView, StorySceneModel>
{
public:
    explicit StoryScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class StorySceneLifeTimeScope : public MVPLifetimeScope<StoryScenePresenter, StorySceneModel, StorySceneView>
{
    COMPONENT(StorySceneLifeTimeScope)
};

} // namespace k7n::Story
