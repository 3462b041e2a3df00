#pragma once

#include "client/frame/CardData.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/spinlobby/ResultColors.h"

#include <string_view>
#include <vector>

namespace k7n {
class CardContent;
class ICardUtil;
class ITable;
class ITextUtil;
class IUserData;
class MainButton;
class SimpleGradientImage;
class SkeletalController;
} // namespace k7n

namespace k7n::Spin {

/// A card of the team, and what its character wears on the stage.
struct SpinCardData : CardData
{
    SpinCardData() = default;
    SpinCardData(k7n::CharacterCardId card, CostumeMiniId costume) : CardData(card), CostumeId(costume) {}
    CostumeMiniId CostumeId{};
};

enum class SpinLayout : std::int32_t
{
    SpinSelect = 0,
    SpinResult = 1
};

/// One place of the team: the card with its story level, and its character on a small stage.
class SpinCharaPanel : public engine::Component
{
    COMPONENT(SpinCharaPanel)

public:
    using CardAction = Delegate<void(SpinCardData&)>;
    /// A tap and a long press get the very object that is given here.
    void Initialize(Own<SpinCardData> card, SpinLayout panelLayout,
                    const std::vector<CardAction>& onClickCardContent,
                    Delegate<void(CharacterCardId)> onClickCostumeButton = {});
    void ShowData();
    void ShowData(CharacterCardId id);
    void SetMiniChara(CostumeMiniId costumeId);
    void SetCostumeButtonEnable(bool enable);

    /// The story level as it is, or as it was with this experience.
    void ShowStoryLevel();
    void SetStoryLevel(std::uint32_t oldExp);
    /// Lets the gauge run from there to where it is now.
    void IncreaseStoryExp(std::uint32_t oldStoryExp, float duration);
    void ShowNiceCount(std::uint32_t oldClient);
    CharacterCardId GetInfo() const { return cardId; }

    /// Figures of one width with plain commas between their groups.
    static std::string EvenDigits(std::uint32_t number);

private:
    /// Where a card stands with some experience.
    struct StoryLevel
    {
        std::uint32_t level = 0;
        std::uint32_t max = 0;
        std::uint32_t total = 0;
        std::uint32_t start = 0; ///< Of this level,
        std::uint32_t next = 0;  ///< and of the next one.
        bool IsMax() const { return level >= max; }
        float Part() const;
        std::uint32_t Missing() const { return IsMax() || next < total ? 0 : next - total; }
    };
    StoryLevel StoryLevelAt(std::uint32_t exp) const;
    std::uint32_t StoryExp() const;
    void Show(const StoryLevel& level);
    void SetStoryExpGauge(float fillAmount);
    void SetRemainingText(std::uint32_t remain);
    engine::Tween Run(float from, float to, std::uint32_t fromMissing, std::uint32_t toMissing,
                      float seconds);
    void Act(std::string_view animation);
    void LevelUp(const StoryLevel& now, float seconds);
    Task<> Generate(CostumeMiniId costumeId, CancellationToken token);
    void SetResultColors(CostumeMiniId costumeId);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;

    Ref<CardContent> cardContent;
    Ref<engine::Label> storyLvText;
    Ref<engine::Node> storyExpFillArea;
    Ref<engine::Label> remainingText;
    Ref<engine::Node> miniCharaParent;
    Ref<engine::Node> organizeCharaArea;
    Ref<engine::Node> maxExpLabel;
    Ref<engine::Node> remainingExpArea;
    std::vector<engine::Optional<engine::Graphic>> lights; ///< Take the character's colour.
    // Only where the team is chosen.
    engine::Optional<MainButton> charaAreaButton;
    engine::Optional<MainButton> costumeButton;
    engine::Optional<engine::Node> notOrganizeCharaArea;
    // Only among the results.
    engine::Optional<engine::Label> niceCountText;
    engine::Optional<SimpleGradientImage> frameGradient;
    engine::Optional<SimpleGradientImage> baseGradient;
    engine::Optional<engine::Graphic> staffShadow;
    engine::Optional<engine::Animator> levelUpPopAnimator;
    engine::Optional<engine::Animator> levelUpFrameAnimator;

    SpinLayout layout{};
    CharacterCardId cardId{};
    CostumeMiniId costumeMiniId{};
    float maxStoryExpWidth = 0;
    Ref<SkeletalController> miniChara;
    engine::CancellationSource generating;
    engine::Tween gauge;
};

} // namespace k7n::Spin
