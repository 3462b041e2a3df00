/*
 * Fills the windows for a news page or a gacha's details, and the screen behind them. OpenPage
 * reads the data pack, creates the window for its detail type, awaits its Setup and only then
 * opens it. A gacha window looks up its record, adds the introduced cards, picks the views to show
 * and leaves the page itself to the plain window's Setup.
 */
#include "game/news/NewsDetailScene.h"

#include "client/frame/screens/GameManager.h"
#include "client/frame/services/Gacha.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/icons/CardDetailContent.h"
#include "client/ui/pages/LayoutText.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"

namespace k7n::News {

REGISTER_COMPONENT(NewsDetailPopUp, PopUpBase, closeBtn, uiLayout)
REGISTER_COMPONENT(GachaDetailWindow, NewsDetailPopUp, _tabsParent, _viewTabs, _viewWindows, _singleViewTitle,
                   _cardDetailPrefab, _staffDetailScrollRect)
REGISTER_COMPONENT(NewsDetailSceneView, View, returnButton, popUpContainer)
REGISTER_COMPONENT(NewsDetailSceneLifeTimeScope, MVPLifetimeScope)

// A page

Task<bool> NewsDetailPopUp::Setup(const NewsDetailSceneDataPack& pack)
{
    PopUpBase::Initialize();
    closeBtn->OnClick.Set(Bind(this, [this] { CurtainCallBack(); }));
    co_await uiLayout->Build(Pages::UILayout::LoadWUNFile(pack.wun));
    uiLayout->Show();
    co_return true;
}

// A gacha

Task<bool> GachaDetailWindow::Setup(const NewsDetailSceneDataPack& pack)
{
    // Without a record the id is logged, and the false result makes OpenPage leave the screen
    // before a window opens.
    const MstGacha* const gacha = table->MstGachaTable->TryFindByGachaId(pack.gachaId);
    if (!gacha) {
        Pages::WUNError::CustomLog("指定されたガチャIDのレコードが存在しません id: " +
                                   std::to_string(static_cast<std::uint32_t>(pack.gachaId)) +
                                   " \n マスターを確認してください。");
        co_return false;
    }
    const bool detailCreated = CreateGachaDetail(*gacha);
    // The pack is const, so a copy takes the gacha's page. The base Setup gets that copy by
    // reference; awaiting it here keeps it alive in this coroutine's frame.
    NewsDetailSceneDataPack page = pack;
    page.wun = gachaUtil->GetGachaDetailPage(pack.gachaId);
    const bool hasGachaDetailId = !page.wun.empty();
    // Equal flags choose All. Cards without a page give GachaDetail, a page without cards gives
    // GachaPercentage.
    HandleViewType(detailCreated == hasGachaDetailId ? ViewType::All
                   : detailCreated                   ? ViewType::GachaDetail
                                                     : ViewType::GachaPercentage);
    co_return co_await NewsDetailPopUp::Setup(page);
}

bool GachaDetailWindow::CreateGachaDetail(const MstGacha& gacha)
{
    const auto& cards = gacha.CostumeIntroductionCharacterCardIds;
    for (const CharacterCardId id : cards) {
        // Copies go beside the prefab, under its parent, and each is switched on, so the prefab
        // may itself be inactive.
        auto* const detail = engine::Instantiate(_cardDetailPrefab, _cardDetailPrefab->GetNode().Parent());
        detail->GetNode().SetActive(true);
        detail->SetUp(id, false);
    }
    // One card turns vertical scrolling off; with two or more the setting stays as it was.
    if (cards.size() == 1)
        _staffDetailScrollRect->vertical = false;
    return !cards.empty();
}

void GachaDetailWindow::HandleViewType(ViewType type)
{
    const bool isAll = type == ViewType::All;
    _tabsParent->SetActive(isAll);
    _singleViewTitle->GetNode().SetActive(!isAll);
    _singleViewTitle->SetText(type == ViewType::GachaPercentage ? "提供割合" : "スタッフ詳細");
    // Tab i opens window i, so both lists need the same order: 0 for the cards, 1 for the page.
    for (std::size_t i = 0; i < _viewTabs.size(); ++i)
        _viewTabs[i]->Onclick = Bind(this, [this, i](bool) { SwitchViews(i); });
    SwitchViews(type == ViewType::GachaPercentage ? 1 : 0);
}

void GachaDetailWindow::SwitchViews(std::size_t index)
{
    for (std::size_t i = 0; i < _viewWindows.size(); ++i)
        _viewWindows[i]->SetActive(i == index);
}

// The screen

void NewsDetailSceneView::Initialize()
{
    returnButton->OnClick.Set(Bind(this, [this] { LeaveScreen().Forget(); }));
}

Task<> NewsDetailSceneView::OpenPage()
{
    const auto& pack = sceneDataPack->GetData<NewsDetailSceneDataPack>();
    Ref<NewsDetailPopUp> window;
    {
        // Ends with this block, so the indicator covers creating and building the window and is
        // gone before it opens.
        const LoadingIndicator indicator(*gameManager);
        if (pack.detailType == DetailType::GachaDetail)
            window = popUpContainer->CreatePopup<GachaDetailWindow>();
        else
            window = popUpContainer->CreatePopup<NewsDetailPopUp>();
        if (!co_await window->Setup(pack))
            co_return LeaveScreen().Forget();
    }
    co_await window->OpenWindow();
}

} // namespace k7n::News
