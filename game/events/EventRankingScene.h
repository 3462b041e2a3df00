/*
 * Declares the ranking screen as a model, a view and a presenter, with a lifetime scope that names
 * all three. The view keeps the player's choice of list in the scene's data pack rather than in
 * its own fields. What it can't do itself it asks for through three delegates, which the presenter
 * binds to methods of the model. Nothing flows back that way: the view reads its rankings from the
 * user data.
 */
#pragma once

#include "client/frame/packs/Events.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/PopUp.h"
#include "game/events/RankingRows.h"

#include <vector>

namespace k7n {
class IParamUtil;
class SceneLoaderManager;
class SimpleToggle;
} // namespace k7n

/// Who is how far in an event.
namespace k7n::Event {

class EventRankingSceneModel : public Model
{
public:
    void Initialize() override {}
    void ShowProfile(engine::Shared<FriendInfo> info);
    void ShowCardDetail(Own<CardData> card);
    void Close();

private:
    // The way to the other screens. The view has no such reference and goes through its delegates
    // instead.
    Inject<SceneLoaderManager> sceneLoaderManager;
};

/// One list for both the whole ranking and the players next to one's own place.
class EventRankingSceneView : public View
{
    COMPONENT(EventRankingSceneView)

public:
    // The presenter fills these three in BindToView. The view calls them without a check, so they
    // must be bound before the player can tap anything.
    Delegate<void(engine::Shared<FriendInfo>)> OnShowProfile;
    Delegate<void(Own<CardData>)> OnShowCardDetail;
    Delegate<void()> OnClose;

    void Initialize() override;
    void AfterBind() override;

private:
    void SetUpTabs();
    void RankingViewChange();
    Task<> ShowRows(std::vector<EventRankingInfo> rows);
    void ShowRankingRewardWindow();
    // Returns a reference into the pack, so writing through it changes the scene's data even
    // though the method is const. The tabs rely on this to store the choice.
    RankingDataPack& Choice() const { return sceneDataPack->GetData<RankingDataPack>(); }
    // Dereferenced unchecked: whoever opens the scene must put the event's data into the pack.
    const EventData& Data() const { return *Choice().eventData; }

    Inject<IUserData> userData;
    Inject<IParamUtil> paramUtil;
    Inject<ITextUtil> textUtil;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<PopUpContainer> popUpContainer;
    Ref<Home::HomeInfoBar> homeInfoBar;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<engine::Image> bg;
    Ref<MainButton> rewardBtn;
    Ref<SimpleToggle> myRankToggle;
    Ref<SimpleToggle> allRanksToggle;
    Ref<engine::Node> rankingTabs; ///< Only for events with both rankings.
    Ref<SimpleToggle> eventToggle;
    Ref<SimpleToggle> highScoreToggle;
    Ref<EventRankingContentLoop> contentLoop;
    Ref<engine::Label> rankingNotDataText;
    Ref<engine::Node> mascot;

    LatePicture bgPicture;
    bool isReturning = false; ///< Until the list is there again.
};

class EventRankingScenePresenter : public Presenter<EventRankingSceneView, EventRankingSceneModel>
{
public:
    explicit EventRankingScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    // Empty because the model here has no state or events for the presenter to listen to.
    void BindToModel() override {}
    void BindToView() override
    {
        view->OnShowProfile = Bind(model, &EventRankingSceneModel::ShowProfile);
        view->OnShowCardDetail = Bind(model, &EventRankingSceneModel::ShowCardDetail);
        view->OnClose = Bind(model, &EventRankingSceneModel::Close);
    }
};

class EventRankingSceneLifeTimeScope
    : public MVPLifetimeScope<EventRankingScenePresenter, EventRankingSceneModel, EventRankingSceneView>
{
    COMPONENT(EventRankingSceneLifeTimeScope)
};

} // namespace k7n::Event
