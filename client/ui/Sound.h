#pragma once

#include "client/frame/AppParts.h"

namespace k7n {

/// Plays one of the common sounds, wherever the caller stands. `None` plays nothing.
void PlaySE(CommonSE se);
/// For the log.
std::string_view NameOf(CommonSE se);

} // namespace k7n
