#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/Sliders.h"
#include "game/shops/ExchangeShopPurchaseScene.h"

namespace k7n {
class CardContent;
class CardDetailContent;
class ICardGetUtil;
class IRewardUtil;
class SceneLoaderManager;
class SimpleToggle;
} // namespace k7n

namespace k7n::Shop::Exchange {

/// What the windows share in which a product is bought: its tag and price, what the player has and what is
/// left, and the way from the question to its result.
class PurchaseWindow : public PopUpBase
{
    COMPONENT_BASE(PurchaseWindow)

public:
    using BuyProduct = Delegate<void(int, Delegate<void()>)>;
    void InitPurchase(ExchangeShopPurchaseSceneDataPack& pack, BuyProduct OnPurchaseEvent);
    void CurtainCallBack() override { LeaveWithScreen().Forget(); }
    void Refresh() override;

protected:
    /// Shows the product.
    virtual void Fill() = 0;
    /// Shows what the player has got. False when that happens elsewhere.
    virtual bool ShowResult() = 0;
    virtual int Count() const { return 1; }
    /// A button of the result that leads on, if there is one.
    virtual const MainButton* NextStep() const { return nullptr; }

    void ShowBalance(int count);
    /// The result takes the question's place.
    void SwitchToResult();
    /// Shows several things in the window that all rewards have.
    void ShowRewards(int times);
    std::string CostName() const;
    const MstDirectReward& First() const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IShopUtil> shopUtil;
    Inject<ITextUtil> textUtil;
    Inject<IRewardUtil> rewardUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    ExchangeProducts products;
    Product info;
    ExchangeShopPurchaseSceneDataPack* dataPack = nullptr; ///< Belongs to the screen, as this window does.
    IShopUtil::Balance balance;                            ///< With one less to pay.
    Ref<engine::Label> shortageText;
    Ref<MainButton> cancelButton;
    Ref<MainButton> confirm;

private:
    bool IsPaidInCrystals() const;
    void ShowCost();
    void SetUpButtons();
    void Purchase();
    void OpenImportantPopUp();
    void OpenCrystalShop();

    BuyProduct OnPurchaseEvent;
    Ref<engine::Label> titleText;
    Ref<engine::Node> rootWindow;
    Ref<engine::Node> resultWindow;
    Ref<ProductTag> tag;
    std::vector<Ref<engine::Image>> costIcons;
    Ref<engine::Label> defaultPrice; ///< Before a sale.
    Ref<engine::Label> price;
    Ref<engine::Label> before;
    Ref<engine::Label> after;
    Ref<engine::Node> balanceArea;
    Ref<engine::Node> shortage; ///< In its place, for who can't pay.
    Ref<engine::Label> shortageCount;
    Ref<engine::Label> crystalNote; ///< Which crystals go first.
    Ref<MainButton> importantButton;
    Ref<MainButton> transitonCrystalShop;
    Ref<MainButton> purchaseButton;
    Ref<MainButton> close; ///< In its place where there is somewhere to go on to.
    std::vector<LatePicture> costPictures;
};

/// For items, as many as the player likes.
class ItemPurchaseView : public PurchaseWindow
{
    COMPONENT(ItemPurchaseView)

protected:
    void Fill() override;
    bool ShowResult() override;
    int Count() const override;
    const MainButton* NextStep() const override { return transitionGacha.Get(); }

private:
    const MstDirectReward* FindItem() const;
    void InitSlider();
    void OnValueChanged();
    void SliderButtonMask();
    void ShowDetails();

    Ref<ItemContent> exchangeConfirmItemContent;
    Ref<engine::Label> itemName;
    Ref<engine::Label> itemDescription;
    Ref<engine::Node> itemHaveLabel;
    Ref<engine::Label> itemhave;
    Ref<engine::Node> stockLabel;
    Ref<engine::Label> stock;
    Ref<MainButton> infoButton;
    Ref<engine::Node> quantityArea;
    Ref<ExtendedSlider> slider;
    Ref<engine::Label> itemPurchaseBreakdown;
    Ref<MainButton> plusButton;
    Ref<MainButton> minusButton;
    Ref<ItemContent> itemContent; ///< Of the result.
    Ref<engine::Label> itemConfirmName;
    Ref<MainButton> transitionGacha;
    int maxSliderValue = 0;
};

/// For a card, with a presentation of it.
class CardPurchaseView : public PurchaseWindow
{
    COMPONENT(CardPurchaseView)

protected:
    void Fill() override;
    bool ShowResult() override;
    const MainButton* NextStep() const override { return cardEnhanceTransitionButton.Get(); }

private:
    CharacterCardId Card() const;
    void PurchaseCardWindowSetUp();
    bool IsSpecialCardGet() const;

    Inject<ICardGetUtil> cardGetUtil;
    Ref<CardContent> cardContent;
    Ref<engine::Label> cardName;
    Ref<MainButton> cardInfoButton;
    Ref<engine::Node> haveBase; ///< What the player has of it already.
    Ref<engine::Node> notHaveBase;
    std::vector<Ref<engine::Node>> limitBreakIcons_On;
    Ref<engine::Label> storageCount;
    Ref<SimpleToggle> directionSkip;
    Ref<CardContent> confirmCardContent;
    Ref<engine::Label> confirmCardName;
    Ref<MainButton> cardEnhanceTransitionButton;
};

/// For what one can have only once.
class SinglePopUpView : public PurchaseWindow
{
    COMPONENT(SinglePopUpView)

protected:
    void Fill() override;
    bool ShowResult() override;

private:
    void ApplyProductNameToText();
    void OpenSingleItemDetailWindow();

    Ref<engine::Label> productName;
    Ref<engine::Label> description;
    Ref<RewardContentIcon> content;
    Ref<MainButton> infoButton;
    Ref<RewardContentIcon> confirmContent;
    Ref<engine::Label> itemConfirmName;
};

/// All that a card can become.
class ExchangeCardDetailPopUpWindow : public PopUpBase
{
    COMPONENT(ExchangeCardDetailPopUpWindow)

public:
    void SetUp(CharacterCardId card, Delegate<void()> OnCloseAction);
    void CurtainCallBack() override { Leave(OnCloseAction).Forget(); }

private:
    Ref<MainButton> closeButton;
    Ref<CardDetailContent> cardDetailContent;
    Delegate<void()> OnCloseAction;
};

} // namespace k7n::Shop::Exchange
