#pragma once

#include "engine/anim/Animator.h"
#include "game/puzzle/rules/play/Part.h"

#include <array>
#include <string>
#include <vector>

namespace engine {
class Graphic;
class Image;
class Label;
} // namespace engine

namespace k7n {
struct TwoColorsGradient;
} // namespace k7n

namespace k7n::Puzzle {

/// A part of the cut-in that fits a given time: its beginning and its end keep their length, and what lies
/// between them is stretched.
class SpSkillCutinSingleAnimator final : public engine::Component
{
    COMPONENT(SpSkillCutinSingleAnimator)

public:
    void Initialize(float totalLength);
    void Play(std::string_view stateName);

private:
    void AdjustSpeed();
    void SetSpeedDefault();

    // Seconds, as they are authored.
    float targetAnimationLength = 1;
    float fixedAnimationLength = 0;
    float freeTime = 0;
    Ref<engine::Animator> animator;
};

/// The leader's moment: a film shoots in with his picture, his name and what his skill does. A partner comes
/// in later and takes half of it.
class SpSkillAnimation final : public engine::Component
{
    COMPONENT(SpSkillAnimation)

public:
    struct Role
    {
        engine::Own<engine::Sprite> picture;
        const TwoColorsGradient* colors = nullptr;
        std::array<std::string, 2> names; ///< In letters. The second one may be empty.
    };
    /// Without a partner, he has no picture.
    void Initialize(const Role& leader, const Role& combi, engine::Own<engine::Sprite> skillIcon,
                    int animationEndMilliSec, int newCombiAnimationStartMilliSec);
    /// They fly about the film; without a picture there are none.
    void SetPieces(const engine::Own<engine::Sprite>& picture);
    Task<> Play(std::string description);

private:
    Task<> PlayDuo();
    static void Show(const Role& role, engine::Graphic& ground, engine::Image& picture,
                     const std::vector<Ref<engine::Label>>& names,
                     const std::vector<Ref<engine::Label>>& secondNames);

    int animationLengthMilliSec = 0;
    int combiAnimationStartMilliSec = 0;
    bool hasPartner = false;

    Ref<engine::Node> duo;
    Ref<SpSkillCutinSingleAnimator> soloBack, soloChara, soloName, duoBack, duoChara, duoName, contents;
    Ref<engine::Label> descriptionText;
    Ref<engine::Image> skillIconImage;
    Ref<engine::Image> leaderPicture, combiPicture;
    Ref<engine::Node> pieces;
    Ref<engine::Graphic> leaderGround, combiGround;
    std::vector<Ref<engine::Graphic>> filmHoles;
    std::vector<Ref<engine::Label>> leaderNameTexts, leaderSecondNameTexts;
    std::vector<Ref<engine::Label>> combiNameTexts, combiSecondNameTexts;
};

/// The combos that a skill gives.
class SpSkillComboAnimation final : public engine::Component
{
    COMPONENT(SpSkillComboAnimation)

public:
    void Play(std::uint32_t comboCount);

private:
    Ref<engine::Label> comboText;
    Ref<engine::Animator> animator;
};

} // namespace k7n::Puzzle
