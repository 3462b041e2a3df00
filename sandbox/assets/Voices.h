#pragma once

#include "schema/master/Database.h"

#include <string>
#include <vector>

namespace k7n {

/// The text form of the sound bank with somebody's voice; empty if the name isn't one of these.
std::string VoiceSheet(const MemoryDatabase& master, const std::string& name);
std::vector<std::string> VoiceSheetNames(const MemoryDatabase& master);

} // namespace k7n
