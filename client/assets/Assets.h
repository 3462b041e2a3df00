#pragma once

#include "engine/core/Container.h"

namespace k7n {

/// The services of downloads, the file cache and the loading overlay.
void RegisterAssets(engine::Container& container);

} // namespace k7n
