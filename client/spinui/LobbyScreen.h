#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/SceneLoader.h"

namespace k7n {
class DefaultCanvasFadeController;
}

namespace k7n::Spin {

/// A screen of the lobby or of the albums. It lies over another one, which it hides and whose reels go on
/// turning behind it.
class LobbyModel : public Model
{
public:
    /// Gives the screen below its own again, and leaves.
    Task<> ReturnScene();
};

class LobbyView : public View
{
    COMPONENT_BASE(LobbyView)

public:
    void AfterBind() override;
    void SetShow(bool value) override;
    void Refresh() override { SetBg(); }

protected:
    /// Whether another screen hides this one; in its arguments, so that it is so after a return, too.
    virtual bool IsHideUI() const { return false; }
    virtual void KeepIsHideUI(bool /*value*/) {}
    virtual void SetBg();

    Inject<ISceneLoader> sceneLoader;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController; ///< All that is seen but the reels.
    Ref<engine::Node> bgParent;
    Ref<engine::Node> spinBg; ///< Reels of its own, where there is no lobby below.
};

} // namespace k7n::Spin
