#pragma once

#include "engine/core/Container.h"

namespace k7n {

/// The services of character models.
void RegisterModels(engine::Container& container);

} // namespace k7n
