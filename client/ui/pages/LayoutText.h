#pragma once

#include "engine/core/Strings.h"

#include <cmath>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

/// Texts and numbers as the authors of pages write them.
namespace k7n::Pages {

/// An author's mistake: what is wrong with the page.
class BadPage : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

namespace WUNError {

/// Tells authors something. Players never see it.
void CustomLog(std::string_view message);

} // namespace WUNError

namespace WUNStringOperation {

/// Without the blanks of any kind at its ends.
std::string_view Trim(std::string_view text);
std::string_view TrimEnd(std::string_view text);
/// The next line, without its end; none after the last.
std::optional<std::string_view> TakeLine(std::string_view& text);

/// The whole text as a number, with blanks around it or a plus before it.
template <class T>
std::optional<T> ParseNumber(std::string_view text)
{
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    const auto value = engine::ToNumber<T>(text);
    // No page is that large, and none of its numbers infinite.
    if constexpr (std::is_floating_point_v<T>) {
        if (value && !(std::abs(*value) < 1'000'000))
            return {};
    }
    return value;
}

} // namespace WUNStringOperation

} // namespace k7n::Pages
