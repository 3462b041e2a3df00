#pragma once

#include "schema/master/Database.h"

#include <string>

namespace k7n {

/// The text form of the sound bank with somebody's voice; empty if the name isn't one of these.
std::string VoiceSheet(const MemoryDatabase& master, const std::string& name);

} // namespace k7n
