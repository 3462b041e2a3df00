#pragma once

#include "engine/core/Task.h"

#include <cstdint>
#include <exception>

namespace k7n {

enum class ApiFunctionCode : std::uint8_t;

/// What the frame needs of the one place that shows errors.
class IErrorPopUps : public engine::Object
{
public:
    /// Shows a client-side failure. True when the player chose to try again.
    virtual engine::Task<bool> ShowError(std::exception_ptr error) = 0;
    /// Ends cancelled, with its pop-up on screen, while the function is under maintenance.
    virtual engine::Task<> CheckIsMaintenance(ApiFunctionCode function) = 0;
};

} // namespace k7n
