#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <string_view>

/// Who the cast are: `people.txt`, which the scripts that draw cards read as well.
namespace cast {

class Person
{
public:
    explicit Person(std::string_view lines) : lines(lines) {}

    std::string_view Name() const { return lines.substr(0, lines.find('\n')); }
    /// What a line of this name says, or nothing.
    std::string_view Text(std::string_view key) const;
    engine::Color Color(std::string_view key) const; ///< "#rrggbb".
    float Number(std::string_view key, float fallback = 0) const;

private:
    std::string_view lines;
};

/// A line that begins with "@" and this name.
std::string_view SharedText(std::string_view name);

/// Ids from 1 on; they start anew after the last.
Person PersonOf(std::uint32_t id);

} // namespace cast
