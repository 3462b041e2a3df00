#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/icons/CardContent.h"
#include "game/cardscreens/enhance/EnhanceWidgets.h"

namespace k7n {
class AudioManager;
class CardThumbnail;
class SimpleToggle;
} // namespace k7n

namespace k7n::CardScreens {

/// How much the player puts in, in whole steps, up to what he has and what the card can take.
class CardEnhanceLimitBreakCostContent : public engine::Component
{
    COMPONENT(CardEnhanceLimitBreakCostContent)

public:
    struct Limits
    {
        std::uint32_t max = 0;
        std::uint32_t unit = 1;      ///< What one step costs.
        bool hasEnoughForAll = true; ///< For every step that is left.
    };
    Delegate<void(std::uint32_t)> OnChange;
    Delegate<void()> OnMissing;

    void ShowData(std::uint32_t count, Limits newLimits);

protected:
    void Start() override;

private:
    void MinusBtn_OnClick();
    void PlusBtn_OnClick() { Raise(limits.unit, false); }
    void MaxBtn_OnClick() { Raise(limits.max, true); }
    void Raise(std::uint32_t by, bool wantsAll);

    Ref<MainButton> minusBtn;
    Ref<MainButton> plusBtn;
    Ref<MainButton> maxBtn;
    Ref<engine::Node> plusBtnGrayOut;
    Ref<engine::Node> maxBtnGrayOut;
    Ref<engine::Label> costCountText;
    std::uint32_t currentCostCount = 0;
    Limits limits;
};

/// What the player puts in, for a card with so many limit breaks.
struct LimitBreakChoice
{
    LimitBreakCount before{};
    bool paysWithItems = false;
    std::uint32_t cards = 0;
    std::uint32_t items = 0;
};

/// Copies of a card, or items in their place, let it rise to a higher level.
class CardEnhanceLimitBreakView : public ViewBaseInCardEnhance
{
    COMPONENT(CardEnhanceLimitBreakView)

public:
    Delegate<void(LimitBreakCount)> LimitBreakWithCardAction;
    Delegate<void(LimitBreakCount)> LimitBreakWithItemAction;

    void Initialize() override;
    void SetItemList(const UsedItems& items);
    void RefreachCardInfo() override;

private:
    /// One column of the page: the card now, or after the chosen steps.
    struct LimitBreakDetails
    {
        Ref<engine::Label> lvText;
        Ref<engine::Label> maxLvText;
        Ref<CardPips> pips;
        FIELDS(lvText, maxLvText, pips)
    };
    LimitBreakChoice& Choice() { return screen->Kept<LimitBreakChoice>(); }
    bool PaysWithCards() const;
    std::uint32_t& ChosenCount() { return PaysWithCards() ? Choice().cards : Choice().items; }
    CardEnhanceLimitBreakCostContent::Limits CurrentLimits() const;
    void ShowCost();
    void ShowGain();
    void LimitBreakBtn_OnClick();

    Ref<CoinOrItemInsufficientRibbon> errorRibbon;
    LimitBreakDetails before;
    LimitBreakDetails after;
    Ref<engine::Node> afterLimitBreakObj;
    Ref<SimpleToggle> limitBreakWithCardToggle;
    Ref<SimpleToggle> limitBreakWithItemToggle;
    Ref<CardContent> duplicatedCardIcon;
    Ref<ItemContent> limitBreakItem;
    Ref<engine::Label> limitBreakItemCountText;
    Ref<engine::Node> pinkLabelObj;
    Ref<engine::Node> grayLabelObj;
    Ref<engine::Node> levelUpPanel;
    Ref<engine::Node> completeObj;
    Ref<MainButton> limitBreakBtn;
    Ref<MainButton> costCountClearBtn;
    Ref<CardEnhanceLimitBreakCostContent> limitBreakCostContent;

    LimitBreakCount nextLimitBreak{};
    Own<CardEnhanceUsedItemData> limitBreakItemData;
};

/// Celebrates the new highest level: the diamonds light up one after another.
class CardEnhanceLimitBreakAnimationPopUp : public PopUpBase
{
    COMPONENT(CardEnhanceLimitBreakAnimationPopUp)

public:
    void Open(CharacterCardId card, LimitBreakCount beforeCount) { Run(card, beforeCount).Forget(); }
    void CurtainCallBack() override;

private:
    static constexpr int DelayStartAnimationMilliSeconds = 80;
    Task<> Run(CharacterCardId card, LimitBreakCount beforeCount);

    Inject<IUserData> userData;
    Inject<ICardUtil> cardUtil;
    Inject<AudioManager> audio;
    Ref<CardLight> cardLight;
    Ref<engine::Animator> animator;
    std::vector<Ref<engine::Animator>> starAnimators;
    Ref<CardThumbnail> cardThumbnail;
    Ref<engine::Label> beforeLvText;
    Ref<engine::Label> afterLvText;
    Ref<engine::Node> touchBlockObj;
};

} // namespace k7n::CardScreens
