#pragma once

#include "game/puzzle/rules/play/Piece.h"

#include <span>
#include <string_view>

namespace k7n::Puzzle {

/// What is seen and heard of the board. The rules tell it what happens and never ask it anything: this base
/// does nothing, so that a play also runs without a screen. Places are in cells.
class IBoardView : public engine::Object
{
public:
    // A piece.
    virtual void OnInit(Piece&, bool /*playCreateAnimation*/) {}
    /// It keeps its life, but shows another kind.
    virtual void OnChange(Piece&) {}
    virtual void OnReset(Piece&) {}
    /// Shows it in its cell, or elsewhere on its way there.
    void Place(Piece& piece) { PlaceAt(piece, piece.Position()); }
    virtual void PlaceAt(Piece&, Vec2 /*position*/) {}
    virtual void PlayAnimation(Piece&, PieceAnimationType, Vec2 /*to*/ = {}, float /*seconds*/ = 0.15F,
                               bool /*isThereAndBack*/ = false, bool /*alter*/ = false)
    {
    }
    virtual void StopGuideAnimation(Piece&) {}
    virtual void FadeFromZero(Piece&) {}
    virtual void ScaleRender(Piece&, float /*scale*/, float /*seconds*/) {}
    virtual void OnJoinBlock(Piece&) {}
    /// Swells until a little before the end of that time, then shrinks to nothing.
    virtual void PlayPreDeleteAnimation(Piece&, float /*seconds*/) {}
    /// A clap piece claps after these times, in seconds; the first is the last to come, and takes it away.
    virtual void PlayClapAnimation(Piece&, std::span<const float> /*times*/) {}
    virtual void PlayDeleteParticle(Piece&) {}
    virtual void PlayOnHitParticle(Piece&) {}
    /// Fades and shrinks; to a stage's target that counts it, it flies first.
    virtual void Leave(Piece&, const Piece::Leaving&, bool /*isCounted*/) {}
    virtual void PayOut(Piece&, int /*coins*/, bool /*playDeleteAnimation*/, Vec2 /*destination*/) {}

    // For gimmicks, which show more than their kind's picture.
    virtual void ChangePieceSprite(Piece&, std::string_view /*sprite*/) {}
    virtual void ResetPieceSprite(Piece&) {}
    /// A picture within that of a large piece; an empty name takes it away.
    virtual void ShowContent(Piece&, std::string_view /*sprite*/) {}
    virtual void ChangeRenderOrder(Piece&, int /*order*/) {}
    virtual void CreatePieceParticle(Piece&, std::string_view /*name*/) {}
    virtual void RemoveParticles(Piece&) {}
    /// A number on a counter.
    virtual void ShowCount(Piece&, int /*count*/) {}

    // The board.
    /// Some effects have the colour of a piece.
    virtual void ShowParticle(std::string_view /*name*/, Vec2 /*position*/, PieceColor = PieceColor::None) {}
    virtual void ShowClapComboParticle(int /*count*/, Vec2 /*position*/) {}
    virtual void PlaySE(std::string_view /*sheet*/, std::string_view /*cue*/) {}
};

} // namespace k7n::Puzzle
