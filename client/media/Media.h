#pragma once

#include "engine/core/Container.h"

namespace k7n {

/// The services of sound and movies.
void RegisterMedia(engine::Container& container);

} // namespace k7n
