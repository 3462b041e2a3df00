#pragma once

#include "client/frame/TextUtil.h"
#include "client/net/Api.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/user/UserData.h"
#include "engine/text/Label.h"
#include "game/storylists/SectionChooser.h"
#include "game/storylists/SectionList.h"
#include "game/storylists/StoryScreens.h"
#include "schema/ITable.h"

namespace k7n {
class IMissionUtil;
} // namespace k7n

/// The lists of sections: of a chapter, a character, a card, an event, and the favourites of all of them.
/// They differ in where their sections come from and in what surrounds them.
namespace k7n::Story {

/// Starts sections, and keeps the game server informed of the player's favourites.
class SectionSceneModel : public Model
{
public:
    using Section = engine::Own<SectionData>;

    void Initialize() override {}
    void SetFavList(Section section) { Marks().Note(section); }
    void OpenStoryScene(Section section, bool isVoice, bool isSkip)
    {
        Play(section, isVoice, isSkip).Forget();
    }
    /// Ends the screen once the server knows the favourites.
    void Close() { SendAndLeave().Forget(); }

protected:
    SectionReader Reader() { return {*table, *userData, *textUtil, &Marks()}; }
    /// The story takes the place of all screens; this one comes back with its arguments as they are then.
    virtual void BeforeStory() {}
    virtual void Leave();
    /// Whether missions count the favourites of this screen.
    virtual bool ReportsFavorites() const { return true; }
    /// Tells the server of changed favourites before it goes on. False when that has failed: the player
    /// stays, and may try again.
    Task<bool> SendMarks(Delegate<void()> next);

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<ISceneLoader> sceneLoader;

private:
    FavoriteMarks& Marks()
    {
        return *sceneDataPack->Kept<engine::Own<FavoriteMarks>>(&engine::New<FavoriteMarks>);
    }
    Task<> Play(Section section, bool isVoice, bool isSkip);
    Task<> SendAndLeave();

    bool isBusy = false;
};

/// The leaning list, and the way back.
class SectionSceneView : public View
{
    COMPONENT_BASE(SectionSceneView)

public:
    using Section = engine::Own<SectionData>;
    engine::Delegate<void()> OnClose;
    engine::Delegate<void(Section)> OnFavToggleCkick;

    void Initialize() override;
    void RefreshScrollView(Sections sections) { sectionList->RefreshInfoList(std::move(sections)); }
    SectionChooser& Chooser() const { return *sectionChooser; }

protected:
    using Direction = DefaultCanvasFadeController::Direction;
    static constexpr Direction Sides{8 | 16};
    static constexpr Direction SidesAndCenter{4 | 8 | 16};

    Inject<ITextUtil> textUtil;
    Inject<ISceneLoader> sceneLoader;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<PopUpContainer> popUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<SectionContentLoop> sectionList;
    Ref<SectionChooser> sectionChooser;
    Ref<Home::HomeInfoBar> infoBar;
};

/// Connects the two as all these lists do.
template <class TView, class TModel>
class SectionScenePresenter : public Presenter<TView, TModel>
{
protected:
    using Presenter<TView, TModel>::Presenter;

    void BindToView() override
    {
        auto* model = this->model.Get();
        this->view->OnClose = Bind(model, &SectionSceneModel::Close);
        this->view->OnFavToggleCkick = Bind(model, &SectionSceneModel::SetFavList);
        this->view->Chooser().OnOpenStoryScene = Bind(model, &SectionSceneModel::OpenStoryScene);
    }
};

} // namespace k7n::Story
