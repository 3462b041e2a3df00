#pragma once

#include "client/ui/LatePicture.h"
#include "client/ui/MainButton.h"
#include "client/ui/lists/LoopList.h"
#include "game/shops/PurchaseProducts.h"

namespace k7n {
class IErrorManager;
class ISceneLoader;
class ITextUtil;
class PopUpContainer;
class SceneLoaderManager;
} // namespace k7n
namespace k7n::Shop {
class ProductTag;
}

/// The two pages of the crystal shop.
namespace k7n::Shop::Purchase {

/// A pack on its shelf. All of it is one button.
class CrystalProductContent : public LoopContentBase<PaidProduct>
{
    COMPONENT(CrystalProductContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Inject<ITextUtil> textUtil;
    Ref<MainButton> purchaseButton;
    Ref<engine::Image> contentIcon;
    Ref<engine::Label> name;
    Ref<engine::Label> paidAmount;
    Ref<engine::Label> freeAmount;
    Ref<engine::CanvasGroup> freeArea;          ///< Faint when there are none.
    std::vector<Ref<engine::Label>> prices;     ///< One for each look.
    std::vector<Ref<engine::Node>> recommended; ///< The bright look.
    Ref<engine::Node> stockLabel;
    Ref<engine::Label> stock;
    Ref<engine::Node> mask;
    Ref<ProductTag> tag;
    LatePicture latePicture;
};

class CrystalProductContentLoop : public ShowingList<ContentLoopVertical<PaidProduct>, CrystalProductContent>
{
    COMPONENT(CrystalProductContentLoop)
};

/// What both pages do once the player has chosen something.
class SellingView : public engine::Component
{
    COMPONENT_BASE(SellingView)

public:
    void Init(k7n::PopUpContainer* container, Delegate<void()> onBought);
    virtual void Refresh() = 0;
    /// Something was bought.
    void FinishCallBack();
    /// What was paid earlier has come.
    void OpenPurchase(PaidProduct product, bool isRefresh);

protected:
    /// Asks those who have a limit for their parents' consent, and refuses what goes beyond it.
    Task<> Buy(PaidProduct product);

private:
    PurchaseProducts products;
    Inject<ITextUtil> textUtil;
    Inject<IErrorManager> errorManager;
    Inject<ISceneLoader> sceneLoader;
    Ref<k7n::PopUpContainer> popUpContainer;
    Delegate<void()> OnBought;
    bool isBusy = false;
};

class CrystalShopView : public SellingView
{
    COMPONENT(CrystalShopView)

public:
    void Refresh() override;

private:
    PurchaseProducts products;
    Ref<CrystalProductContentLoop> crystalContentLoop;
    bool isCrystalShopInit = false;
};

class SubscShopView : public SellingView
{
    COMPONENT(SubscShopView)

public:
    void Refresh() override;
    void OnPurchase();

protected:
    void Start() override;

private:
    PurchaseProducts products;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Ref<engine::Image> banner;
    Own<engine::Sprite> defaultBanner;
    Ref<MainButton> purchaseButton;
    Ref<engine::Node> bought; ///< In its place.
    Ref<MainButton> detailButton;
    Ref<engine::Label> priceText;
    LatePicture latePicture;
};

} // namespace k7n::Shop::Purchase
