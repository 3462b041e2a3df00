/*
 * Asks whether to go through with a draw, and passes the answer on. The model reads the button's
 * id from the scene's data pack, works out what would be used or is lacking, and sends it to the
 * view through a delegate; the view fills the window and reports clicks the same way. On a yes or
 * a trip to the shop, the screen is left first and the next step follows. The presenter ties both
 * sides together.
 */
#include "game/gacha/GachaConfirmScene.h"

#include "client/frame/packs/Shops.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/ImportantSubjectsPopUp.h"
#include "client/ui/MainButton.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaConfirmSceneView, PopUpBase, PopUpContainer, window, title, subTitle, noteText,
                   ticketBar, totalCrystalBar, notEnoughBars, stepInfoBar, importantButton, cancelButton,
                   crystalShopButton, gachaRunButton)
REGISTER_COMPONENT(GachaConfirmSceneLifeTimeScope, MVPLifetimeScope)

// The model

void GachaConfirmSceneModel::AfterBind()
{
    const GachaButtonId id = sceneDataPack->GetData<GachaConfirmSceneDataPack>().gachaButtonId;
    const MstGachaButton& button = table->MstGachaButtonTable->FindByGachaButtonId(id);
    const bool isStep = button.GachaStepNo != GachaStepNo{};
    // This delegate is the one set in BindToModel, so the binding has to be done by now. Buttons
    // without a step get an empty list of rewards.
    OnSetGachaConfirmWindow(button, maker.Make(button),
                            isStep ? options.RewardsOf(button) : std::vector<const MstDirectReward*>());
    Model::AfterBind();
}

void GachaConfirmSceneModel::Close()
{
    LeaveScreen().Forget();
}

/// The scope goes with the screen, so whatever comes afterwards is fetched before.
Task<> GachaConfirmSceneModel::Leave(bool draws)
{
    const GachaButtonId button = sceneDataPack->GetData<GachaConfirmSceneDataPack>().gachaButtonId;
    const Ref<IPresenter> below = ScreenBelow();
    const Ref<SceneLoaderManager> screens = &*sceneLoaderManager;
    // If the screen isn't left, neither the shop opens nor the draw starts. After this wait the
    // code keeps to its locals and no longer touches members.
    if (!co_await LeaveScreen())
        co_return;
    // A draw isn't run here: the screen below receives the button's id. Without a screen below,
    // nothing follows.
    if (!draws)
        screens->OpenCrystalShop(Shop::Purchase::ShopState::Normal);
    else if (below)
        below->ReceiveData(button);
}

// The view

void GachaConfirmSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<GachaConfirmSceneView>();
    cancelButton->OnClick.Set(Bind(this, &GachaConfirmSceneView::CurtainCallBack));
    // The lambdas look up the delegates at the click, so it doesn't matter that the presenter may
    // set them after this runs.
    crystalShopButton->OnClick.Set(Bind(this, [this] { OnCrystalShopButtonClick(); }));
    gachaRunButton->OnClick.Set(Bind(this, [this] { OnGachaRunButtonClick(); }));
    importantButton->OnClick.Set(Bind(this, &GachaConfirmSceneView::ShowSTCWindow));
}

void GachaConfirmSceneView::ShowSTCWindow()
{
    PopUpContainer->CreatePopup<ImportantSubjectsPopUp>()->Open();
}

// A text id of 0 stands for no line: the label is hidden and its old text left alone.
void GachaConfirmSceneView::SetText(engine::Label* label, const Confirmation::Line& line)
{
    label->GetNode().SetActive(line.textId != 0);
    if (line.textId != 0)
        textUtil->SetLabelText(label, line.textId, line.values);
}

void GachaConfirmSceneView::SetGachaConfirmWindow(const MstGachaButton& button, const Confirmation& info,
                                                  const std::vector<const MstDirectReward*>& rewards)
{
    constexpr float bare = 400;
    constexpr float bar = 92;
    float height = bare;
    // Showing a bar and making room for it go together, so the window can't get out of step with
    // its contents. A ticket bar and a crystal bar make 400 + 2 * 92 = 584; a step bar on top of
    // them makes 676.
    const auto show = [&height](const engine::Component& part, bool isShown) {
        part.GetNode().SetActive(isShown);
        height += isShown ? bar : 0;
    };
    // The second title is for a draw that can't be paid but could be after a visit to the shop. A
    // draw that is impossible without that way out keeps the first.
    textUtil->SetLabelText(title, info.canDraw || !info.leadsToShop ? 70000018 : 70000019);
    SetText(subTitle, info.subTitle);
    SetText(noteText, info.note);
    show(*ticketBar, info.used.has_value());
    if (info.used)
        ticketBar->SetItem(info.used->item, info.used->count);
    show(*totalCrystalBar, info.usedCrystals > 0);
    totalCrystalBar->SetCrystals(info.usedCrystals);
    // Spare bars are hidden and add no height. The last item owned is red and those before it
    // white: of two, the second is red.
    for (std::size_t i = 0; i < notEnoughBars.size(); ++i) {
        show(*notEnoughBars[i], i < info.owned.size());
        if (i < info.owned.size())
            notEnoughBars[i]->SetItem(info.owned[i].item, info.owned[i].count,
                                      i + 1 == info.owned.size() ? ItemNotEnoughColor::Red
                                                                 : ItemNotEnoughColor::White);
    }
    const bool isStep = button.GachaStepNo != GachaStepNo{};
    show(*stepInfoBar, isStep);
    // InitQuestion adds reward icons, so it is called just for steps, where the bar is seen.
    if (isStep)
        stepInfoBar->InitQuestion(button, rewards);
    importantButton->GetNode().SetActive(info.hasNotice);
    crystalShopButton->GetNode().SetActive(info.leadsToShop);
    gachaRunButton->GetNode().SetActive(info.canDraw);
    // Set last, once each bar has added its share.
    window->SetHeight(height);
}

// Connecting

void GachaConfirmScenePresenter::BindToModel()
{
    model->OnSetGachaConfirmWindow = Bind(view, &GachaConfirmSceneView::SetGachaConfirmWindow);
}

void GachaConfirmScenePresenter::BindToView()
{
    view->OnClose = Bind(model, &GachaConfirmSceneModel::Close);
    // These two are what the lambdas in Initialize call; both lead to the model, which leaves the
    // screen before anything else opens.
    view->OnCrystalShopButtonClick = Bind(model, &GachaConfirmSceneModel::ShowCrystalShop);
    view->OnGachaRunButtonClick = Bind(model, &GachaConfirmSceneModel::GachaRun);
}

} // namespace k7n::Gacha
