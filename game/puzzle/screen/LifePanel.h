#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/screen/Track.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Graphic;
} // namespace engine

namespace k7n::Puzzle {

/// One heart. A lost one falls, one that comes back springs up, the last one beats.
class PuzzleLifeHeart final : public engine::Component
{
    COMPONENT(PuzzleLifeHeart)

public:
    void Show(bool isOn);
    /// The heart that it is about, or one that only feels it.
    void PlayDown(bool isMain, double now);
    void PlayUp(bool isMain, double now);
    void Animate(double now, bool isLast, bool isGuarded);

private:
    bool isShownOn = true;
    Track scale{{1, 1}};
    Track offset;
    Track fallen; ///< What is left of a heart that breaks.
    Ref<engine::Node> heart;
    Ref<engine::Graphic> lostHeart;
    Ref<engine::Graphic> guard;
};

/// The hearts. When one is lost, or only one is left, the edges of the screen tell it, too.
class LifePanel final : public engine::Component, public engine::IUpdate
{
    COMPONENT(LifePanel)

public:
    void Init(Play* play);
    void Update() override;

private:
    void OnDamaged();
    void OnRecovered();

    Ref<Play> play;
    int shownLife = 0;
    Track damage;
    std::vector<Ref<PuzzleLifeHeart>> hearts;
    Ref<engine::CanvasGroup> dangerEdge;
};

} // namespace k7n::Puzzle
