#pragma once

#include "client/ui/QuestionPopUp.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/lists/LoopList.h"
#include "game/shops/PurchaseProducts.h"

namespace k7n {
class IApiManager;
class IMusicUtil;
class K7NPurchaserManager;
} // namespace k7n

namespace k7n::Shop {

/// Leads from a ticket that was bought to the shop that takes it.
class TicketShop : public engine::Object, public Item::ItemReceiveSceneUpdater
{
public:
    ExchangeId shop{};
    void OnClickItemReceiveSceneOkOrCurtainButton() override {}
    void OnClickItemReceiveSceneOtherButton() override;
};

} // namespace k7n::Shop

namespace k7n::Shop::Purchase {

/// A line of what a product holds.
class PurchaseResultContent : public LoopContentBase<PurchaseRewardInfo>
{
    COMPONENT(PurchaseResultContent)

public:
    void ShowData();

private:
    Inject<ITextUtil> textUtil;
    Ref<ItemContent> itemContent;
    Ref<engine::Label> name;
    Ref<engine::Label> value;
};

class PurchaseResultContentLoop
    : public ShowingList<ContentLoopVertical<PurchaseRewardInfo>, PurchaseResultContent>
{
    COMPONENT(PurchaseResultContentLoop)
};

/// The last question before the store takes over.
class PaidQuestionPopUp : public QuestionPopUp
{
    COMPONENT_BASE(PaidQuestionPopUp)

protected:
    void Open(const PurchaseProductData& product, Delegate<void()> buy, Delegate<void()> leave);

    Inject<ITextUtil> textUtil;

private:
    Ref<engine::Label> price;
    Ref<MainButton> importantSubjectsButton;
};

class CrystalPurchasePopUp : public PaidQuestionPopUp
{
    COMPONENT(CrystalPurchasePopUp)

public:
    void SetUp(const PurchaseProductData& product, Delegate<void()> buy, Delegate<void()> leave);

private:
    Ref<engine::Label> productName;
    Ref<engine::Image> picture;
    Ref<PurchaseResultContentLoop> purchaseResultContentLoop;
    LatePicture latePicture;
};

class SubscPurchasePopUp : public PaidQuestionPopUp
{
    COMPONENT(SubscPurchasePopUp)

public:
    void SetUp(const PurchaseProductData& product, Delegate<void()> buy, Delegate<void()> leave);

private:
    PurchaseProducts products;
    Ref<engine::Image> banner;
    LatePicture latePicture;
};

/// Tells what was bought. With a pass, the steps that were reached before pay out at once.
class PurchaseResultPopUp : public PopUpBase
{
    COMPONENT(PurchaseResultPopUp)

public:
    Task<> SetUp(const PurchaseProductData& product);
    void CurtainCallBack() override { Close().Forget(); }

private:
    void ShowCrystals(const PurchaseProductData& product);
    Task<> Close();
    Task<> BeforeLeaving() override;
    /// The groups of rewards that the game server has given for steps of the pass.
    Task<std::vector<DirectRewardGroupId>> SuccessMissionReward();
    static void LoadItemReceiveScene(const std::vector<Own<Item::ReceiveData>>& rewards, bool hasTicket);
    ExchangeId FindTicketShop(const PurchaseProductData& product) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    Inject<IApiManager> api;
    Inject<IMusicUtil> musicUtil;
    Inject<TicketShop> ticketShop;
    Ref<engine::Label> purchaseText;
    Ref<engine::Node> crystals; ///< Before and after.
    Ref<engine::Label> paidDiaCurrent;
    Ref<engine::Label> paidDiaChange;
    Ref<engine::Label> freeDiaCurrent;
    Ref<engine::Label> freeDiaChange;
    Ref<engine::Node> pass;
    Ref<MainButton> okButton;
    std::vector<Own<Item::ReceiveData>> reciveItemDataList;
    std::vector<DirectRewardGroupId> steps; ///< Of the pass, which have just paid out.
    bool isPass = false;
};

/// Asks before purchases that were interrupted are tried once more.
class FinishAllPurchaseConfirmationPopup : public QuestionPopUp
{
    COMPONENT(FinishAllPurchaseConfirmationPopup)

public:
    void SetUp();

private:
    Inject<K7NPurchaserManager> purchaser;
};

} // namespace k7n::Shop::Purchase
