#pragma once

#include "client/frame/packs/Spin.h"
#include "game/spin/SpinSceneModel.h"
#include "game/spin/SpinSceneView.h"

namespace k7n::Spin {

/// A play, from the first turn to its results, which lie over this screen; the next one in a row begins here.
class SpinScenePresenter : public Presenter<SpinSceneView, SpinSceneModel>,
                           public ISpinScenePresenter,
                           public ILoopResultOpener
{
public:
    explicit SpinScenePresenter(Container& container) : Presenter(container) {}

    void OnOpenSpinResult(Delegate<void()> onOpened) override;
    void RestartSpinGame() override { model->RestartSpinGame(); }
    void OnCloseLoopResult() override { model->OnCloseLoopResult(); }

protected:
    void BindToModel() override { model->screen = view; }
    void BindToView() override;
};

class SpinSceneLifeTimeScope : public MVPLifetimeScope<SpinScenePresenter, SpinSceneModel, SpinSceneView>
{
    COMPONENT(SpinSceneLifeTimeScope)
};

} // namespace k7n::Spin
