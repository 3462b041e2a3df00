#pragma once

#include "engine/math/Math.h"
#include "schema/enums/Characters.h"

namespace k7n::Spin {

/// How a character's panel is painted among the results.
struct SpinResultColorCodeTemplate
{
    std::uint32_t FrameTopColor;
    std::uint32_t FrameBottomColor;
    std::uint32_t BaseTopColor;
    std::uint32_t BaseBottomColor;
    std::uint32_t StaffShadowColor;
};

/// None for anybody who is not of the cast.
const SpinResultColorCodeTemplate* SpinResultCharacterColor(CharacterId character);

} // namespace k7n::Spin
