/*
 * Lists the player's past draws in a popup, one bar for each, and unfolds a bar into its cards.
 * The model hands over every stored draw, and the view makes a bar for it from a template. A tap
 * on a bar goes to SetScrollBar, which does all opening and closing and keeps the place of the
 * open draw for the scene's next start. A long press on a card goes from its row through bar and
 * view to the model, which opens the card's details.
 */
#include "game/gacha/GachaHistoryScene.h"

#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/CardTitle.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Gacha.h"

#include <algorithm>

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaHistoryCard, engine::Component, cardIcon, cardName)
REGISTER_COMPONENT(GachaHistoryBar, engine::Component, historyBtn, closeListBtn, gachaName, gachaTiming,
                   consumed, freeTag, arrow, cardParent, cards, gachaHistoryCardTemplate)
REGISTER_COMPONENT(GachaHistorySceneView, PopUpBase, PopUpContainer, noHistoryLabel, noteText, scrollRect,
                   gachaHistoryContent, closeButton)
REGISTER_COMPONENT(GachaHistorySceneLifeTimeScope, MVPLifetimeScope)

using engine::Tweens;

// A card

void GachaHistoryCard::Init(CharacterCardId id, Delegate<void(Own<CardData>)> OnLongClick)
{
    // The icon and the long press share this one object, so the details open for the very card
    // that is shown.
    const auto card = engine::New<GachaResultCardData>(id);
    cardIcon->SetInfo(card);
    cardIcon->SetLayout(CardLayoutType::Default);
    cardIcon->SetClickSE(CommonSE::None);
    cardIcon->InitClick({}, Bind(this, [card, show = std::move(OnLongClick)](CardData&) { show(card); }));
    const auto* master = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    cardName->SetText(master ? CardTitle(master->CardRarityCode, cardUtil->GetCardFullName(id))
                             : std::string());
}

// A draw

void GachaHistoryBar::Init(const GachaHistoryInfo& info, Delegate<void(Own<CardData>)> OnShowCardDetail)
{
    const MstGacha* gacha = table->MstGachaTable->TryFindByGachaId(info.GachaId);
    gachaName->SetText(gacha ? std::string(gacha->GachaName) : std::string());
    gachaTiming->SetText(info.GachaRunTime.Format("yyyy.M.d  H:mm"));
    // A draw that consumed nothing counts as free.
    freeTag->SetActive(info.ConsumedItems.empty());
    // Slots beyond the consumed items are hidden, and items beyond the slots aren't shown.
    for (std::size_t i = 0; i < consumed.size(); ++i) {
        const bool isThere = i < info.ConsumedItems.size();
        consumed[i]->GetNode().SetActive(isThere);
        if (isThere)
            consumed[i]->SetItem(info.ConsumedItems[i]->ItemId, info.ConsumedItems[i]->Count,
                                 ItemNotEnoughColor::White);
    }
    results = info.GachaResults;
    showCardDetail = std::move(OnShowCardDetail);
    constexpr float spacing = 12;
    constexpr float margins = 110; // With the button that folds it up.
    // The rows don't exist yet, so the height is worked out from the template. Ten cards of height
    // 100 need (100 + 12) * 10 + 110 = 1230.
    parentHeight =
        (gachaHistoryCardTemplate->Size().y + spacing) * static_cast<float>(info.GachaResults.size()) +
        margins;
    // Both buttons report the same tap; whether it opens or closes is decided from the bar's
    // state.
    for (MainButton* button : {historyBtn.Get(), closeListBtn.Get()})
        button->OnClick.Set(Bind(this, [this] { OnClick(*this); }));
}

/// A hundred draws have a thousand cards, of which few are looked at.
void GachaHistoryBar::ShowCards()
{
    // Taking the list leaves it empty, so opening the bar again makes no second set of rows.
    for (const CharacterCardId id : std::exchange(results, {})) {
        engine::Node* row = engine::Instantiate(*gachaHistoryCardTemplate, cards);
        row->SetActive(true);
        row->Get<GachaHistoryCard>()->Init(id, showCardDetail);
    }
}

void GachaHistoryBar::OpenCardParent(float shiftTime)
{
    ShowCards();
    isOpen = true;
    arrow->SetActive(false);
    cardParent->Open({}, parentHeight, shiftTime);
}

void GachaHistoryBar::CloseCardParent()
{
    isOpen = false;
    arrow->SetActive(true);
    cardParent->Close(true);
}

// The model

void GachaHistorySceneModel::AfterBind()
{
    // Without any draws the label is shown instead of bars.
    const auto& history = userData->UserGachaTable->GetAllGachaHistoryInfos();
    for (const auto& entry : history)
        OnInitGachaHistoryList(*entry);
    if (history.empty())
        OnShowNoHistoryLabel();
    Model::AfterBind();
}

void GachaHistorySceneModel::ShowCardDetail(Own<CardData> card)
{
    sceneLoaderManager->OpenCardDetailsScene(std::move(card));
}

// The view

void GachaHistorySceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<GachaHistorySceneView>();
    closeButton->OnClick.Set(Bind(this, &GachaHistorySceneView::CurtainCallBack));
    // Both texts start hidden: the note appears with the first draw, the label when there are
    // none.
    noHistoryLabel->SetActive(false);
    noteText->GetNode().SetActive(false);
}

void GachaHistorySceneView::AfterBind()
{
    const auto open = sceneDataPack->Kept<OpenDraw>().place;
    // The kept place may lie beyond the present list, and then all bars stay folded.
    if (open && *open < gachaHistoryBarList.size())
        SetScrollBar(*gachaHistoryBarList[*open]);
    Begin(OpenWindow());
}

void GachaHistorySceneView::InitGachaHistoryList(const GachaHistoryInfo& info)
{
    noteText->GetNode().SetActive(true);
    // The copy goes next to the template, under the same parent.
    engine::Node* entry = engine::Instantiate(*gachaHistoryContent, gachaHistoryContent->Parent());
    entry->SetActive(true);
    auto* bar = entry->GetInChildren<GachaHistoryBar>(true);
    bar->OnClick = Bind(this, &GachaHistorySceneView::SetScrollBar);
    // The details are asked for only through MakeRoom, which gets the call as its continuation.
    bar->Init(info, Bind(this, [this](Own<CardData> card) {
                  MakeRoom(Bind(this, [this, card] { OnShowCardDetail(card); }));
              }));
    gachaHistoryBarList.emplace_back(bar);
}

/// One draw is open at a time, and its bar moves to the top.
void GachaHistorySceneView::SetScrollBar(GachaHistoryBar& tapped)
{
    // Must be read before the loops, which close the tapped bar too.
    const bool opens = !tapped.GetOpenStatus();
    // The summed height of the bars above the tapped one, with 14 between them. Two folded bars of
    // height 100 give 2 * 114 = 228.
    float before = 0;
    for (const auto& bar : gachaHistoryBarList) {
        // Closed before its height is read; otherwise its unfolded cards would count in the sum.
        if (bar->GetOpenStatus())
            bar->CloseCardParent();
        if (bar.Get() == &tapped)
            break;
        before += bar->GetNode().Size().y + 14;
    }
    // The first loop stopped at the tapped bar, so an open one further down is still to be closed.
    for (const auto& bar : gachaHistoryBarList) {
        if (bar.Get() != &tapped && bar->GetOpenStatus())
            bar->CloseCardParent();
    }
    auto& open = sceneDataPack->Kept<OpenDraw>().place;
    // Cleared first, so that a tap that only closes leaves no draw to be opened next time.
    open.reset();
    if (!opens)
        return;
    const auto place = std::ranges::find(gachaHistoryBarList, &tapped, &Ref<GachaHistoryBar>::Get);
    open = static_cast<std::size_t>(place - gachaHistoryBarList.begin());
    tapped.OpenCardParent(shiftTime);
    // A list still gliding from a swipe would work against the tween.
    scrollRect->StopMovement();
    Tweens::MoveY(scrollRect->content, before, shiftTime);
}

} // namespace k7n::Gacha
