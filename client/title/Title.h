#pragma once

#include "engine/core/Container.h"

namespace k7n {

/// The services of the title, the login and the tutorials.
void RegisterTitle(engine::Container& container);

} // namespace k7n
