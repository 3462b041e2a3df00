#pragma once

#include "client/ui/MainButton.h"
#include "client/ui/Sliders.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/lists/LoopList.h"
#include "engine/anim/Animator.h"
#include "game/cardscreens/enhance/EnhanceTab.h"

namespace k7n {
class AudioManager;
}

/// What the enhancement tabs share.
namespace k7n::CardScreens {

/// Says for a moment that coins or items are missing.
class CoinOrItemInsufficientRibbon : public engine::Component
{
    COMPONENT(CoinOrItemInsufficientRibbon)

public:
    void Show(int textId) { Run(textId).Forget(); }
    void Close();

private:
    Task<> Run(int textId);

    Inject<ITextUtil> textUtil;
    Ref<MainButton> curtain;
    Ref<engine::Node> ribbon;
    Ref<engine::Label> text;
    int shows = 0;
};

/// The way through a level. It shows what would be gained, and runs through every level that was.
class CardExpGauge : public engine::Component
{
    COMPONENT(CardExpGauge)

public:
    using LevelBounds = ICardUtil::LevelBounds;

    void SetValue(LevelBounds bounds, std::uint32_t totalExp, std::uint32_t nextTotalExp);
    /// At the highest level that the card can reach now.
    void SetMaxLevel();
    /// `onLevel` is told of each level that the gauge passes. Ends early when it is stopped.
    Task<> PlayAnimation(LevelBounds lvData, LevelBounds nextLvData, std::uint32_t currentTotalExp,
                         std::uint32_t nextTotalExp, std::uint32_t levelUpCount, Delegate<void()> onLevel);
    /// The next `SetValue` or `SetMaxLevel` shows how it ends.
    void StopAnimation() { running.Cancel(); }

protected:
    void OnDisable() override;

private:
    Task<> Sweep(float from, float to, float secondsForAll, CancellationToken token);

    Inject<AudioManager> audio;
    Ref<engine::Slider> expSlider;
    Ref<PredicSlider> expPredicSlider;
    Ref<engine::Label> toNextLvExpText;
    Ref<engine::Node> nextLvTextObj;
    Ref<engine::Node> levelMaxLight;
    float speed = 0.8F; ///< Seconds for the whole gauge.
    engine::CancellationSource running;
};

/// Light in the colour of whoever is on a card.
class CardLight : public engine::Component
{
    COMPONENT(CardLight)

public:
    void Show(CharacterCardId card);

private:
    Inject<ITable> table;
    Ref<engine::Graphic> light;
};

/// What a step costs, what the player has, and what is left then.
class CardEnhanceCoinUseBar : public engine::Component
{
    COMPONENT(CardEnhanceCoinUseBar)

public:
    void SetCoin(std::int64_t usedCoin);

private:
    Inject<IUserData> userData;
    Ref<engine::Label> usedCoinText;
    Ref<engine::Label> possesionText;
    Ref<engine::Label> nextPossesionText;
};

/// An item of experience of which the player takes more or fewer.
class CardEnhanceItemContent : public LoopContentBase<Own<CardEnhanceExpItemData>>
{
    COMPONENT(CardEnhanceItemContent)

public:
    enum Action : std::size_t
    {
        Plus,
        Minus,
        Max,
        NoCoin,
        NoItem
    };
    void Init(const Callbacks& funcList) override;
    void InitItemDetailType(CharacterCardId card);
    void ShowData(std::int64_t totalCostCoin);

private:
    void Change(Action action);
    bool TryPayCost();

    Inject<IUserData> userData;
    Ref<ItemContent> itemContent;
    Ref<MainButton> minusBtn;
    Ref<MainButton> plusBtn;
    Ref<MainButton> maxBtn;
    Ref<engine::Node> minusBtnGrayOut;
    Ref<engine::Node> plusBtnGrayOut;
    Ref<engine::Node> maxBtnGrayOut;
    Ref<engine::Node> chosenFrame;
    Ref<engine::Label> itemCountText;
    Callbacks actions;
    bool canPayCostCoin = false;
    bool canPayCostItem = false;
};

class CardEnhanceItemContentLoop : public ContentLoopVertical<Own<CardEnhanceExpItemData>>
{
    COMPONENT(CardEnhanceItemContentLoop)

public:
    void SetInitItemDetailType(CharacterCardId id);
    void UpdateContentList(std::int64_t cost);

protected:
    void ContentSetInfo(Content& item, const Own<CardEnhanceExpItemData>& info) override;

private:
    std::int64_t totalCostCoin = 0;
    CharacterCardId card{};
};

/// An item that a step takes: how many there are, and how many it needs.
class CardEnhanceItemCostContent : public engine::Component
{
    COMPONENT(CardEnhanceItemCostContent)

public:
    void SetInfo(Own<CardEnhanceUsedItemData> item, CharacterCardId card);
    /// Makes a tile for each item beside this one, which is their template.
    void ShowAll(const UsedItems& items, CharacterCardId card);

private:
    Inject<ITable> table;
    Inject<IUserData> userData;
    Ref<ItemContent> itemContent;
    Ref<engine::Label> itemNameText;
    Ref<engine::Node> pinkLabelObj;
    Ref<engine::Node> grayLabelObj;
    Ref<engine::Label> countText;
    std::vector<Ref<CardEnhanceItemCostContent>> tiles;
};

} // namespace k7n::CardScreens
