/*
 * Declares the story menu as a model, a view and a presenter that ties the two together. The model
 * reads the user and master data and reports through its delegates; the view shows what it gets
 * and reports clicks through delegates of its own, so neither of them names the other. The
 * presenter fills both sets when it binds. Beside them stand the choice of the event picture and
 * the window that offers an interrupted story again.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/LatePicture.h"
#include "client/ui/QuestionPopUp.h"
#include "schema/files/SaveData.h"

#include <array>
#include <optional>

namespace k7n {
class IStoryUtil;
class ITable;
class ITextUtil;
class ITutorialUtil;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// The story menu: the four kinds of stories, the favourites and the bookmarks.
namespace k7n::Story {

/// How many open sections nobody has read yet.
struct UnreadCounts
{
    int main = 0;
    int character = 0;
    int card = 0;
    int event = 0;
    // Counts the user's records whose HasRead is false; a section without a record doesn't count.
    static UnreadCounts Of(const IUserData& userData);
};

/// The picture of the events' frame: that of the running event, or else of the one that ended last. None
/// before the first event.
std::optional<std::string> FeaturedEventPicture(const ITable& table);

/// The app ended while a story was told: it can begin again.
class LastStoryWindow : public QuestionPopUp
{
    COMPONENT(LastStoryWindow)

public:
    // Sets both labels and then opens the window itself, so the caller has nothing left to do
    // after it.
    void Init(const LastStoryData& lastStoryData, Delegate<void()> onPlayLastStory);

private:
    Inject<ITextUtil> textUtil;
    Inject<IStoryUtil> storyUtil;
    Ref<engine::Label> taskKillInfoText;
    Ref<engine::Label> lastStoryInfoText;
};

class StorySelectSceneModel : public Model
{
public:
    // Filled by BindToModel of the presenter. The model calls them without a check, so all four
    // have to be set before AfterBind.
    engine::Delegate<void(UnreadCounts)> OnRefreshStoryInfo;
    engine::Delegate<void(bool isEventOpen, std::string fileName)> OnSetBtns;
    engine::Delegate<void()> ShowUIAnimation;
    engine::Delegate<void(LastStoryData)> OnShowLastStoryData;

    // Empty, because what the model has to say at the start goes out through delegates and so
    // waits for AfterBind.
    void Initialize() override {}
    void AfterBind() override;
    void SetUnreadCount();
    void ReturnScene();
    void OpenMainStory();
    void OpenCharacterStory();
    void OpenCharacterCardStory();
    void OpenEventStory();
    void OpenFavorite();
    void OpenBookmark();
    // Gets the data back from the view, since the stored copy is deleted by the time the player
    // answers.
    void PlayLastStory(LastStoryData lastStoryData);

private:
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IStoryUtil> storyUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class StorySelectSceneView : public View
{
    COMPONENT(StorySelectSceneView)

public:
    // Filled by BindToView of the presenter. The buttons look them up at the click, so they may be
    // set after Initialize.
    engine::Delegate<void()> ReturnToHomeScene;
    engine::Delegate<void()> OpenMainStory;
    engine::Delegate<void()> OpenCharacterStory;
    engine::Delegate<void()> OpenCharacterCardStory;
    engine::Delegate<void()> OpenEventStory;
    engine::Delegate<void()> OpenFavoriteStory;
    engine::Delegate<void()> OpenBookMark;
    engine::Delegate<void(LastStoryData)> OnPlayLastStory;

    void Initialize() override;
    void AfterBind() override;
    void RefreshStoryInfo(UnreadCounts unread);
    // An open event with an empty fileName is a valid pair: the strip shows and its picture isn't
    // touched.
    void SetBtns(bool isEventOpen, const std::string& fileName);
    // Turns the task into the plain void call that the model's delegate takes; nobody waits for
    // the strips to arrive.
    void ShowUIAnimation() { Show().Forget(); }
    void ShowLastStoryData(LastStoryData lastStoryData);

private:
    /// A strip of film with a kind of story on it.
    struct Strip
    {
        Ref<MainButton> button;
        Ref<engine::CanvasGroup> group; ///< What runs in.
        Ref<engine::Node> newMark;
        FIELDS(button, group, newMark)
    };
    // Keeps the delegate by reference, so it takes a member of the view, not a local one.
    void Bind(const Strip& strip, engine::Delegate<void()>& action);
    Task<> Show();

    Inject<ITutorialUtil> tutorialUtil;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<PopUpContainer> popUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    Strip mainStory;
    Strip characterStory;
    Strip cardStory;
    Strip eventStory;
    Ref<engine::Image> eventImage;
    Ref<engine::Node> strips; ///< Moves to the middle when there is no event.
    Ref<MainButton> favoriteBtn;
    Ref<MainButton> bookMarkBtn;
    LatePicture eventPicture;
};

class StorySelectScenePresenter : public Presenter<StorySelectSceneView, StorySelectSceneModel>
{
public:
    explicit StorySelectScenePresenter(Container& scope) : Presenter(scope) {}
    /// Counts what is unread anew.
    void UpdateStoryInfo() { model->SetUnreadCount(); }
    void Refresh() override
    {
        // Counts first, so that the marks are right by the time the base class refreshes the rest.
        UpdateStoryInfo();
        Presenter::Refresh();
    }

protected:
    void BindToModel() override
    {
        model->OnRefreshStoryInfo = Bind(view, &StorySelectSceneView::RefreshStoryInfo);
        model->OnSetBtns = Bind(view, &StorySelectSceneView::SetBtns);
        model->ShowUIAnimation = Bind(view, &StorySelectSceneView::ShowUIAnimation);
        model->OnShowLastStoryData = Bind(view, &StorySelectSceneView::ShowLastStoryData);
    }
    void BindToView() override
    {
        // Some names differ between the two sides: OpenFavoriteStory leads to OpenFavorite,
        // OpenBookMark to OpenBookmark.
        view->ReturnToHomeScene = Bind(model, &StorySelectSceneModel::ReturnScene);
        view->OpenMainStory = Bind(model, &StorySelectSceneModel::OpenMainStory);
        view->OpenCharacterStory = Bind(model, &StorySelectSceneModel::OpenCharacterStory);
        view->OpenCharacterCardStory = Bind(model, &StorySelectSceneModel::OpenCharacterCardStory);
        view->OpenEventStory = Bind(model, &StorySelectSceneModel::OpenEventStory);
        view->OpenFavoriteStory = Bind(model, &StorySelectSceneModel::OpenFavorite);
        view->OpenBookMark = Bind(model, &StorySelectSceneModel::OpenBookmark);
        view->OnPlayLastStory = Bind(model, &StorySelectSceneModel::PlayLastStory);
    }
};

class StorySelectSceneLifeTimeScope
    : public MVPLifetimeScope<StorySelectScenePresenter, StorySelectSceneModel, StorySelectSceneView>
{
    COMPONENT(StorySelectSceneLifeTimeScope)
};

} // namespace k7n::Story
