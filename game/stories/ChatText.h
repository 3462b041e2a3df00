#pragma once

#include "engine/math/Math.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n::Story {

/// A reading above some letters. Letters are counted as they are shown, without tags.
struct RubyInfo
{
    static constexpr float FontSize = 18;
    std::string text;
    int startIndex = 0;
    int endIndex = 0;                   ///< The last one below it.
    std::optional<engine::Color> color; ///< Of the letters' own colour; none for plain ones.
};

/// Letters that come faster or slower.
struct SpeedInfo
{
    int startIndex = 0;
    int endIndex = 0;
    float speed = 1; ///< Multiplies the time for each.
};

/// A line of a story without its marks, and what these ask for.
///
///     <b>blue</b> <r>pink</r> <y>mint</y>  <ruby=かな>漢字</ruby>  <speed=2>slowly</speed>
///     <wait=0.5>  <shake=3>                where they stand
///     <se=bell@1.5>  <ex=bc@2>             a sound, an expression, so many seconds after the line began
struct ChatText
{
    /// Colours and other tags of labels stay in it.
    std::string text;
    std::vector<std::pair<float, std::string>> sounds; ///< By their times, as are expressions.
    std::vector<std::pair<float, std::string>> expressions;
    std::map<int, int> shakes;
    std::map<int, float> waits;
    std::vector<RubyInfo> rubies;
    std::vector<SpeedInfo> speeds;

    /// Marks that make no sense are left out; the line plays in any case.
    static ChatText Read(std::string_view line, bool isPoem);
};

} // namespace k7n::Story
