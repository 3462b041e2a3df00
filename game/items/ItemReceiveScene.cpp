/*
 * Runs the scene that presents granted rewards. On its first start the model merges the rewards,
 * looks for new cards and asks the view to play their presentation or to open the window at once.
 * Model and view know each other through delegates that the presenter sets, and AfterBind calls
 * them, so they must be bound by then. Both sides read the same pack in sceneDataPack, whose
 * IsAlreadyOpen tells a first start from a return. Leave ends the scene and tells the listeners
 * how it was closed.
 */
#include "game/items/ItemReceiveScene.h"

#include "client/frame/services/Cards.h"
#include "client/ui/illust/CardGetAnimationController.h"
#include "client/user/UserData.h"
#include "schema/messages/Cards.h"

namespace k7n::Item {

REGISTER_COMPONENT(ItemReceiveSceneView, View, PopUpContainer)
REGISTER_COMPONENT(ItemReceiveSceneLifeTimeScope, MVPLifetimeScope)

namespace {

/// Adds to the first entry of the same thing; false when there is none yet.
template <class T, class Id>
bool Merge(const Rewards& list, const ReceiveData& reward, Id T::*id, int T::*count)
{
    // A reward of another kind also gives false, which lets Prepare try the next kind.
    const auto* added = dynamic_cast<const T*>(&reward);
    if (!added)
        return false;
    for (const auto& entry : list) {
        if (auto* same = dynamic_cast<T*>(entry.Get()); same && same->*id == added->*id) {
            same->*count += added->*count;
            return true;
        }
    }
    return false;
}

} // namespace

// Items of 5 and 10 with the same id become one entry of 15. Cards of 2 and 1 become one entry
// with a CardCount of 3, which then stands in the result three times.
Rewards ItemReceiveSceneModel::Prepare(const Rewards& received)
{
    Rewards merged;
    for (const auto& reward : received) {
        // The chain stops at the first merge that succeeds. Kinds without a count, such as honors,
        // fail all three and are added as they are.
        if (!Merge(merged, *reward, &ReceiveItemData::ItemId, &ReceiveItemData::ItemCount) &&
            !Merge(merged, *reward, &ReceiveCardData::CardId, &ReceiveCardData::CardCount) &&
            !Merge(merged, *reward, &ReceivePinData::PinId, &ReceivePinData::PinCount))
            merged.push_back(reward);
    }
    Rewards prepared;
    for (const auto& reward : merged) {
        const auto* card = dynamic_cast<const ReceiveCardData*>(reward.Get());
        const auto* pin = dynamic_cast<const ReceivePinData*>(reward.Get());
        const int copies = card ? card->CardCount : pin ? pin->PinCount : 1;
        // A card or a pin with a count of 0 or less drops out. Without the max, a negative count
        // would become a huge size.
        prepared.insert(prepared.end(), static_cast<std::size_t>(std::max(copies, 0)), reward);
    }
    return prepared;
}

/// Those of which the player has no more copies than he has just got.
std::vector<CharacterCardGetResult> ItemReceiveSceneModel::FindNewCards(const Rewards& prepared) const
{
    std::vector<CharacterCardGetResult> cards;
    for (const auto& reward : prepared) {
        const auto* card = dynamic_cast<const ReceiveCardData*>(reward.Get());
        const auto owned = card ? userData->UserCharacterCardTable->FindById(card->CardId) : nullptr;
        // Relies on the CardCount that Prepare has summed up. With 2 just received, a
        // DuplicatedCardCount of 1 passes and one of 2 does not. The count over cards is needed
        // because Prepare repeats a card for its copies, and it should be presented once.
        if (owned && static_cast<int>(owned->DuplicatedCardCount) < card->CardCount &&
            std::ranges::count(cards, card->CardId, &CharacterCardGetResult::CharacterCardId) == 0)
            cards.push_back({.CharacterCardId = card->CardId, .IsNew = true});
    }
    return cards;
}

void ItemReceiveSceneModel::AfterBind()
{
    Model::AfterBind();
    // A reference into the shared data, so the changes below are what the view reads later.
    ItemReceiveSceneDataPack& pack = Pack();
    // The presentation of a card was a screen of its own, and this one has come back.
    if (std::exchange(pack.IsAlreadyOpen, true))
        return ContinueCardGetProcessAction();
    // Must not run again on its own result: the repeated copies would be added up and multiplied
    // once more. The flag above sees to that.
    pack.ReceiveDataList = Prepare(pack.ReceiveDataList);
    pack.NewCardList.clear();
    // Other types leave the list of new cards empty and go straight to the window.
    const auto type = pack.ItemReceiveWindowTextType;
    if (type == ItemReceiveWindowTextType::PresentBox || type == ItemReceiveWindowTextType::Mission ||
        type == ItemReceiveWindowTextType::BirthDayCampaign)
        pack.NewCardList = FindNewCards(pack.ReceiveDataList);
    pack.NewCardList.empty() ? OpenItemReceivePopupAction() : PlayCardGetDirectingAction();
}

Task<> ItemReceiveSceneModel::Leave(bool byOtherButton)
{
    // Both listeners are fetched before the wait, so the loop at the end needs neither the
    // container nor the pack once the screen has been left.
    const ItemReceiveListener below(container.TryResolve<ItemReceiveSceneUpdater>());
    const ItemReceiveListener caller = Pack().updater;
    // The other button is reported before leaving, and to this listener alone; the caller's
    // updater hears nothing of it.
    if (byOtherButton && below.Get())
        below.Get()->OnClickItemReceiveSceneOtherButton();
    if (!co_await LeaveScreen() || byOtherButton)
        co_return;
    for (const ItemReceiveListener& listener : {below, caller}) {
        if (auto* updater = listener.Get())
            updater->OnClickItemReceiveSceneOkOrCurtainButton();
    }
}

// The view

void ItemReceiveSceneView::PlayCardGetDirecting()
{
    // The first callback shows one card, the second opens the window. OpenCardGetPopUp leads back
    // through ContinueCardGetProcess, which passes the same two on, and so the cards follow one
    // another.
    cardGetUtil
        ->PlayCardGetDirecting(sceneDataPack->GetData<ItemReceiveSceneDataPack>().NewCardList,
                               Bind(this, &ItemReceiveSceneView::OpenCardGetPopUp),
                               Bind(this, &ItemReceiveSceneView::OpenItemReceivePopup))
        .Forget();
}

void ItemReceiveSceneView::ContinueCardGetProcess()
{
    cardGetUtil->ContinueProcess(Bind(this, &ItemReceiveSceneView::OpenCardGetPopUp),
                                 Bind(this, &ItemReceiveSceneView::OpenItemReceivePopup));
}

void ItemReceiveSceneView::OpenCardGetPopUp(CharacterCardId card)
{
    PopUpContainer->CreatePopup<CardGetAnimationController>()->SetUp(
        card, Bind(this, &ItemReceiveSceneView::ContinueCardGetProcess));
}

void ItemReceiveSceneView::OpenItemReceivePopup()
{
    Open(sceneDataPack->GetData<ItemReceiveSceneDataPack>());
}

// The pack comes by value, so a window works on its own copy and not on the scene's. Open also
// passes itself as openDetail, which gives a second window the same callbacks as the first.
void ItemReceiveSceneView::Open(ItemReceiveSceneDataPack pack)
{
    PopUpContainer->CreatePopup<ItemReceivePopUp>()->InitWindow(
        std::move(pack), {.returnScene = ReturnSceneAction,
                          .otherButton = OnClickOtherButtonAction,
                          .openDetail = Bind(this, &ItemReceiveSceneView::Open)});
}

void ItemReceiveScenePresenter::BindToModel()
{
    model->PlayCardGetDirectingAction = Bind(view, &ItemReceiveSceneView::PlayCardGetDirecting);
    model->ContinueCardGetProcessAction = Bind(view, &ItemReceiveSceneView::ContinueCardGetProcess);
    model->OpenItemReceivePopupAction = Bind(view, &ItemReceiveSceneView::OpenItemReceivePopup);
}

void ItemReceiveScenePresenter::BindToView()
{
    // The two differ in what they pass to Leave: true for the other button, false for an ordinary
    // return.
    view->OnClickOtherButtonAction = Bind(model, &ItemReceiveSceneModel::OnClickOtherButton);
    view->ReturnSceneAction = Bind(model, &ItemReceiveSceneModel::ReturnScene);
}

} // namespace k7n::Item
