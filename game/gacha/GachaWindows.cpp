/*
 * Fills the gacha's pop-ups with what their openers left in the scene's data pack. On AfterBind
 * each model takes its pack, adds file names from the gacha table where it needs them, and calls a
 * delegate that its presenter has tied to the view; the view then shows a picture or clones a bar
 * for each entry. The step-up and points windows close by themselves, while the ticket window
 * closes through its model, which decides what comes after it.
 */
#include "game/gacha/GachaWindows.h"

#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/packs/Home.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Utf.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"
#include "schema/messages/Items.h"

namespace k7n::Gacha {

COMPONENT_FIELDS(GachaWindowView, PopUpBase, PopUpContainer, closeBtn)
REGISTER_COMPONENT(GachaStepUpInfoSceneView, GachaWindowView, image)
REGISTER_COMPONENT(GachaStepUpInfoSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(GachaPtExchangeBar, engine::Component, points, feathers)
REGISTER_COMPONENT(GachaPtConfirmSceneView, GachaWindowView, barTemplate)
REGISTER_COMPONENT(GachaPtConfirmSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(TicketGachaAttentionBar, engine::Component, ticketName, remainTime)
REGISTER_COMPONENT(SpecialTicketGachaAttentionSceneView, GachaWindowView, gachaIcon, gachaIconImage,
                   barTemplate, openGachaButton)
REGISTER_COMPONENT(SpecialTicketGachaAttentionSceneLifeTimeScope, MVPLifetimeScope)

void GachaWindowView::SetUpClosing()
{
    // Calls the virtual CurtainCallBack, so the button follows whatever a derived window does
    // there: the ticket window's override sends it to the model instead of leaving directly.
    closeBtn->OnClick.Set(Bind(this, [this] { CurtainCallBack(); }));
}

// Steps

void GachaStepUpInfoSceneModel::AfterBind()
{
    // An id that the table doesn't hold is no error: the view then gets an empty picture name.
    const GachaId id = sceneDataPack->GetData<GachaStepUpInfoSceneDataPack>().gachaId;
    const MstGacha* gacha = table->MstGachaTable->TryFindByGachaId(id);
    OnInit(gacha ? std::string(gacha->GachaStepUpFileName) : std::string());
    Model::AfterBind();
}

void GachaStepUpInfoSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<GachaStepUpInfoSceneView>();
    SetUpClosing();
}

// Points

void GachaPtExchangeBar::Init(const ItemCount& consumed)
{
    // Both bars show the same count, as points turn into feathers one for one: 30 points stand
    // beside 30 feathers.
    points->SetItem(consumed.ItemId, consumed.Count, ItemNotEnoughColor::White);
    feathers->SetItem(ItemId::PinkFeather, consumed.Count, ItemNotEnoughColor::Greed);
}

void GachaPtConfirmSceneModel::AfterBind()
{
    OnSetLabel(sceneDataPack->GetData<GachaPtConfirmSceneDataPack>().consumedItems);
    Model::AfterBind();
}

void GachaPtConfirmSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<GachaPtConfirmSceneView>();
    SetUpClosing();
}

void GachaPtConfirmSceneView::SetLabel(const std::vector<engine::Shared<ItemCount>>& items)
{
    // The clones go under the template's own parent, and none are removed here, so a second call
    // would add its bars to those of the first.
    for (const auto& item : items) {
        engine::Node* bar = engine::Instantiate(*barTemplate, barTemplate->Parent());
        bar->SetActive(true);
        bar->Get<GachaPtExchangeBar>()->Init(*item);
    }
}

// Tickets

void TicketGachaAttentionBar::Init(const std::string& name, engine::TimeSpan left)
{
    // Counted and cut in UTF-32, because a cut in the UTF-8 bytes could split a character. A name
    // of 30 letters stays whole; one of 31 keeps its first 28, followed by the dots.
    const std::u32string letters = engine::ToUtf32(name);
    constexpr std::size_t longest = 30;
    ticketName->SetText(letters.size() > longest ? engine::ToUtf8(letters.substr(0, longest - 2)) + "..."
                                                 : name);
    // The largest unit that has at least one whole wins, and the rest is dropped: 2 days and 5
    // hours show as 2 with the first text, 45 minutes as 45 with the last.
    const auto [textId, value] = left.Days() >= 1    ? std::pair(70000052, left.Days())
                                 : left.Hours() >= 1 ? std::pair(70000053, left.Hours())
                                                     : std::pair(70000054, left.Minutes());
    const StringReplaceParam param{"<val>", std::to_string(value)};
    textUtil->SetLabelText(remainTime, textId, {&param, 1});
}

void SpecialTicketGachaAttentionSceneModel::AfterBind()
{
    // The table is asked only if there is an entry, since front() on an empty vector is undefined.
    // Of several tickets only the first one's banner is looked up, and the view doesn't show it
    // then.
    const auto& infos = sceneDataPack->GetData<SpecialTicketGachaAttentionSceneDataPack>().attentionInfos;
    const MstGacha* gacha =
        infos.empty() ? nullptr : table->MstGachaTable->TryFindByGachaId(infos.front().gachaId);
    OnInit(infos, gacha ? std::string(gacha->GachaBannerFileName) : std::string());
    Model::AfterBind();
}

/// Who goes on to the gacha leaves the home's other notices for later.
Task<> SpecialTicketGachaAttentionSceneModel::Leave(bool toGacha)
{
    // What is needed after the await is taken into locals first, the infos as a copy, so that
    // nothing below reads this model or its data pack once the screen has been left.
    const auto infos = sceneDataPack->GetData<SpecialTicketGachaAttentionSceneDataPack>().attentionInfos;
    const Ref<SceneLoaderManager> screens = &*sceneLoaderManager;
    const Ref<ISceneLoader> loader = &*sceneLoader;
    if (!co_await LeaveScreen())
        co_return;
    // A single ticket leads straight to its gacha; with several, a default GachaId is passed, as
    // none of them is preferred. The home is told only if its presenter can be found.
    if (toGacha)
        screens->OpenGachaMenuScene(infos.size() == 1 ? infos.front().gachaId : GachaId{}, {});
    else if (auto* home = loader->FindScreen<Home::IHomeScenePresenter>())
        home->AfterGachaAttention();
}

void SpecialTicketGachaAttentionSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<SpecialTicketGachaAttentionSceneView>();
    // The lambda reads OnShowGacha at the click, so the presenter may still bind it after this.
    openGachaButton->OnClick.Set(Bind(this, [this] { OnShowGacha(); }));
    SetUpClosing();
}

void SpecialTicketGachaAttentionSceneView::Init(const std::vector<TicketGachaAttentionInfo>& attentionInfos,
                                                const std::string& bannerName)
{
    // With several tickets one banner would speak for the first alone, so the icon stays hidden.
    gachaIcon->SetActive(attentionInfos.size() == 1);
    if (attentionInfos.size() == 1)
        picture.Show(gachaIconImage, bannerName);
    for (const TicketGachaAttentionInfo& info : attentionInfos) {
        engine::Node* bar = engine::Instantiate(*barTemplate, barTemplate->Parent());
        bar->SetActive(true);
        bar->Get<TicketGachaAttentionBar>()->Init(info.ticketName, info.remainTime);
    }
}

} // namespace k7n::Gacha
