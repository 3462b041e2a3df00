#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/screen/Track.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Graphic;
class Label;
class Material;
class ParticleSystem;
} // namespace engine

namespace k7n::Puzzle {

/// Something that comes up, moves and goes: the small number over a deleted block, and the orb that flies
/// from there to the counter.
class ComboMark final : public engine::Component
{
    COMPONENT(ComboMark)

public:
    /// At a place of the parent's.
    void ShowNumber(int combo, Vec2 at, double now);
    void Fly(Vec2 from, Vec2 to, double now);
    bool IsFree(double now) const { return now >= end; }
    Vec2 At(double now) const { return position.At(now); }
    void Animate(double now);

private:
    double end = 0;
    Track position;
    Track scale{{1, 1}};
    Track alpha{{1, 1}};
    Ref<engine::CanvasGroup> group;
    Ref<engine::Label> countText;
};

/// The turn's combo in a ring, which answers to each block. It fades when the turn has ended.
class ComboPanel final : public engine::Component, public engine::IUpdate
{
    COMPONENT(ComboPanel)

public:
    void Init(Play* play, engine::Node* board);
    void Update() override;

    /// What the turn was worth, in the ring's place.
    void ShowWord(PuzzleVoiceType word);
    void HideWord();

private:
    void OnOrb(Vec2 cell);
    void OnReset();
    Vec2 RoomFor(Vec2 smallText, double now) const;
    void ShowCombo(int combo, double now);
    Vec2 WordPlace(double now) const;
    ComboMark& Free(std::vector<Ref<ComboMark>>& marks, const Ref<ComboMark>& sample) const;

    Ref<Play> play;
    Ref<engine::Node> board;
    engine::Own<engine::Material> material;
    int shownCombo = 0;
    Track alpha;
    Track squareScale{{1, 1}};
    Track captionScale{{1, 1}};
    Track countOffset;
    Track flash{{1, 0}};
    Track wordScale{{1, 1}};
    Track wordAlpha;
    Track wordRise; ///< From the ring's place to above it, where it leaves room for the next turn's count.
    Vec2 wordPlace;

    Ref<engine::CanvasGroup> comboSquare;
    Ref<engine::Graphic> comboCircle;
    Ref<engine::Label> comboCountText;
    Ref<engine::Node> comboText;
    Ref<engine::Graphic> autoSkillEffect;
    Ref<engine::Label> wordText;
    Ref<engine::ParticleSystem> wordSparks;
    Ref<ComboMark> comboSmallText;
    Ref<ComboMark> comboOrb;
    std::vector<Ref<ComboMark>> comboSmallTexts;
    std::vector<Ref<ComboMark>> comboOrbs;
};

} // namespace k7n::Puzzle
