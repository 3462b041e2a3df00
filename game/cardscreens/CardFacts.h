#pragma once

#include "client/frame/CardData.h"
#include "client/frame/services/Cards.h"
#include "client/ui/icons/AutoSkillMarks.h"
#include "client/ui/icons/CardContent.h"
#include "client/user/CardNumbers.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"

#include <vector>

/// What the card screens say about a card, in the same way everywhere.
namespace k7n::CardScreens {

template <class T>
std::uint32_t Number(T value)
{
    return static_cast<std::uint32_t>(value);
}
std::uint32_t SumOf(const ICardUtil::Params& params);

/// How a number looks that a choice may change.
enum class Change
{
    None,
    Gain,
    Short ///< More than the player has.
};
void Show(engine::Label* label, std::string_view text, Change change = Change::None);

/// A card's attribute, rarity and name. Without a label for the character, the name tells both.
class CardHeadline : public engine::Component
{
    COMPONENT(CardHeadline)

public:
    void Show(CharacterCardId id);

private:
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Ref<engine::Graphic> attibuteBase;
    Ref<engine::Image> attibuteIcon;
    std::vector<Own<engine::Sprite>> attibuteSprites; ///< Sun, moon, star.
    Ref<engine::Label> rarityText;
    Ref<engine::Label> cardNameText;
    engine::Optional<engine::Label> characterNameText;
};

/// Diamonds for limit breaks, stars for training ranks: as many stars as the card can ever reach.
class CardPips : public engine::Component
{
    COMPONENT(CardPips)

public:
    void ShowLimitBreak(LimitBreakCount count, LimitBreakCount next);
    void ShowLimitBreak(LimitBreakCount count) { ShowLimitBreak(count, count); }
    void ShowRevision(CharacterCardId id, RevisionRank rank);

private:
    Inject<ICardUtil> cardUtil;
    std::vector<engine::Optional<engine::Image>> limitBreakImg;
    std::vector<engine::Optional<engine::Image>> revisionMarks;
};

/// A level with its highest one, and the way to the next.
class CardLevelGauge : public engine::Component
{
    COMPONENT(CardLevelGauge)

public:
    void Show(std::uint32_t level, std::uint32_t maxLevel, std::uint32_t totalExp,
              ICardUtil::LevelBounds bounds);

private:
    Ref<engine::Label> lvText;
    Ref<engine::Label> maxLvText;
    Ref<engine::Label> toNextLvExpText;
    Ref<engine::Slider> slider;
};

/// Level, story, parameters and skills of a card.
class CardStatusPanel : public engine::Component
{
    COMPONENT(CardStatusPanel)

public:
    /// `capRank`: up to which training rank the highest levels of the skills are told.
    void Show(const CardNumbers& card, RevisionRank capRank);

protected:
    void Start() override;

private:
    void ShowSkills(const CardNumbers& card, RevisionRank capRank);

    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Inject<ITable> table;

    Ref<CardLevelGauge> levelGauge;
    Ref<CardLevelGauge> storyGauge;
    Ref<CardPips> pips;
    Ref<engine::Label> allParamText;
    Ref<engine::Label> auraText;
    Ref<engine::Label> visualText;
    Ref<engine::Label> charismaText;

    Ref<engine::Node> leaderSkillObj;
    Ref<engine::Label> leaderSkillText;
    Ref<engine::Node> spSkillObj;
    Ref<CardSkillIconContent> spSkillIcon;
    Ref<engine::Label> spSkillNameText;
    Ref<engine::Label> spSkillLvText;
    Ref<engine::Label> spSkillDetailText;
    Ref<engine::Label> spSkillCostText;
    Ref<engine::Node> spSkillWithCombiDetailsObj;
    Ref<engine::Node> spSkillLock;
    Ref<engine::Label> spSkillWithCombiDetailsText;
    Ref<engine::Node> autoSkillObj;
    Ref<CardSkillIconContent> autoSkillIcon;
    Ref<engine::Label> autoSkillLvText;
    Ref<engine::Label> autoSkillDetailText;
    Ref<engine::Label> autoSkillCostText;
    Ref<AutoSkillCostPieceIcon> autoSkillCostPieceIcon;
    Ref<engine::Node> combinationObj;
    Ref<CardSkillIconContent> combinationIcon;
    Ref<engine::Label> combinationLvText;
    Ref<engine::Label> combinationDetailsText;
};

} // namespace k7n::CardScreens
