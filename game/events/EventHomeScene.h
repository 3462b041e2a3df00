/*
 * Ties the event screen together from a model, a view and a presenter. Calls to
 * IEventHomeScenePresenter go on to the model, which changes the data pack or fetches fresh game
 * info. The model knows nothing of the view: it calls OnRefresh, which the presenter has bound to
 * the view's Refresh.
 */
#pragma once

#include "client/frame/packs/Events.h"
#include "game/events/EventFormatView_A.h"

namespace k7n {
class IGameInfo;
class IMusicUtil;
} // namespace k7n

/// The screen of one event, from where everything leads that it has.
namespace k7n::Event {

class EventHomeSceneModel : public Model
{
public:
    // Called without a check, so BindToModel has to fill it before CloseMissionListScene runs.
    Delegate<void()> OnRefresh;

    void Initialize() override {}
    Task<> LoadSceneResource() override;

    // Has to come before the view's AfterBind, which reads the flag and sets it back to true.
    void SetInitialPlayEventHomeBgm(bool isPlay) { Pack().IsInitialPlayBgm = isPlay; }
    Task<> CloseMissionListScene();

private:
    EventHomeSceneDataPack& Pack() { return sceneDataPack->GetData<EventHomeSceneDataPack>(); }

    Inject<IEventUtil> eventUtil;
    Inject<IGameInfo> gameInfo;
};

class EventHomeSceneView : public View
{
    COMPONENT(EventHomeSceneView)

public:
    void Initialize() override {}
    void AfterBind() override;
    void Refresh() override;

private:
    void PlayBgm();
    EventHomeSceneDataPack& Pack() { return sceneDataPack->GetData<EventHomeSceneDataPack>(); }

    Inject<IMusicUtil> musicUtil;
    Ref<EventFormatView_A> eventFormatView_A; ///< All that events of this format have.
};

class EventHomeScenePresenter : public Presenter<EventHomeSceneView, EventHomeSceneModel>,
                                public IEventHomeScenePresenter
{
public:
    explicit EventHomeScenePresenter(Container& scope) : Presenter(scope) {}
    void SetInitialPlayEventHomeBgm(bool isPlay) override { model->SetInitialPlayEventHomeBgm(isPlay); }
    // Returns before the refresh is done; the caller can neither wait for it nor see it fail.
    void CloseMissionListScene() override { model->CloseMissionListScene().Forget(); }

protected:
    // The only link between the two sides; the view sends nothing back, hence the empty
    // BindToView.
    void BindToModel() override { model->OnRefresh = Bind(view, &EventHomeSceneView::Refresh); }
    void BindToView() override {}
};

class EventHomeSceneLifeTimeScope
    : public MVPLifetimeScope<EventHomeScenePresenter, EventHomeSceneModel, EventHomeSceneView>
{
    COMPONENT(EventHomeSceneLifeTimeScope)
};

} // namespace k7n::Event
