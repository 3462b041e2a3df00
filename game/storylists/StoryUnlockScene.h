/*
 * Declares the screen that tells of newly opened sections: a model that finds them and navigates,
 * a view that creates the pop-up, and the pop-up with its list of rows. Sections travel as
 * StoryIdentifier values from model to view to pop-up, and a press travels back along the
 * delegates the presenter and the view have joined. The pop-up itself knows nothing of scenes; it
 * only calls the two actions it was given, so these must be set before its Init().
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/frame/services/Stories.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/LoopList.h"
#include "engine/text/Label.h"

namespace k7n {
class CardContent;
class CharaIconContent;
class IResultUtil;
class ITable;
class ITextUtil;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// Tells which sections have opened, and leads to them.
namespace k7n::Story {

/// The order is that in which they are told: main story, cards, characters, events.
std::vector<StoryIdentifier> UnlockedStories(const NewStories& stories);

// One row of the list. What it shows follows from the type of its section, so ShowData() has to
// run again whenever the row gets another one.
class UnlockedStoryContent : public LoopContentBase<StoryIdentifier>
{
    COMPONENT(UnlockedStoryContent)

public:
    void Init(const Callbacks& callbacks) override;
    void ShowData();

private:
    std::string Title() const;

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Ref<engine::Image> thumbnailImage;
    Own<engine::Sprite> mainStorySprite;
    Ref<CardContent> cardContent;
    Ref<CharaIconContent> charaIconContent;
    Ref<MainButton> storyButton;
    Ref<engine::Label> storyTitleText;
    // Serves both kinds that use thumbnailImage: the sprite of the main story and the icon of an
    // event.
    LatePicture picture;
};

class UnlockedStoryContentLoop
    : public ShowingList<ContentLoopVertical<StoryIdentifier>, UnlockedStoryContent>
{
    COMPONENT(UnlockedStoryContentLoop)
};

class StoryUnlockPopUp : public PopUpBase
{
    COMPONENT(StoryUnlockPopUp)

public:
    engine::Delegate<void(StoryIdentifier)> OnClickStoryButtonAction;
    engine::Delegate<void()> ReturnSceneAction;

    void Init(std::vector<StoryIdentifier> stories, StoryUnlockSceneType type);
    void CurtainCallBack() override
    {
        // The OK button and the timer both end here, and the button doesn't stop the timer. If OK
        // is pressed at 1900 ms and the pop-up is still hiding at 2000, the second call does
        // nothing instead of leaving twice.
        if (!IsHiding())
            Leave(ReturnSceneAction).Forget();
    }

private:
    // Applies to the AutoProcess type alone; with another type the pop-up waits for the player.
    static constexpr int AutoCloseTime = 2000; ///< In milliseconds.
    Task<> CloseByItself();

    Ref<UnlockedStoryContentLoop> unlockedStoryContentLoop;
    Ref<MainButton> okButton;
    // Made anew by CloseByItself() and cancelled when a section is pressed.
    engine::CancellationSource autoClose;
};

class StoryUnlockSceneModel : public Model
{
public:
    // Called at most once, from AfterBind(), and not at all when nothing has opened. It must
    // therefore be bound before that.
    engine::Delegate<void(std::vector<StoryIdentifier>, StoryUnlockSceneType)> InitPopUpAction;

    void Initialize() override {}
    void AfterBind() override;
    void OpenStorySelectScene(StoryIdentifier section);
    // Used both for an empty list and for a closed pop-up, so the two end with the same notices to
    // the results and the screen below.
    void ReturnScene() { Leave().Forget(); }

private:
    void OpenMainStory(StoryIdentifier section);
    Task<> Leave();

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IStoryUtil> storyUtil;
    Inject<IResultUtil> resultUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class StoryUnlockSceneView : public View
{
    COMPONENT(StoryUnlockSceneView)

public:
    engine::Delegate<void(StoryIdentifier)> OpenStorySelectSceneAction;
    engine::Delegate<void()> ReturnSceneAction;

    void Initialize() override {}
    // Passes the view's two actions on to the pop-up as they are at this moment; setting them
    // later wouldn't reach it.
    void InitPopUp(std::vector<StoryIdentifier> stories, StoryUnlockSceneType type);

private:
    Ref<k7n::PopUpContainer> PopUpContainer;
};

class StoryUnlockScenePresenter : public Presenter<StoryUnlockSceneView, StoryUnlockSceneModel>
{
public:
    explicit StoryUnlockScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->InitPopUpAction = Bind(view, &StoryUnlockSceneView::InitPopUp); }
    void BindToView() override
    {
        view->OpenStorySelectSceneAction = Bind(model, &StoryUnlockSceneModel::OpenStorySelectScene);
        view->ReturnSceneAction = Bind(model, &StoryUnlockSceneModel::ReturnScene);
    }
};

class StoryUnlockSceneLifeTimeScope
    : public MVPLifetimeScope<StoryUnlockScenePresenter, StoryUnlockSceneModel, StoryUnlockSceneView>
{
    COMPONENT(StoryUnlockSceneLifeTimeScope)
};

} // namespace k7n::Story
