/*
 * Declares the waiting room as model, view and presenter, with the window that asks before an
 * exchange. The view and the model don't know each other: each has delegates that the presenter
 * fills with methods of the other. The cards and the protection setting live in WaitingCards,
 * which is kept in the scene's data and reached from both sides.
 */
#pragma once

#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/icons/ItemBars.h"
#include "client/ui/icons/WaittingRoom.h"
#include "game/cardscreens/CardGrid.h"

namespace k7n {
class ICardLists;
class IApiManager;
class ITutorialUtil;
class SceneLoaderManager;
} // namespace k7n

/// Copies of cards wait here to be exchanged for pink feathers.
namespace k7n::CardScreens {

/// Tells what an exchange takes and gives, and asks once more.
class ExchangePinkWing : public PopUpBase
{
    COMPONENT(ExchangePinkWing)

public:
    // The cards should be the chosen ones. The flag must be the one later sent with the request,
    // or the totals shown here won't match the exchange. cardExchange is called only on OK.
    void Open(const CardList& cards, bool isLimitBreakExcluded, Delegate<void()> cardExchange);
    // Leaves without onAccept, so a tap beside the window counts as a refusal. The cancel button
    // is bound to this as well.
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> exchangeCardCountText;
    std::vector<Ref<engine::Label>> cardCountTexts; ///< R, SR, SSR, like the next one.
    // Both lists need three labels, as Open() fills them by the same index.
    std::vector<Ref<engine::Label>> featherCountTexts;
    Ref<ItemPossesionUseBar> itemPossesionUseBar;
    Ref<MainButton> cancelBtn;
    Ref<MainButton> okBtn;
    Delegate<void()> onAccept;
};

/// The copies, and what the player has chosen of them.
struct WaitingCards
{
    std::vector<Own<WaitingCardData>> list;
    bool areLimitBreaksSafe = true; ///< Copies that a limit break may need don't go.
};

class WaittingRoomSceneModel : public Model
{
public:
    // With keepsPlace the list stays where it was scrolled to; without it, it is set up afresh.
    Delegate<void(const CardList&, bool keepsPlace)> SetCardList;
    Delegate<void(SortType, bool isFiltered, bool isDesc)> SetSortFilterView;
    Delegate<void()> OpenCompleteWin;

    void Initialize() override;
    void AfterBind() override;
    void OpenShopScene();
    void OpenCardSortFilterScene();
    void SetDescChange(bool isDesc);
    void SortFilterUpdate() { Refresh(false); }
    void Reload() { Refresh(true); }
    // Starts the coroutine without waiting for it. The ids are moved into it, so it doesn't depend
    // on the caller's list while the request is under way.
    void CardConvertAPI(std::vector<CharacterCardId> ids, bool limitProtect)
    {
        Convert(std::move(ids), limitProtect).Forget();
    }
    Task<> ReturnScene();
    bool IsFading() { return sceneDataPack->GetData<WaittingRoomSceneDataPack>().UIisFading; }

private:
    // A reference into the scene's data and not a member, which lets AfterBind find the marks of
    // an earlier list.
    std::vector<Own<WaitingCardData>>& Cards() { return sceneDataPack->Kept<WaitingCards>().list; }
    void Refresh(bool keepsPlace);
    Task<> Convert(std::vector<CharacterCardId> ids, bool limitProtect);

    Inject<IApiManager> apiManager;
    Inject<ICardLists> cardLists;
    Inject<ICardUtil> cardUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    CardSortFilterSceneDataPack sortFilterPack;
    // Held by Convert() so that one exchange runs at a time.
    bool isConnecting = false;
};

class WaittingRoomSceneView : public View
{
    COMPONENT(WaittingRoomSceneView)

public:
    // Takes the ids of the chosen cards and whether copies for limit breaks are held back.
    Delegate<void(std::vector<CharacterCardId>, bool)> CardConvertAPI;
    Delegate<void()> OpenSortFilterScene;
    Delegate<void(bool)> SortDesc;
    Delegate<void()> OpenShopScene;
    Delegate<void()> ReturnScene;
    Delegate<void()> Reload;
    Delegate<bool()> IsFading;

    void Initialize() override;
    void AfterBind() override;
    // Goes through the model, so the list is sorted and filtered again and the spare copies are
    // counted anew.
    void Refresh() override { Reload(); }
    void SetCardList(const CardList& cards, bool keepsPlace);
    void SetSortFilterView(SortType type, bool isFiltered, bool isDesc);
    void OpenCompleteWin();

private:
    // The cast isn't checked. It holds because the model fills the list with WaitingCardData
    // alone.
    static WaitingCardData& Data(const Own<CardData>& card) { return static_cast<WaitingCardData&>(*card); }
    CardList Chosen() const;
    void Tap(const Own<CardData>& card);
    void AllToggle_OnClick();
    void LimitProtect_OnClick(bool isOn);
    void Exchange();
    // To be called after each change to offered, to a mark or to the protection; the exchange
    // button is shown or hidden here too.
    void UpdateTotals();

    Inject<IUserData> userData;
    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;

    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> canvasFade;
    Ref<LabelReturnButton> header;
    Ref<MainSortFilterButton> sortButton;
    Ref<WaittingRoomContentLoopVertical> contentLoop;
    Ref<engine::Node> emptyObj;
    Ref<SimpleToggle> limitProtectToggle;
    Ref<SimpleToggle> allToggle;
    Ref<engine::Label> pinkFeatherCountText;
    Ref<engine::Label> gainedFeatherText;
    Ref<engine::Label> chosenCountText;
    Ref<MainButton> shopBtn;
    Ref<MainButton> exchangeBtn;
    CardList cardList; ///< As it was given.
    // The part of cardList with at least one spare copy under the present protection. Choice,
    // totals and the list on the screen are taken from it.
    CardList offered;
};

class WaittingRoomScenePresenter : public Presenter<WaittingRoomSceneView, WaittingRoomSceneModel>,
                                   public ICardSortFilterUpdater
{
public:
    explicit WaittingRoomScenePresenter(Container& scope) : Presenter(scope) {}
    // Called from outside when the sort or filter settings have changed; the model then loads them
    // again and shows the list from the start.
    void SortFilterUpdate() override { model->SortFilterUpdate(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class WaittingRoomSceneLifeTimeScope
    : public MVPLifetimeScope<WaittingRoomScenePresenter, WaittingRoomSceneModel, WaittingRoomSceneView>
{
    COMPONENT(WaittingRoomSceneLifeTimeScope)
};

} // namespace k7n::CardScreens
