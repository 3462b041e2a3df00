#pragma once

#include "engine/core/Values.h"

#include <string_view>

namespace cast {

/// The file of a large, bending character by its name, such as "akane_2": the one of the cast whose name it
/// begins with, in the costume of that number. Empty for anybody else. Without the head, the clothes are
/// left.
engine::Bytes MakePuppet(std::string_view name, bool hasHead = true);

} // namespace cast
