#pragma once

#include "sandbox/game/Request.h"
#include "schema/messages/Errors.h"

#include <stdexcept>
#include <string>

namespace k7n::sandbox {

/// Thrown where a call can't be granted; the client gets its status.
class Refusal : public std::runtime_error
{
public:
    Refusal(ErrorStatusCode status, const std::string& reason) : std::runtime_error(reason), status(status) {}
    ErrorStatusCode status;
};

/// The two forms of an error body, and that of a server that is closed altogether.
Answer RefusalAnswer(ErrorStatusCode status, const std::string& reason);
Answer MaintenanceAnswer(ApiFunctionCode function, engine::DateTime now);
Answer ClosedAnswer(engine::DateTime now);

} // namespace k7n::sandbox
