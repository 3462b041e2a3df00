/*
 * Shows three small pop-ups: the steps of a step-up gacha, the points that became feathers, and
 * the tickets that are about to expire. Each has a model that fetches the data, a view that draws
 * it, and a presenter between them, all named together in a lifetime scope. The presenter gives
 * the model a delegate to the view's filling method, so data flows from model to view without the
 * model knowing the view's type. Only the ticket window also has a way back, from the view's
 * delegates to the model, because what follows its closing depends on the button.
 */
#pragma once

#include "client/frame/packs/Gacha.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "client/ui/icons/ItemBars.h"
#include "engine/text/Label.h"

namespace k7n {
class ISceneLoader;
class SceneLoaderManager;
} // namespace k7n

/// The small windows around the gacha.
namespace k7n::Gacha {

/// A window of a scene of its own, which closes once and goes back.
class GachaWindowView : public PopUpBase
{
    COMPONENT_BASE(GachaWindowView)

public:
    // The window starts to open only once the binding is done.
    void AfterBind() override { Begin(OpenWindow()); }
    // The task is let go, so whoever calls this isn't told when the window has gone. Derived
    // windows override it when something must follow the closing.
    void CurtainCallBack() override { Leave().Forget(); }

protected:
    /// Binds the button that closes it.
    void SetUpClosing();

    // The member has the same name as its type and hides it within the class, which is why the
    // type is written with its namespace.
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<MainButton> closeBtn;
};

/// A picture that explains the steps of a step-up gacha.
class GachaStepUpInfoSceneModel : public Model
{
public:
    // Must be set before AfterBind runs, which calls it right away. The name is empty if the gacha
    // isn't known.
    Delegate<void(const std::string&)> OnInit;
    void Initialize() override {}
    void AfterBind() override;

private:
    Inject<ITable> table;
};
class GachaStepUpInfoSceneView : public GachaWindowView
{
    COMPONENT(GachaStepUpInfoSceneView)

public:
    void Initialize() override;
    // Reached through the model's OnInit, also with an empty name.
    void Init(const std::string& stepUpName) { picture.Show(image, stepUpName); }

private:
    Ref<engine::Image> image;
    LatePicture picture;
};
class GachaStepUpInfoScenePresenter : public Presenter<GachaStepUpInfoSceneView, GachaStepUpInfoSceneModel>
{
public:
    explicit GachaStepUpInfoScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    // Assigned, not added: the model has just one receiver.
    void BindToModel() override { model->OnInit = Bind(view, &GachaStepUpInfoSceneView::Init); }
    // Nothing to bind, since this window closes through the inherited CurtainCallBack and its
    // model takes no part in it.
    void BindToView() override {}
};
class GachaStepUpInfoSceneLifeTimeScope
    : public MVPLifetimeScope<GachaStepUpInfoScenePresenter, GachaStepUpInfoSceneModel,
                              GachaStepUpInfoSceneView>
{
    COMPONENT(GachaStepUpInfoSceneLifeTimeScope)
};

/// A kind of points, and the feathers that it has become.
class GachaPtExchangeBar : public engine::Component
{
    COMPONENT(GachaPtExchangeBar)

public:
    void Init(const ItemCount& consumed);

private:
    // Shows the consumed item itself; the bar below it shows the same count as
    // ItemId::PinkFeather.
    Ref<ItemNotEnoughBar> points;
    Ref<ItemNotEnoughBar> feathers;
};

/// Tells which points have turned into feathers.
class GachaPtConfirmSceneModel : public Model
{
public:
    // Carries the data pack's list as it is, with no lookup in the master data.
    Delegate<void(const std::vector<engine::Shared<ItemCount>>&)> OnSetLabel;
    void Initialize() override {}
    void AfterBind() override;
};
class GachaPtConfirmSceneView : public GachaWindowView
{
    COMPONENT(GachaPtConfirmSceneView)

public:
    void Initialize() override;
    void SetLabel(const std::vector<engine::Shared<ItemCount>>& items);

private:
    // Copied once for each consumed item. It must hold a GachaPtExchangeBar, which SetLabel takes
    // from every copy and fills.
    Ref<engine::Node> barTemplate;
};
class GachaPtConfirmScenePresenter : public Presenter<GachaPtConfirmSceneView, GachaPtConfirmSceneModel>
{
public:
    explicit GachaPtConfirmScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OnSetLabel = Bind(view, &GachaPtConfirmSceneView::SetLabel); }
    void BindToView() override {}
};
class GachaPtConfirmSceneLifeTimeScope
    : public MVPLifetimeScope<GachaPtConfirmScenePresenter, GachaPtConfirmSceneModel, GachaPtConfirmSceneView>
{
    COMPONENT(GachaPtConfirmSceneLifeTimeScope)
};

/// A ticket, and how long its gacha is still open.
class TicketGachaAttentionBar : public engine::Component
{
    COMPONENT(TicketGachaAttentionBar)

public:
    // Shortens a name of more than 30 letters and shows the time left in one unit only: days,
    // hours or minutes.
    void Init(const std::string& name, engine::TimeSpan left);

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> ticketName;
    Ref<engine::Label> remainTime;
};

/// Reminds of tickets that will soon be worth nothing.
class SpecialTicketGachaAttentionSceneModel : public Model
{
public:
    // The banner name belongs to the first ticket, and is empty if there is no ticket or its gacha
    // isn't in the table.
    Delegate<void(const std::vector<TicketGachaAttentionInfo>&, const std::string& bannerName)> OnInit;
    void Initialize() override {}
    void AfterBind() override;
    // Both ways out share Leave; the flag matters only after the screen has been left.
    void ShowGacha() { Leave(true).Forget(); }
    void Close() { Leave(false).Forget(); }

private:
    // Ends without opening the gacha or telling the home if LeaveScreen answers false.
    Task<> Leave(bool toGacha);

    Inject<ITable> table;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
};
class SpecialTicketGachaAttentionSceneView : public GachaWindowView
{
    COMPONENT(SpecialTicketGachaAttentionSceneView)

public:
    // Both delegates need the presenter's BindToView before a button can use them.
    Delegate<void()> OnClose;
    Delegate<void()> OnShowGacha;
    // Replaces the base's plain leaving, as the model has to tell the home to go on afterwards.
    void CurtainCallBack() override { OnClose(); }
    void Initialize() override;
    void Init(const std::vector<TicketGachaAttentionInfo>& attentionInfos, const std::string& bannerName);

private:
    Ref<engine::Node> gachaIcon;
    Ref<engine::Image> gachaIconImage;
    // Copied once for each ticket, and must hold a TicketGachaAttentionBar.
    Ref<engine::Node> barTemplate;
    Ref<MainButton> openGachaButton;
    LatePicture picture;
};
class SpecialTicketGachaAttentionScenePresenter
    : public Presenter<SpecialTicketGachaAttentionSceneView, SpecialTicketGachaAttentionSceneModel>
{
public:
    explicit SpecialTicketGachaAttentionScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OnInit = Bind(view, &SpecialTicketGachaAttentionSceneView::Init); }
    void BindToView() override
    {
        // The view only reports which button was pressed; leaving, and what follows it, stays with
        // the model.
        view->OnClose = Bind(model, &SpecialTicketGachaAttentionSceneModel::Close);
        view->OnShowGacha = Bind(model, &SpecialTicketGachaAttentionSceneModel::ShowGacha);
    }
};
class SpecialTicketGachaAttentionSceneLifeTimeScope
    : public MVPLifetimeScope<SpecialTicketGachaAttentionScenePresenter,
                              SpecialTicketGachaAttentionSceneModel, SpecialTicketGachaAttentionSceneView>
{
    COMPONENT(SpecialTicketGachaAttentionSceneLifeTimeScope)
};

} // namespace k7n::Gacha
