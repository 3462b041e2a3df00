#pragma once

#include <string>

namespace k7n {

/// What moves in a card's illustration, as the elements of a movie's text: `parts` belong into the picture,
/// `layers` lie over it.
struct LiveClip
{
    std::string parts;
    std::string layers;
};
LiveClip LiveClipOf(int card);

} // namespace k7n
