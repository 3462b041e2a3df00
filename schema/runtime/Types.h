/*
 * Declares the codec's reader and writer without their definitions and makes both names available
 * in `k7n`.
 */
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Values.h"

#include <cstdint>
#include <optional>
#include <utility>

namespace engine::codec {
class Reader;
class Writer;
} // namespace engine::codec

namespace k7n {

using engine::codec::Reader;
using engine::codec::Writer;

} // namespace k7n
