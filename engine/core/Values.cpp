/*
 * Keeps the throw for dereferencing an empty Shared out of the header.
 */
#include "engine/core/Values.h"

#include <stdexcept>

namespace engine {

void ThrowNoRecord()
{
    throw std::logic_error("a record was used that is not there");
}

} // namespace engine
