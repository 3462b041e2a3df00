/*
 * Declares the model, view and presenter of the bookmark screen and the data that passes between
 * them. The model fills the view through OnInit and OnSetConfirmWindow, and the view answers
 * through OnOpenStoryConfirm and OnPlay. The presenter ties these four delegates together, so
 * neither side knows the other. They have to be tied before the model's AfterBind runs, as that
 * already calls OnInit.
 */
#pragma once

#include "client/stories/StoryRecords.h"
#include "client/ui/PopUp.h"
#include "engine/text/Label.h"

#include <map>
#include <string>
#include <vector>

namespace k7n {
class IStoryUtil;
class ITextUtil;
class SceneLoaderManager;
} // namespace k7n

/// The bookmarks: one for each kind of story. From here the player reads on.
namespace k7n::Story {

// What a row shows of its bookmark. A type that is missing from BookmarkInfos has nothing to read
// on.
struct BookmarkInfoData
{
    std::string title;
    bool isPuzzle = false;
    bool isCardReward = false;
};
using BookmarkInfos = std::map<StoryTypeCode, BookmarkInfoData>;

class StoryBookmarkSceneModel : public Model
{
public:
    engine::Delegate<void(BookmarkInfos)> OnInit;
    engine::Delegate<void(std::string)> OnSetConfirmWindow;

    void Initialize() override {}
    void AfterBind() override;
    void OpenStoryConfirm(StoryTypeCode type);
    // Starts ReadOn without waiting for it, so the click returns while the screens are still
    // changing.
    void OpenStoryScene() { ReadOn().Forget(); }

private:
    std::string GetStoryInfoText(StoryTypeCode type) const;
    Task<> ReadOn();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ISceneLoader> sceneLoader;
    // Filled once in AfterBind and only read afterwards.
    Bookmarks dic;
    // The type that was confirmed last. ReadOn does nothing if dic has no bookmark for it.
    StoryTypeCode openTypeCode{};
};

class StoryBookmarkSceneView : public PopUpBase
{
    COMPONENT(StoryBookmarkSceneView)

public:
    engine::Delegate<void(StoryTypeCode)> OnOpenStoryConfirm;
    engine::Delegate<void()> OnPlay;

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    void Init(const BookmarkInfos& infos);
    void SetConfirmWindow(const std::string& text);
    // Serves the close button as well, which Initialize binds to this method.
    void CurtainCallBack() override { Leave().Forget(); }

private:
    /// A kind of story with its bookmark, or the word that there is none.
    struct Row
    {
        // Set in the component's data, and the key by which Init finds the row's entry.
        StoryTypeCode type{};
        Ref<engine::Node> story;
        Ref<MainButton> button;
        Ref<engine::Label> name;
        Ref<engine::Node> puzzleMark;
        Ref<engine::Node> cardRewardMark;
        Ref<engine::Label> noStoryText;
        FIELDS(type, story, button, name, puzzleMark, cardRewardMark, noStoryText)
    };

    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<MainButton> closeBtn;
    std::vector<Row> rows;
};

class StoryBookmarkScenePresenter : public Presenter<StoryBookmarkSceneView, StoryBookmarkSceneModel>
{
public:
    explicit StoryBookmarkScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnInit = Bind(view, &StoryBookmarkSceneView::Init);
        model->OnSetConfirmWindow = Bind(view, &StoryBookmarkSceneView::SetConfirmWindow);
    }
    void BindToView() override
    {
        view->OnOpenStoryConfirm = Bind(model, &StoryBookmarkSceneModel::OpenStoryConfirm);
        // OnPlay is handed on to the confirmation window, so its button ends up here and not a
        // button of this view.
        view->OnPlay = Bind(model, &StoryBookmarkSceneModel::OpenStoryScene);
    }
};

class StoryBookmarkSceneLifeTimeScope
    : public MVPLifetimeScope<StoryBookmarkScenePresenter, StoryBookmarkSceneModel, StoryBookmarkSceneView>
{
    COMPONENT(StoryBookmarkSceneLifeTimeScope)
};

} // namespace k7n::Story
