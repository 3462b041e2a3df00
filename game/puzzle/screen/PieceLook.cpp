/*
 * Gives a piece its movements by writing key frames to the tracks of its look. Play chooses the
 * tracks by animation type. Stop times count from the now passed in, while raisedUntil, blinkUntil
 * and blastedUntil are moments on that same clock. Position and scale move the whole piece, the
 * picture tracks only the picture in it, so both kinds can run together. Rest ends what concerns
 * the picture.
 */
#include "game/puzzle/screen/PieceLook.h"

namespace k7n::Puzzle {

namespace {

using Stop = Track::Stop;
using enum engine::Ease;

// The shapes of the movements. Times are seconds, scales are those of width and height.

constexpr float GatherSeconds = 0.16F;
constexpr engine::Vec2 GatherFlat{1.12F, 0.71F};
constexpr engine::Vec2 GatherTall{0.71F, 1.12F};
// Shrinks to a fifth within 0.04 seconds, then overshoots to 1.25 and settles, so the piece seems
// to pop out of the old one.
constexpr std::array SpringUp{Stop{0.04F, {0.2F, 0.2F}}, Stop{0.12F, {1.25F, 1.25F}}, Stop{0.14F, {1, 1}}};

constexpr engine::Vec2 DropScale{0.7F, 1.2F};
constexpr std::array LandScale{Stop{0.12F, {1.15F, 0.85F}}, Stop{0.2F, {0.9F, 1.15F}}, Stop{0.33F, {1, 1}}};
constexpr std::array LandOffset{Stop{0.05F, {0, -0.05F}}, Stop{0.12F, {0, -0.05F}}, Stop{0.2F, {0, 0.04F}},
                                Stop{0.33F, {}}};

constexpr float GuidePeriod = 1.5F;
constexpr std::array GuideAngle{Stop{0.2F, {-9.6F, 0}}, Stop{0.32F, {17, 0}}, Stop{0.44F, {-16, 0}},
                                Stop{0.56F, {}}};
constexpr std::array GuideScale{Stop{0.1F, {1.2F, 1.2F}}, Stop{1, {1, 1}}};
// Only the first number counts: the light is gone at 0.7 and stays out for the rest of the period.
constexpr std::array GuideHalo{Stop{0.1F, {1, 0}}, Stop{0.5F, {1, 0}}, Stop{0.7F, {}}};

// A piece is pressed away before it changes its shape.
constexpr double BlastVerticalSeconds = 0.9;
// The scale below ends at 0.6, but the offset in Play runs until 0.71, and the longer of the two
// decides how long the blast lasts.
constexpr double BlastHorizontalSeconds = 0.71;
constexpr std::array BlastVerticalScale{Stop{0.05F, {0.48F, 0.78F}}, Stop{0.1F, {0.48F, 0.78F}},
                                        Stop{0.15F, {1, 0.84F}},     Stop{0.45F, {1.24F, 0.84F}},
                                        Stop{0.65F, {0.82F, 1.1F}},  Stop{0.75F, {1.24F, 0.84F}},
                                        Stop{0.9F, {1, 1}}};
constexpr std::array BlastHorizontalScale{Stop{0.05F, {0.75F, 0.75F}}, Stop{0.1F, {0.75F, 0.75F}},
                                          Stop{0.15F, {0.76F, 1.18F}}, Stop{0.5F, {0.76F, 1.18F}},
                                          Stop{0.6F, {1, 1}}};

constexpr float ShakeWidth = 0.1F;

constexpr std::array NewClapScale{Stop{0.3F, {1.3F, 1.3F}}, Stop{0.6F, {1, 1}}};
// Nothing shows until 0.6, when NewClapScale has come to rest. Then the light jumps to full within
// a millisecond, spreads to 1.3 and fades.
constexpr std::array NewClapRipple{Stop{0.6F, {0, 1}}, Stop{0.601F, {1, 1}}, Stop{0.8F, {0.4F, 1.3F}},
                                   Stop{1, {0, 1.3F}}};

} // namespace

// Leaves position and scale alone, so a swap or a fall under way still reaches its end.
void PieceLook::Rest()
{
    lean.Set({});
    pictureOffset.Set({});
    pictureScale.Set({1, 1});
    pictureAngle.Set({});
    alpha.Set({1, 1});
    halo.Set({});
    ripple.Set({});
    blastedUntil = 0;
}

void PieceLook::ShowNewClap(double now)
{
    // Set to nothing first, so that the fade does not begin at the opacity the piece had before.
    alpha.Set({});
    alpha.Play({{0.4F, {1, 1}}}, now);
    pictureScale.Play(NewClapScale, now);
    ripple.Play(NewClapRipple, now);
}

// What the arguments mean depends on the type. The target counts for Swap, Gather and Drop, the
// seconds for Swap, Drop, Shake and Explode, and isThereAndBack for Swap alone. The other types
// keep their own fixed times.
void PieceLook::Play(PieceAnimationType type, engine::Vec2 to, float seconds, bool isThereAndBack, bool alter,
                     double now)
{
    const float side = alter ? -1 : 1;
    switch (type) {
    case PieceAnimationType::Swap: {
        // Read before the track is replaced, since the way back leads to where the piece is now.
        const engine::Vec2 home = position.At(now);
        if (isThereAndBack)
            position.Play({{seconds, to, InOutQuad}, {2 * seconds, home, InOutQuad}}, now);
        else
            position.Play({{seconds, to, InOutQuad}}, now);
        if (alter) // It passes below the other one.
            scale.Play({{seconds / 2, {0.8F, 0.8F}, InOutQuad}, {seconds, {1, 1}, InOutQuad}}, now);
        else
            raisedUntil = now + static_cast<double>(isThereAndBack ? 2 * seconds : seconds);
        return;
    }
    case PieceAnimationType::Join:
        return Rest();
    case PieceAnimationType::Gather:
        // Out of its block, the piece is squeezed again by later falls, landings and blasts.
        isInBlock = false;
        position.Play({{GatherSeconds, to}}, now);
        scale.Play({{0.11F, alter ? GatherTall : GatherFlat}, {GatherSeconds, {1, 1}}}, now);
        return;
    case PieceAnimationType::CreateSP:
        return scale.Play(SpringUp, now);
    case PieceAnimationType::Drop:
        // A very short fall still takes 0.06 seconds, so a drop of 0.02 is slowed to that.
        position.Play({{std::max(seconds, 0.06F), to, Linear}}, now);
        // The stretch has no way back of its own; LandScale of EndDrop brings the picture to its
        // normal size.
        if (!isInBlock)
            pictureScale.Play({{0.1F, DropScale}}, now);
        return;
    case PieceAnimationType::EndDrop:
        if (isInBlock)
            return;
        pictureScale.Play(LandScale, now);
        pictureOffset.Play(LandOffset, now);
        return;
    case PieceAnimationType::Guide:
        pictureAngle.Play(GuideAngle, now, GuidePeriod);
        pictureScale.Play(GuideScale, now, GuidePeriod);
        halo.Play(GuideHalo, now, GuidePeriod);
        return;
    case PieceAnimationType::Blink:
        blinkUntil = now + 0.25;
        return;
    case PieceAnimationType::BlastVertical:
        if (isInBlock)
            return;
        blastedUntil = now + BlastVerticalSeconds;
        pictureScale.Play(BlastVerticalScale, now);
        pictureOffset.Play({{0.1F, {0, 0.12F * side}},
                            {0.45F, {0, 0.12F * side}},
                            {0.65F, {0, 0.011F * side}},
                            {0.75F, {0, -0.13F * side}},
                            {0.9F, {}}},
                           now);
        return;
    case PieceAnimationType::BlastHorizontal:
        if (isInBlock)
            return;
        blastedUntil = now + BlastHorizontalSeconds;
        pictureScale.Play(BlastHorizontalScale, now);
        pictureOffset.Play({{0.1F, {0.11F * side, 0}},
                            {0.5F, {0.11F * side, 0}},
                            {0.61F, {-0.015F * side, 0}},
                            {0.66F, {0.025F * side, 0}},
                            {0.71F, {}}},
                           now);
        return;
    case PieceAnimationType::Shake: {
        // Shake uses the same two tracks as the blast and would cut it off halfway.
        if (now < blastedUntil)
            return;
        // Eight stops, a quarter of the given seconds apart: right, middle, left, middle, and the
        // same again. With 0.4 seconds they lie at 0.1, 0.2 and so on up to 0.8, and the last one
        // is back in the middle.
        std::array<Stop, 8> swings;
        for (std::size_t i = 0; i < swings.size(); ++i) {
            const float edge = i % 4 == 0 ? ShakeWidth : -ShakeWidth;
            swings[i] = {static_cast<float>(i + 1) * seconds / 4, {i % 2 == 0 ? edge : 0, 0}};
        }
        pictureOffset.Play(swings, now);
        pictureScale.Play({{seconds, {1.1F, 1.1F}}, {2 * seconds, {1, 1}}}, now);
        return;
    }
    case PieceAnimationType::BossScale:
        return scale.Play({{0.16F, {1, 1}}, {0.46F, {1.3F, 1.3F}, OutQuart}, {0.76F, {1, 1}, OutQuart}}, now);
    case PieceAnimationType::BossTalk:
        return pictureOffset.Play(
            {{0.2F, {0, 0.1F}, Linear}, {0.4F, {}, Linear}, {0.6F, {0, 0.1F}, Linear}, {0.8F, {}, Linear}},
            now);
    case PieceAnimationType::Explode:
        pictureScale.Play(
            {{0.1F * seconds, {1.7F, 1.3F}}, {0.25F * seconds, {1.14F, 1.96F}}, {seconds, {1, 1}}}, now);
        // Fading outlasts the scale: with 0.4 seconds the piece is opaque until 0.3 and gone at
        // 0.55. It stays invisible until alpha is set anew, as Rest does.
        alpha.Play({{0.75F * seconds, {1, 1}}, {0.75F * seconds + 0.25F, {}}}, now);
        return;
    }
}

} // namespace k7n::Puzzle
