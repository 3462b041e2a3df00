#pragma once

#include "engine/anim/Particles.h"
#include "engine/draw/Texture.h"
#include "game/puzzle/rules/play/Piece.h"
#include "game/puzzle/screen/Track.h"

#include <limits>

namespace k7n::Puzzle {

/// How a piece looks and moves: where its object is, and how its picture is squeezed and turned there.
/// Lengths are cells.
struct PieceLook
{
    Own<engine::Sprite> picture;
    Own<engine::Sprite> burden; ///< Lies on the picture: a coin, lightning, a nightcap, a cloud.
    engine::Vec2 burdenPlace;
    engine::Vec2 burdenSize{1, 1};                        ///< As parts of the picture.
    std::array<Ref<engine::ParticleSystem>, 4> particles; ///< That go on for as long as it is there.
    engine::Vec2 size{1, 1};                              ///< Of the picture.
    engine::Vec2 center;                                  ///< Of a large piece, from its cell's.
    bool isVisible = false;
    bool isInBlock = false; ///< And shows the block's shape below itself.

    int order = PuzzleUtil::normalPieceOrder;
    double raisedUntil = 0; ///< In front of all others.

    Track position;
    Track lean; ///< Off its place, towards the finger that holds it.
    Track scale{{1, 1}};
    Track pictureOffset;
    Track pictureScale{{1, 1}};
    Track pictureAngle; ///< Degrees, first number.
    Track alpha{{1, 1}};
    Track halo;   ///< The light of a hint, first number.
    Track ripple; ///< Light that runs out from a new clap piece: how much, and how large it is.
    double burstAt = std::numeric_limits<double>::infinity(); ///< When its sparks fly.
    double blinkUntil = 0;
    double blastedUntil = 0; ///< An explosion presses it out of shape.

    void Play(PieceAnimationType type, engine::Vec2 to, float seconds, bool isThereAndBack, bool alter,
              double now);
    void ShowNewClap(double now);
    /// At rest, where it is. What makes the whole piece smaller or larger comes to its end by itself.
    void Rest();
};

} // namespace k7n::Puzzle
