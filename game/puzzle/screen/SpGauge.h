#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Pointer.h"
#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/screen/Track.h"

namespace engine {
class Graphic;
class Material;
} // namespace engine

namespace k7n::Puzzle {

/// The leader's skill: a ball that fills from below and waits, when it is full, for a tap.
class SpGauge final : public engine::Component, public engine::IUpdate, public engine::IPointerClick
{
    COMPONENT(SpGauge)

public:
    void Init(Play* play);
    void Update() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    void OnRose();
    void PlayTapAnimation();
    void ShowReady(bool isReady);

    Ref<Play> play;
    engine::Own<engine::Material> material;
    float shownSp = -1;
    bool isShownReady = false;
    Track fill;
    Track flash;
    Track scale{{1, 1}};
    Track alpha{{1, 1}};

    Ref<engine::Graphic> ball;
    Ref<engine::Node> word;
    Ref<engine::Node> spMaxTapIndicator;
};

} // namespace k7n::Puzzle
