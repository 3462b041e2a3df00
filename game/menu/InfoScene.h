#pragma once

#include "game/menu/InfoBase.h"

namespace k7n {
class IGameManager;
}

namespace k7n::Help_Info {

/// The window of a help button: what there is to know about the screen below.
class InfoSceneView : public InfoBase
{
    COMPONENT(InfoSceneView)

public:
    void Initialize() override;
    void AfterBind() override { Begin(SetUp()); }
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Task<> SetUp();

    Inject<IGameManager> gameManager;
    Ref<MainButton> closeButton;
    Ref<PopUpContainer> popUpContainer;
};

class InfoSceneModel : public Model
{
public:
    void Initialize() override {}
};
class InfoScenePresenter : public Presenter<InfoSceneView, InfoSceneModel>
{
public:
    explicit InfoScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};
class InfoSceneLifeTimeScope : public MVPLifetimeScope<InfoScenePresenter, InfoSceneModel, InfoSceneView>
{
    COMPONENT(InfoSceneLifeTimeScope)
};

} // namespace k7n::Help_Info
