/*
 * Rethrows a stored exception to read its text; the pointer must not be null.
 */
#include "engine/core/Reason.h"

namespace engine {

std::string ReasonOf(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "an unknown error";
    }
}

} // namespace engine
