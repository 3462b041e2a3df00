#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/icons/RewardIcons.h"
#include "game/cardscreens/enhance/EnhanceWidgets.h"

namespace k7n {
class AudioManager;
class CardIllustAnimation;
class PuppetCharacterPosAndScaleData;
} // namespace k7n

namespace k7n::CardScreens {

/// Training gives a card a rank: more of everything, and rewards of its own.
class CardEnhanceRevisionView : public ViewBaseInCardEnhance
{
    COMPONENT(CardEnhanceRevisionView)

public:
    Delegate<void()> CardRevisionAction;
    Delegate<void()> OpenRewardInfoAction;

    void Initialize() override;
    void SetItemList(UsedItems items) { itemContentPrefab->ShowAll(items, CardId()); }
    void RefreachCardInfo() override;

private:
    void SetRewardContentIcons(RevisionRank rank);

    Ref<CardPips> pips;
    Ref<engine::Label> revisionRankText;
    Ref<engine::Label> revisionNextRankText;
    Ref<engine::Label> revisionSumParamText;
    Ref<engine::Label> revisionNextSumParamText;
    std::vector<Ref<engine::Node>> presentObjList; ///< What a card at its highest rank lacks.
    std::vector<Ref<GeneralRewardContentIcon>> rewardContentIcons;
    Ref<CardEnhanceItemCostContent> itemContentPrefab;
    Ref<CardEnhanceCoinUseBar> enhanceCoinUseBar;
    Ref<engine::Node> revisionConditionObj;
    Ref<engine::Label> revisionConditionText;
    Ref<engine::Node> levelUpPanel;
    Ref<engine::Node> completeObj;
    Ref<MainButton> okBtn;
    Ref<MainButton> rewardInfoButton;
};

/// The rewards of one rank.
struct RevisionRewardInfo
{
    k7n::RevisionRank RevisionRank{};
    std::vector<GeneralRewardContent> RewardContentList;
};

class CardEnhanceRevisionRewardContent : public LoopContentBase<RevisionRewardInfo>
{
    COMPONENT(CardEnhanceRevisionRewardContent)

public:
    void ShowData();

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> revisionRankText;
    std::vector<Ref<GeneralRewardContentIcon>> rewardContentIcons;
};

class CardEnhanceRevisionRewardContentLoop
    : public ShowingList<ContentLoopVertical<RevisionRewardInfo>, CardEnhanceRevisionRewardContent>
{
    COMPONENT(CardEnhanceRevisionRewardContentLoop)
};

/// What each rank gives.
class CardEnhanceRevisionRewardInfoPopUp : public PopUpBase
{
    COMPONENT(CardEnhanceRevisionRewardInfoPopUp)

public:
    void Open(CharacterCardId card);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Inject<ICardUtil> cardUtil;
    Ref<MainButton> closeButton;
    Ref<CardEnhanceRevisionRewardContentLoop> contentLoop;
};

/// With the third rank, the card moves.
class CardEnhanceRevisionThreePopUp : public PopUpBase
{
    COMPONENT(CardEnhanceRevisionThreePopUp)

public:
    void Open(Delegate<void()> callBack = {});
    void CurtainCallBack() override { Leave(onClose).Forget(); }

private:
    Ref<MainButton> okBtn;
    Delegate<void()> onClose;
};

/// Celebrates a new rank with the best that it has brought: the live clip, a costume, a small costume or a
/// pin.
class CardEnhanceRevisionAnimationPopUp : public PopUpBase
{
    COMPONENT(CardEnhanceRevisionAnimationPopUp)

public:
    using Rewards = std::vector<Own<Item::ReceiveData>>;

    void Open(CharacterCardId card, const Rewards& rewards, Delegate<void()> closeAction);
    void CurtainCallBack() override;
    /// None when there is nothing to show.
    static Own<Item::ReceiveData> GetMainReceiveData(const Rewards& rewards);

private:
    Task<> Run(CharacterCardId card, Own<Item::ReceiveData> reward);
    Task<> SetPuppet(CostumeModelId id);
    Task<> SetMiniChara(CostumeMiniId id);

    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Inject<AudioManager> audio;
    Ref<CardLight> cardLight;
    Ref<engine::Animator> animator;
    Ref<CardIllustAnimation> cardIllustAnimation;
    Ref<engine::Label> rankUpText;
    Ref<CardPips> pips;
    Ref<engine::Node> stage; ///< Behind what is given.
    Ref<engine::Node> puppetParent;
    Ref<PuppetCharacterPosAndScaleData> places;
    Ref<engine::Node> skeletalParent;
    Ref<engine::Image> pinImage;
    Ref<engine::Node> touchBlockObj;
    LatePicture pinPicture;
    Delegate<void()> onClose;
};

} // namespace k7n::CardScreens
