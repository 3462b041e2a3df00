#pragma once

#include "sandbox/assets/Workshop.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace k7n {

/// A picture to be drawn for a name, as the text of an SVG.
struct Drawing
{
    const Workshop& workshop;
    std::string name;
    std::uint32_t number; ///< The first in its name.
    int width;
    int height;
};

std::string Box(double x, double y, double width, double height, double radius, std::string_view fill,
                const std::string& more = {});
std::string Shape(std::string_view path, std::string_view fill, const std::string& more = {});
/// `x` is its middle.
std::string Caption(std::string_view text, double x, double y, double size,
                    std::string_view fill = "#FFFFFF");
/// Letters of this size, or smaller ones if the text would not fit.
double FittingSize(std::string_view text, double width, double size);

// Things on a square, by their numbers.
std::string ItemPicture(const Drawing& drawing);
std::string PiecePicture(const Drawing& drawing);
std::string BadgePicture(const Drawing& drawing);

} // namespace k7n
