#pragma once

#include "schema/messages/Errors.h"

#include <string_view>

namespace k7n {

/// The maintenance record out of the JSON body with which a server in maintenance answers. Throws when one of
/// its five members is missing, or isn't what it should be.
MaintenanceOutParam ReadMaintenanceBody(std::string_view json);

} // namespace k7n
