#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/services/Cards.h"
#include "client/ui/LatePicture.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "schema/messages/Player.h"

namespace engine {
class Label;
}

namespace k7n {
class AudioManager;
class ITextUtil;
} // namespace k7n

namespace k7n::Puzzle {

/// How much has been added, in brackets; nothing when that is nothing.
std::string Gained(std::int64_t amount);

/// A card of the team on the result screen: what the play has made of it, counted up level by level.
class PuzzleResultCard final : public engine::Component
{
    COMPONENT(PuzzleResultCard)

public:
    void Initialize(const CharacterCardInfo& oldCardInfo, const CharacterCardInfo& newCardInfo,
                    std::uint32_t oldNiceCount, std::uint32_t newNiceCount);
    Task<> AddExp();
    /// The end comes at once. A level that was gained is still celebrated.
    void SkipExpAnimation();

    bool expAnimationIsFinished = true; ///< Also for a place without a card.

private:
    bool HasNextLevel() const;
    void ShowLevel();
    void ShowExp(std::uint32_t exp);
    Task<> CountTo(std::uint32_t exp);
    void PlayLevelUpAnimation();

    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Inject<AudioManager> audio;
    Ref<engine::Label> levelText;
    Ref<engine::Label> incrementalExpText;
    Ref<engine::Label> expToNextLevelText;
    Ref<engine::Node> expToNextLevelCaption;
    Ref<engine::Label> totalNiceText;
    Ref<engine::Label> incrementalNiceText;
    Ref<engine::Image> cardImage;
    Ref<engine::Node> gaugeRect;
    Ref<engine::Animator> levelUpAnimation;

    LatePicture picture;
    k7n::CharacterCardId characterCardId{};
    k7n::LimitBreakCount limitBreakCount{};
    std::uint32_t shownLevel = 0;
    std::uint32_t shownExp = 0;
    std::uint32_t newExp = 0;
    ICardUtil::LevelBounds cardNextLvData; ///< Where the shown level and the next one begin.
    bool isSkipped = false;
    engine::Tween tweener;
};

} // namespace k7n::Puzzle
