/*
 * Declares the popup that puts the question before a draw, split into model, view, presenter and
 * scope. The model sends a `Confirmation`, with the button and its rewards, through
 * `OnSetGachaConfirmWindow`, whose parameters are those of the view's `SetGachaConfirmWindow`. The
 * view answers with its three delegates: closing, going to the crystal shop, or drawing. Model and
 * view don't name each other; the presenter knows both and overrides one binding method for each
 * direction.
 */
#pragma once

#include "client/frame/packs/Gacha.h"
#include "client/ui/PopUp.h"
#include "client/ui/icons/ItemBars.h"
#include "game/gacha/GachaBars.h"
#include "game/gacha/GachaConfirmation.h"
#include "game/gacha/GachaOptions.h"

namespace k7n {
class SceneLoaderManager;
}

namespace k7n::Gacha {

/// Asks before a draw. It doesn't draw itself: `GachaHomeSceneModel::ReceiveData` does, once this one has
/// gone.
class GachaConfirmSceneModel : public Model
{
public:
    Delegate<void(const MstGachaButton&, const Confirmation&, const std::vector<const MstDirectReward*>&)>
        OnSetGachaConfirmWindow;

    void Initialize() override {}
    void AfterBind() override;
    // Nobody waits for `Leave`: `Forget` lets the task run on by itself, so the caller learns
    // neither its end nor its outcome.
    void GachaRun() { Leave(true).Forget(); }
    void ShowCrystalShop() { Leave(false).Forget(); }
    void Close();

private:
    // `GachaRun` passes true and `ShowCrystalShop` false, so the flag alone tells the two buttons
    // apart.
    Task<> Leave(bool draws);

    Inject<ITable> table;
    Inject<SceneLoaderManager> sceneLoaderManager;
    ConfirmationMaker maker;
    GachaOptions options;
};

class GachaConfirmSceneView : public PopUpBase
{
    COMPONENT(GachaConfirmSceneView)

public:
    Delegate<void()> OnClose;
    Delegate<void()> OnCrystalShopButtonClick;
    Delegate<void()> OnGachaRunButtonClick;

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    void CurtainCallBack() override { OnClose(); }
    // The rewards are bare pointers: the view doesn't own them, and their rows must live at least
    // as long as the call.
    void SetGachaConfirmWindow(const MstGachaButton& button, const Confirmation& info,
                               const std::vector<const MstDirectReward*>& rewards);

private:
    void ShowSTCWindow();
    void SetText(engine::Label* label, const Confirmation::Line& line);

    Inject<ITextUtil> textUtil;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<engine::Node> window;
    Ref<engine::Label> title;
    Ref<engine::Label> subTitle;
    Ref<engine::Label> noteText;
    Ref<ItemPossesionUseBar> ticketBar;
    Ref<ItemPossesionUseBar> totalCrystalBar;
    std::vector<Ref<ItemNotEnoughBar>> notEnoughBars; ///< What there is, and what is missing.
    Ref<StepGachaInfoBar> stepInfoBar;
    Ref<MainButton> importantButton;
    Ref<MainButton> cancelButton;
    Ref<MainButton> crystalShopButton;
    Ref<MainButton> gachaRunButton;
};

class GachaConfirmScenePresenter : public Presenter<GachaConfirmSceneView, GachaConfirmSceneModel>
{
public:
    explicit GachaConfirmScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class GachaConfirmSceneLifeTimeScope
    : public MVPLifetimeScope<GachaConfirmScenePresenter, GachaConfirmSceneModel, GachaConfirmSceneView>
{
    COMPONENT(GachaConfirmSceneLifeTimeScope)
};

} // namespace k7n::Gacha
