#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/screen/Track.h"

namespace engine {
class BoxGraphic;
class Graphic;
} // namespace engine

namespace k7n::Puzzle {

/// While nobody can move and SP rise by themselves: light above and below the board, with arrows that climb.
class NoMoreMoveAnimation final : public engine::Component, public engine::IUpdate
{
    COMPONENT(NoMoreMoveAnimation)

public:
    void Init(Play* play);
    void Update() override;

private:
    void Show();
    void ShowColors(double now);
    void PlayArrowAnimation(double now);

    Ref<Play> play;
    bool hasStarted = false; ///< A story hides it for a while, without an end.
    double arrowsAt = 0;
    Track scale{{1, 1}};
    Track whiteness;

    Ref<engine::Node> banner;
    Ref<engine::BoxGraphic> topGradientImage;
    Ref<engine::BoxGraphic> bottomGradientImage;
    Ref<engine::Graphic> topArrowImage;
    Ref<engine::Graphic> bottomArrowImage;
};

} // namespace k7n::Puzzle
