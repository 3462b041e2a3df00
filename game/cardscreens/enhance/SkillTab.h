#pragma once

#include "client/ui/PopUp.h"
#include "game/cardscreens/enhance/EnhanceWidgets.h"

namespace k7n {
class AudioManager;
class CardThumbnail;
class IMovieManager;
class MoviePlayer;
class SimpleToggle;
} // namespace k7n

namespace k7n::CardScreens {

/// Which skill the animation after a step shows.
enum class SkillLvUpAnimationType : std::int32_t
{
    SpSkill,
    AutoSkill,
    Combination
};

/// The three skills rise one level at a time. What the next level does is there to be read before it is paid.
class CardEnhanceSkillLevelUpView : public ViewBaseInCardEnhance
{
    COMPONENT(CardEnhanceSkillLevelUpView)

public:
    enum class SkillTabType : std::int32_t
    {
        SpSkill,
        AutoSkill,
        Combination
    };
    Delegate<void()> AutoSkillLevelUpAction;
    Delegate<void()> SpSkillLevelUpAction;
    Delegate<void()> CombinationLevelUpAction;
    Delegate<void(Own<SpSkillWithCombiData>)> OpenSpSkillWithCombiDetailsAction;

    void Initialize() override;
    void RefreachCardInfo() override;
    void SetAutoSkillLevelItemList(UsedItems items) { ItemsOf(SkillTabType::AutoSkill) = std::move(items); }
    void SetSpSkillLevelItemList(UsedItems items) { ItemsOf(SkillTabType::SpSkill) = std::move(items); }
    void SetCombinationLevelItemList(UsedItems items)
    {
        ItemsOf(SkillTabType::Combination) = std::move(items);
    }

protected:
    void OnDisable() override
    {
        movieFiles.clear();
        ++movieTurn;
    }

private:
    /// A skill as its page shows it.
    struct Step
    {
        std::uint32_t level = 0;
        std::uint32_t maxLevel = 0;
        Own<SkillData> now;
        Own<SkillData> next;
        std::string name;
        std::string costNow; ///< What the skill takes in a puzzle.
        std::string costNext;
        EnhanceStep price;
    };
    SkillTabType& ShownSkill() { return screen->Kept<SkillTabType>(); }
    UsedItems& ItemsOf(SkillTabType type) { return itemLists[static_cast<std::size_t>(type)]; }
    void SkillTabSelect(SkillTabType type);
    Step StepOf(SkillTabType type);
    void ShowStep(const Step& step);
    void ShowVariant();
    /// The film of the SP skill, and of its form with the partner.
    Task<> ShowMovie();
    void SwitchMovie();
    void OkBtn_OnClick();

    Inject<IMovieManager> movieManager;

    std::vector<Ref<SimpleToggle>> skillTabs; ///< SP, auto, combination.
    Ref<CardSkillIconContent> skillIcon;
    Ref<engine::Label> skillNameText;
    Ref<engine::Label> skillDetailsText;
    Ref<engine::Label> skillLvText;
    Ref<engine::Label> skillNextLvText;
    Ref<engine::Label> skillMaxLvText;
    Ref<engine::Node> skillLvObj;
    Ref<engine::Node> skillCostObj;
    Ref<engine::Label> skillCostText;
    Ref<engine::Node> skillNextCostObj;
    Ref<engine::Label> skillNextCostText;
    Ref<AutoSkillCostPieceIcon> autoSkillCostIcon;
    Ref<engine::Node> spSkillWithCombiPanelObj;
    Ref<engine::Label> spSkillWithCombiDetailsText;
    Ref<MainButton> spSkillWithCombiBtn;
    Ref<engine::Node> movieFrame;
    Ref<engine::Node> movieTransform;
    Ref<MainButton> switchSpSkillMovieBtn;
    Ref<CardEnhanceItemCostContent> itemContentPrefab;
    Ref<CardEnhanceCoinUseBar> enhanceCoinUseBar;
    Ref<engine::Node> revisionConditionObj;
    Ref<engine::Label> revisionConditionText;
    Ref<engine::Node> levelUpPanel;
    Ref<engine::Node> completeObj;
    Ref<MainButton> okBtn;

    std::array<UsedItems, 3> itemLists;
    Ref<MoviePlayer> moviePlayer;
    std::vector<std::string> movieFiles;
    int movieTurn = 0; ///< Of several that are being prepared, the last one plays.
};

/// What the SP skill does together with the partner.
class CardEnhanceSpSkillWithCombiPopUp : public PopUpBase
{
    COMPONENT(CardEnhanceSpSkillWithCombiPopUp)

public:
    void SetSpSkillWithCombiData(const SpSkillWithCombiData& data, bool islock);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Ref<CharaIconContent> charaIconContent;
    Ref<engine::Label> characterNameText;
    Ref<engine::Label> combinationDetailsText;
    Ref<engine::Node> isLockObj;
    Ref<MainButton> closeBtn;
};

/// Celebrates the new level of a skill.
class CardEnhanceSkillLevelUpAnimationPopUp : public PopUpBase
{
    COMPONENT(CardEnhanceSkillLevelUpAnimationPopUp)

public:
    void Open(CharacterCardId card, std::uint32_t afterLv, SkillLvUpAnimationType type)
    {
        Run(card, afterLv, type).Forget();
    }
    void CurtainCallBack() override;

private:
    Task<> Run(CharacterCardId card, std::uint32_t afterLv, SkillLvUpAnimationType type);
    Own<SkillData> SkillOf(CharacterCardId card, std::uint32_t level, SkillLvUpAnimationType type) const;

    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Inject<AudioManager> audio;
    Ref<CardLight> cardLight;
    Ref<engine::Animator> animator;
    Ref<CardThumbnail> cardThumbnail;
    Ref<CardSkillIconContent> skillIcon;
    Ref<engine::Label> skillKindText;
    Ref<engine::Label> skillDetailsText; ///< What it does now.
    Ref<engine::Label> beforeLvText;
    Ref<engine::Label> afterLvText;
    Ref<engine::Node> touchBlockObj;
};

} // namespace k7n::CardScreens
