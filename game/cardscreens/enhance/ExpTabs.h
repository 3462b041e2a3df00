#pragma once

#include "game/cardscreens/enhance/EnhanceWidgets.h"
#include "game/cardscreens/enhance/ExpChoice.h"

namespace k7n {
class AudioManager;
}

namespace k7n::CardScreens {

/// Items that the player has chosen for a card of this experience.
struct ExpChoice
{
    std::uint32_t totalExp = 0;
    std::vector<std::pair<ItemId, std::uint32_t>> items;
};

/// The tabs on which items of experience raise a level. The player sees what his choice would change; it
/// stays chosen until the server has taken it.
class CardEnhanceExpView : public ViewBaseInCardEnhance
{
    COMPONENT_BASE(CardEnhanceExpView)

public:
    /// Sends the chosen items.
    Delegate<void(UsedItems)> LevelUpAction;
    /// Whoever stands on the card moves like this.
    Delegate<void(std::string_view)> Act;

    void Initialize() override;
    void SetEnhanceCardData(Own<EnhanceCardData> card) override;
    void SetItemList(ExpItems items);
    void RefreachCardInfo() override;
    /// The server has taken the choice.
    void ClearSelection();
    /// The card has its new experience by now. `receiveItemAction` comes after the whole show.
    void PlayEffect(bool isGreatSuccess, Delegate<void()> receiveItemAction);

protected:
    using LevelBounds = ICardUtil::LevelBounds;

    virtual ExpChoice& Kept() = 0;
    virtual std::uint32_t TotalExp() const = 0;
    virtual std::uint32_t LevelAt(std::uint32_t totalExp) = 0;
    virtual std::uint32_t MaxLevel() = 0;
    virtual LevelBounds BoundsAt(std::uint32_t totalExp) = 0;
    virtual std::uint32_t RemainExp() = 0;
    virtual std::uint32_t GetAddExp(ItemId item) = 0;
    virtual std::uint32_t GetCostCoin(ItemId item) = 0;
    /// Whether nothing can ever raise it further.
    virtual bool IsComplete() = 0;
    virtual std::string_view LevelUpState() const = 0;
    virtual void ShowParameters(std::uint32_t /*nextTotalExp*/, bool /*isBelowCap*/) {}

    std::uint32_t sumExp = 0;

private:
    void TakeUpChoice();
    void KeepChoice();
    void UpdatePanelInfo();
    void ShowChoice();
    ExpItemFacts Facts();
    void Plus(const Own<CardEnhanceExpItemData>& item);
    void Minus(const Own<CardEnhanceExpItemData>& item);
    void Max(const Own<CardEnhanceExpItemData>& item);
    void ShowMissing(int textId);
    void OkBtn_OnClick();
    void ClearBtn_OnClick();
    void Skip();
    Task<> RunEffect(int effect, std::uint32_t levelUps);
    Task<> FinishEffect(int effect);
    void PlayEnhanceVoice(bool isGreatSuccess);

    Inject<AudioManager> audio;
    Ref<CoinOrItemInsufficientRibbon> errorRibbon;
    Ref<engine::Label> cardLvText;
    Ref<engine::Label> cardNextLvText;
    Ref<engine::Label> cardMaxLvText;
    Ref<engine::Node> cardNextLvObj;
    Ref<CardExpGauge> cardExpGauge;
    Ref<CardEnhanceCoinUseBar> enhanceCoinUseBar;
    Ref<engine::Node> levelUpPanel;
    Ref<engine::Node> completeObj;
    Ref<engine::Node> enhanceLockObj;
    Ref<MainButton> clearBtn;
    Ref<MainButton> okBtn;
    Ref<CardEnhanceItemContentLoop> cardEnhanceItemContentLoop;
    Ref<engine::Animator> successAnimator;
    Ref<engine::Animator> cardLevelAnimator;
    Ref<engine::Node> levelUpText;
    Ref<engine::Node> levelMaxText;
    Ref<MainButton> animatorSkipBtn; ///< Over everything while the gauge runs or a window is to come.

    ExpItems allItemList;
    ExpItems selectItemList;
    std::int32_t remainExpToMaxLevel = 0;
    std::uint32_t actualTotalExp = 0; ///< When the choice was sent.
    Delegate<void()> receiveItemAction;
    int effects = 0;
    int finishedEffect = 0;
};

/// The card's level: stronger parameters, up to what its limit breaks allow.
class CardEnhanceLevelUpView : public CardEnhanceExpView
{
    COMPONENT(CardEnhanceLevelUpView)

protected:
    struct LevelChoice : ExpChoice
    {
    };
    ExpChoice& Kept() override { return screen->Kept<LevelChoice>(); }
    std::uint32_t TotalExp() const override { return cardUserInfo->CardLevelTotalExp; }
    std::uint32_t LevelAt(std::uint32_t totalExp) override;
    std::uint32_t MaxLevel() override { return cardUtil->GetCardMaxLevel(CardId()); }
    LevelBounds BoundsAt(std::uint32_t totalExp) override;
    std::uint32_t RemainExp() override { return cardUtil->GetRemainExpToCardMaxLv(CardId()); }
    std::uint32_t GetAddExp(ItemId item) override;
    std::uint32_t GetCostCoin(ItemId item) override;
    bool IsComplete() override { return cardUtil->UserCardIsMaxCardLevelInLimitBreak4(CardId()); }
    std::string_view LevelUpState() const override { return "card_levelup"; }
    void ShowParameters(std::uint32_t nextTotalExp, bool isBelowCap) override;

private:
    Ref<engine::Label> allParamText;
    Ref<engine::Label> nextAllParamText;
    Ref<engine::Node> totalParamObj;
    Ref<engine::Label> auraText;
    Ref<engine::Label> visualText;
    Ref<engine::Label> charismaText;
};

/// The card's story level, which opens its episodes.
class CardEnhanceStoryLevelUpView : public CardEnhanceExpView
{
    COMPONENT(CardEnhanceStoryLevelUpView)

public:
    Delegate<void()> OpenStotyScene;
    void Initialize() override;

protected:
    struct StoryChoice : ExpChoice
    {
    };
    ExpChoice& Kept() override { return screen->Kept<StoryChoice>(); }
    std::uint32_t TotalExp() const override { return cardUserInfo->CardStoryLevelTotalExp; }
    std::uint32_t LevelAt(std::uint32_t totalExp) override
    {
        return cardUtil->CalCardStoryLv(CardId(), totalExp);
    }
    std::uint32_t MaxLevel() override { return cardUtil->GetCardStoryMaxLevel(CardId()); }
    LevelBounds BoundsAt(std::uint32_t totalExp) override
    {
        return cardUtil->CalCardNextStoryLvData(CardId(), totalExp);
    }
    std::uint32_t RemainExp() override
    {
        return cardUtil->CalRemainExpToCardStoryMaxLv(CardId(), TotalExp());
    }
    std::uint32_t GetAddExp(ItemId item) override;
    std::uint32_t GetCostCoin(ItemId item) override;
    bool IsComplete() override { return LevelAt(TotalExp()) >= MaxLevel(); }
    std::string_view LevelUpState() const override { return "story_levelup"; }

private:
    Ref<MainButton> storyBtn;
};

} // namespace k7n::CardScreens
