/*
 * Demangles a type's name through the C++ ABI; if that fails, the raw name is returned.
 */
#include "engine/core/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>

namespace engine {

std::string ReadableName(std::type_index type)
{
    int status = 0;
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string text = name ? name : type.name();
    std::free(name);
    return text;
}

} // namespace engine
