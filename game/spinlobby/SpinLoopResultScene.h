/*
 * Declares the screen that sums up plays in a row, split into model, view and presenter. The
 * presenter joins the two with delegates: OpenAction takes the layout, the single plays and the
 * total from the model to the view, and ReturnSceneAction takes the closing of the popup back to
 * the model.
 */
#pragma once

#include "client/frame/packs/Spin.h"
#include "client/spinui/LobbyScreen.h"
#include "client/ui/PopUp.h"
#include "game/spinlobby/ResultItems.h"

#include <memory>

namespace k7n {
class StandStill;
}

/// What plays in a row have brought, one by one and together, and why they ended.
namespace k7n::Spin {

class SpinLoopResultSceneModel : public Model
{
public:
    using Plays = std::vector<SpinPartialResultData>;
    Delegate<void(LoopResultSceneLayoutType, const Plays&, const DropItems& total)> OpenAction;

    void Initialize() override;
    void AfterBind() override;
    Task<> ReturnScene();

private:
    SpinLoopResultSceneDataPack& Pack() { return sceneDataPack->GetData<SpinLoopResultSceneDataPack>(); }

    // A shared_ptr can be held while StandStill is only declared, because its deleter is fixed
    // where the object is made; a unique_ptr would need the full type wherever the model is
    // destroyed.
    std::shared_ptr<StandStill> pause;
};

class SpinLoopResultSceneView : public PopUpBase
{
    COMPONENT(SpinLoopResultSceneView)

public:
    Delegate<void()> ReturnSceneAction;

    void Initialize() override;
    void Open(LoopResultSceneLayoutType layout, const SpinLoopResultSceneModel::Plays& plays,
              const DropItems& total);
    void CurtainCallBack() override { ReturnSceneAction(); }

private:
    Inject<ITextUtil> textUtil;
    Ref<SpinLoopResultTotalItemContentLoop> totalItemContentLoop;
    Ref<SpinPartialResultContentLoop> spinPartialResultContentLoop;
    Ref<MainButton> okButton;
    Ref<engine::Label> explainText;
    Ref<engine::Node> noItemTag;
    Ref<PopUpContainer> popUpContainer;
};

class SpinLoopResultScenePresenter : public Presenter<SpinLoopResultSceneView, SpinLoopResultSceneModel>
{
public:
    explicit SpinLoopResultScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OpenAction = Bind(view, &SpinLoopResultSceneView::Open); }
    void BindToView() override
    {
        // ReturnScene gives a Task but the delegate wants void, so the lambda starts it and lets
        // the result go.
        view->ReturnSceneAction = Bind(model, [model = model] { model->ReturnScene().Forget(); });
    }
};

class SpinLoopResultSceneLifeTimeScope
    : public MVPLifetimeScope<SpinLoopResultScenePresenter, SpinLoopResultSceneModel, SpinLoopResultSceneView>
{
    COMPONENT(SpinLoopResultSceneLifeTimeScope)
};

} // namespace k7n::Spin
