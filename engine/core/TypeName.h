#pragma once

#include <string>
#include <typeindex>

namespace engine {

/// As it stands in the code: "engine::Label".
std::string ReadableName(std::type_index type);

} // namespace engine
