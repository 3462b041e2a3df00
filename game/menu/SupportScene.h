/*
 * Declares the support menu, whose view does the work itself, while its model and presenter add
 * nothing of their own. The lifetime scope ties the three together.
 */
#pragma once

#include "client/frame/packs/Menu.h"
#include "client/ui/PopUp.h"
#include "game/menu/GlobalMenuUtil.h"

namespace k7n {
class ITable;
class MainButton;
} // namespace k7n

/// Help from people, and what the law wants to be told.
namespace k7n::GlobalMenu {

class SupportSceneView : public PopUpBase
{
    COMPONENT(SupportSceneView)

public:
    void Initialize() override;
    void AfterBind() override;
    // The close button is bound to this too, so both ways out run the same Leave.
    void CurtainCallBack() override { Leave().Forget(); }

protected:
    void OnDestroy() override;

private:
    // Pairs a button with what it opens. Initialize makes the click handler from the type, so an
    // entry needs no method of its own.
    struct Entry
    {
        SupportPopUpOpentype type{};
        Ref<MainButton> button;
        FIELDS(type, button)
    };
    bool ExistsOccurringProblem() const;
    void Open(SupportPopUpOpentype type);

    Inject<ITable> table;
    Inject<IGlobalMenuUtil> globalMenuUtil;
    Ref<PopUpContainer> popUpContainer;
    std::vector<Entry> entries;
    Ref<MainButton> closeBtn;
    // Begun in Initialize and ended in OnDestroy; the two calls belong together.
    MuffledMusic muffledMusic;
};

class SupportSceneModel : public Model
{
public:
    void Initialize() override {}
};
class SupportScenePresenter : public Presenter<SupportSceneView, SupportSceneModel>
{
public:
    explicit SupportScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};
class SupportSceneLifeTimeScope
    : public MVPLifetimeScope<SupportScenePresenter, SupportSceneModel, SupportSceneView>
{
    COMPONENT(SupportSceneLifeTimeScope)
};

} // namespace k7n::GlobalMenu
