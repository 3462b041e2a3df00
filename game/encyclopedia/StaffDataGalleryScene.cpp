/*
 * Lists one character's released cards, either as a gallery to look through or as a picker for the
 * voice screen; the pack's openType decides which, and with it the sorting, the effect of a tap
 * and what closing saves. AfterBind builds galleryInfos once. Later changes of filter, order or
 * layout go through GetList, which works on a copy, and reach the view by OnSetScrollView. Input
 * comes back through the view's delegates. OnInit has to reach the view before the first refresh,
 * because the view's openType steers how it draws.
 */
#include "game/encyclopedia/StaffDataGalleryScene.h"

#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/Cards.h"
#include "client/ui/Buttons.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "game/encyclopedia/CastPictures.h"
#include "game/encyclopedia/StaffDataScene.h"
#include "game/encyclopedia/StaffDataVoiceScene.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

#include <algorithm>

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataGallerySceneView, View, ground, lists, pages, typeBtn, typeIcons,
                   galleryAmountText, sortFilterButton, labelReturnButton, noCardLabel, characterImage,
                   tachieData)
REGISTER_COMPONENT(StaffDataGallerySceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr std::string_view TypeKey = "staff_data_gallery_open_type";
constexpr Card::SortFilterWinType SortSettings = Card::SortFilterWinType::WaittingList;

} // namespace

// The model

void StaffDataGallerySceneModel::Initialize()
{
    // Gallery mode never opens the sort screen, its button being a plain switch in
    // OnClickSortButtonInGallery, so the pack is filled for voices only.
    if (!IsForVoices())
        return;
    sortFilterPack.SortFilterWinType = SortSettings;
    sortFilterPack.HideFreeWord = true;
    sortFilterPack.HideFilterList = {Card::FilterType::Affiliation};
    sortFilterPack.DisableSortList = {Card::SortType::Character};
}

StaffDataGalleryType StaffDataGallerySceneModel::FirstType()
{
    using enum StaffDataGalleryType;
    // Picking a voice starts with S whatever was saved. Otherwise only a stored value equal to L
    // gives L; with nothing stored, or a number that fits neither, the result is S.
    const bool isLarge = !IsForVoices() && Util::LoadInt(TypeKey, static_cast<int>(S)) == static_cast<int>(L);
    return isLarge ? L : S;
}

void StaffDataGallerySceneModel::AfterBind()
{
    std::vector<const MstCharacterCard*> cards;
    const engine::DateTime now = TimeManager::GetActualServerTime();
    for (const MstCharacterCard& card : table->MstCharacterCardTable->All()) {
        // A card released exactly now is in. Later ones are dropped here, so they don't count
        // towards the total either.
        if (card.CharacterId == Pack().characterId && card.ReleaseDateTime <= now)
            cards.push_back(&card);
    }
    // Highest rarity code first. The sort is stable, so codes 2, 3, 2 become 3, 2, 2 with the two
    // 2s still in table order.
    std::ranges::stable_sort(cards, std::ranges::greater(), &MstCharacterCard::CardRarityCode);
    for (const MstCharacterCard* card : cards) {
        auto info = engine::New<StaffDataGalleryInfo>(card->CharacterCardId);
        // Cards the player lacks stay in the list with isUnlock false, so they can be shown on
        // demand and counted in the total.
        info->isUnlock = static_cast<bool>(userData->UserCharacterCardTable->FindById(card->CharacterCardId));
        galleryInfos.push_back(std::move(info));
    }
    // Must precede RefreshCardList: the view stores openType here, and its SetSortBtn and
    // SetScrollView read it.
    OnInit(Pack().characterId, Pack().openType);
    RefreshCardList();
    Model::AfterBind();
}

std::vector<GalleryCard> StaffDataGallerySceneModel::GetList()
{
    // A copy of the vector, so erasing, sorting and reversing leave galleryInfos whole for the
    // next call and for the count of owned cards.
    std::vector<GalleryCard> cards = galleryInfos;
    // When isShowUnlock is true, owned and unowned cards both stay; when it is false, only owned
    // ones do.
    if (!Pack().isShowUnlock)
        std::erase_if(cards, [](const GalleryCard& card) { return !card->isUnlock; });
    if (IsForVoices()) {
        const auto state = cardLists->SortAndFilter(cards, SortSettings);
        // Both are kept in members because the button's label and mark and the list's caption need
        // them after this call.
        sortType = state.sortType;
        isFiltered = state.isFiltered;
    }
    // Comes last so that it turns round the finished order, whether by rarity or by the player's
    // sort: 3, 2, 1 becomes 1, 2, 3.
    if (Chosen().isReverse)
        std::ranges::reverse(cards);
    return cards;
}

void StaffDataGallerySceneModel::RefreshCardList()
{
    // GetList runs first because, for voices, it renews sortType and isFiltered, which the next
    // call sends to the button.
    std::vector<GalleryCard> cards = GetList();
    OnSetSortBtn(sortType, IsForVoices() ? isFiltered : !Pack().isShowUnlock, Chosen().isReverse);
    const auto owned = static_cast<std::size_t>(
        std::ranges::count_if(galleryInfos, [](const GalleryCard& card) { return card->isUnlock; }));
    // With 10 released cards of which 4 are owned, the view shows "4 / 10" while unowned cards are
    // listed and "4 / 4" while they are hidden.
    OnSetAmount(Pack().isShowUnlock ? galleryInfos.size() : owned, owned);
    OnSetScrollView(std::move(cards), Chosen().type, sortType);
}

void StaffDataGallerySceneModel::ChangeGalleryType()
{
    // A reference into the kept layout, so the new type is also what ChangeOrder, RefreshCardList
    // and the save in Close read later.
    StaffDataGalleryType& type = Chosen().type;
    type = type == StaffDataGalleryType::L ? StaffDataGalleryType::S : StaffDataGalleryType::L;
    OnSetScrollView(GetList(), type, sortType);
}

void StaffDataGallerySceneModel::ChangeOrder(bool isDesc)
{
    Chosen().isReverse = isDesc;
    OnSetScrollView(GetList(), Chosen().type, sortType);
}

void StaffDataGallerySceneModel::OnClickSortButtonInGallery()
{
    if (IsForVoices()) {
        sceneLoaderManager->OpenCardSortFilterScene(sortFilterPack);
        return;
    }
    // Written back into the data pack, from which Close passes the setting on to
    // StaffDataScenePresenter.
    Pack().isShowUnlock = !Pack().isShowUnlock;
    RefreshCardList();
}

void StaffDataGallerySceneModel::OpenGalleryImageScene(CharacterCardId id)
{
    sceneLoaderManager->OpenStaffDataGalleryImageScene(id);
}

void StaffDataGallerySceneModel::OnOpenCardDetailScene(CharacterCardId id)
{
    sceneLoaderManager->OpenCardDetailsScene(engine::New<CardData>(id));
}

void StaffDataGallerySceneModel::SetVoiceCard(CharacterCardId id)
{
    // The voice screen gets the chosen card before this one leaves; if it isn't found, the screen
    // just closes.
    if (auto* voices = sceneLoader->FindScreen<StaffDataVoiceScenePresenter>())
        voices->RefreshVoiceList(id);
    LeaveScreen().Forget();
}

void StaffDataGallerySceneModel::Close()
{
    // For voices nothing is passed on or saved, so browsing there doesn't alter the layout stored
    // for the gallery.
    if (!IsForVoices()) {
        if (auto* top = sceneLoader->FindScreen<StaffDataScenePresenter>())
            top->RefreshGallery(Pack().characterId, Pack().isShowUnlock);
        Util::SaveInt(TypeKey, static_cast<int>(Chosen().type));
    }
    LeaveScreen().Forget();
}

// The view

void StaffDataGallerySceneView::Initialize()
{
    // These lambdas read the delegates when pressed, not now, so the presenter may fill them after
    // this has run.
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    typeBtn->OnClick.Set(Bind(this, [this] { OnChangeGalleryType(); }));
    sortFilterButton->OnClick = Bind(this, [this] { OnSort(); });
    sortFilterButton->OnDecsChange = Bind(this, [this](bool isDesc) { OnChangeOrder(isDesc); });
    textUtil->SetLabelText(sortFilterButton->Text(), 11200016);
    for (StaffDataGalleryContentLoop* list : lists)
        list->Init(
            {}, {Bind(this, &StaffDataGallerySceneView::OnClick),
                 Bind(this, [this](const GalleryCard& card) { OnOpenCardDetail(card->CharacterCardId); })});
}

void StaffDataGallerySceneView::Init(CharacterId id, StaffDataCardOpenType type)
{
    openType = type;
    const bool isForVoices = type == StaffDataCardOpenType::Voice;
    labelReturnButton->SetTitle(characterUtil->GetKernedCharacterEngName(id));
    textUtil->SetLabelText(labelReturnButton->LabelText(), isForVoices ? 11200019 : 11200018);
    sortFilterButton->SetClickSE(isForVoices ? CommonSE::Open : CommonSE::Select);
    typeBtn->GetNode().SetActive(!isForVoices);
    galleryAmountText->GetNode().SetActive(!isForVoices);
    ground->Show(characterUtil->GetCharacterColor(id));
    ShowTachie(*characterImage, tachieData->FindByCharacterId(id));
}

void StaffDataGallerySceneView::SetAmount(std::size_t total, std::size_t owned)
{
    galleryAmountText->SetText(std::to_string(owned) + " / " + std::to_string(total));
}

void StaffDataGallerySceneView::SetScrollView(std::vector<GalleryCard> cards, StaffDataGalleryType type,
                                              Card::SortType sortType)
{
    // The enum value is the index: for S, which is 1, pages[1] is shown and typeIcons[0] is lit,
    // as the icon stands for the layout the button switches to.
    const auto shown = static_cast<std::size_t>(type);
    for (std::size_t i = 0; i < lists.size(); ++i) {
        pages[i]->SetActive(i == shown);
        typeIcons[i]->SetActive(i != shown);
    }
    // Has to be asked before the cards are moved into the list below.
    noCardLabel->GetNode().SetActive(cards.empty());
    lists[shown]->SetCaption(openType == StaffDataCardOpenType::Voice ? LayoutOf(sortType)
                                                                      : CardLayoutType::Default);
    lists[shown]->RefreshInfoList(std::move(cards));
}

void StaffDataGallerySceneView::SetSortBtn(Card::SortType sortType, bool hasMark, bool isReverse)
{
    sortFilterButton->SetDesc(isReverse);
    sortFilterButton->SetIsOn(hasMark);
    // In gallery mode the label keeps the fixed text set in Initialize; only the voice picker
    // names the current sort.
    if (openType == StaffDataCardOpenType::Voice)
        textUtil->SetLabelText(sortFilterButton->Text(), SortTextOf(sortType));
}

void StaffDataGallerySceneView::OnClick(const GalleryCard& card)
{
    const bool isForVoices = openType == StaffDataCardOpenType::Voice;
    PlaySE(isForVoices ? CommonSE::Decision : CommonSE::Open);
    (isForVoices ? OnSetVoiceCard : OnOpenGalleryImage)(card->CharacterCardId);
}

// What connects them

void StaffDataGalleryScenePresenter::BindToModel()
{
    using V = StaffDataGallerySceneView;
    model->OnInit = Bind(view, &V::Init);
    model->OnSetAmount = Bind(view, &V::SetAmount);
    model->OnSetScrollView = Bind(view, &V::SetScrollView);
    model->OnSetSortBtn = Bind(view, &V::SetSortBtn);
}

void StaffDataGalleryScenePresenter::BindToView()
{
    using M = StaffDataGallerySceneModel;
    view->OnClose = Bind(model, &M::Close);
    view->OnChangeGalleryType = Bind(model, &M::ChangeGalleryType);
    view->OnChangeOrder = Bind(model, &M::ChangeOrder);
    view->OnSort = Bind(model, &M::OnClickSortButtonInGallery);
    view->OnOpenGalleryImage = Bind(model, &M::OpenGalleryImageScene);
    view->OnOpenCardDetail = Bind(model, &M::OnOpenCardDetailScene);
    view->OnSetVoiceCard = Bind(model, &M::SetVoiceCard);
}

} // namespace k7n::StaffData
