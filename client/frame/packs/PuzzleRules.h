#pragma once

#include <array>
#include <vector>

namespace k7n::Puzzle {

/// What combos and blocks are worth, unless a play says otherwise.
inline constexpr std::array ComboBonuses{1.0F, 1.05F, 1.1F, 1.15F, 1.2F, 1.25F, 1.3F, 1.35F, 1.4F, 1.5F,
                                         1.6F, 1.7F,  1.8F, 1.9F,  2.0F, 2.2F,  2.4F, 2.6F,  2.8F, 3.0F};
inline constexpr std::array BlockScores{100, 300, 400, 500};

/// The numbers and variants of the rules, as a play's arguments give them.
struct RuleOptions
{
    // The formula of the score.
    float d = 1.9F;
    float s = 0.000005F;
    float d2 = 0.55F;
    float AttributeBonus = 20;
    std::vector<float> comboBonusArray{ComboBonuses.begin(), ComboBonuses.end()};
    std::vector<int> e_block{BlockScores.begin(), BlockScores.end()};
    float f = 1.1F;

    bool isPattern1 = false; ///< Pieces of waiting blocks may match again.
    bool isSp = true;        ///< Large blocks leave special pieces.
    bool expandBeforeDelete = true;
    bool isParticleDelayMode = true; ///< Pieces burst when they have shrunk, not when they have grown.
    bool isFlipMode = true; ///< Gaps fill where they are; else pieces fall into them.
    int guideSpan = 1000;   ///< Milliseconds of idleness, twice, before a move is shown.
};

} // namespace k7n::Puzzle
