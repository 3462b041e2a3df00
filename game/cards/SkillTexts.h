#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace k7n {

/// How the placeholders of a skill's description are filled.
struct SkillTextStyle
{
    std::function<std::string(std::uint32_t)> piece;
    std::function<std::string(std::uint32_t)> attribute;
    /// "{0}" stands for the text that a mark "combo:{...}" holds.
    std::string_view combo;
};

/// Fills "skill_value1", "piece_value2" and "attribute_value6", and writes out the marks "combo:{...}" and
/// "text:{...}".
std::string FillSkillText(std::string_view description, const std::array<std::uint32_t, 6>& values,
                          const SkillTextStyle& style);

} // namespace k7n
