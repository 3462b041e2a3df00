#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Object.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

/// What the system knows of the app's health, for those who make it.
class Diagnostics : public Object
{
public:
    struct CrashReport
    {
        DateTime time;
        std::string text;
    };
    /// Of earlier runs, the newest last.
    virtual std::vector<CrashReport> CrashReports() const = 0;
    virtual void RemoveCrashReports() = 0;

    enum class Crash
    {
        AccessViolation,
        FatalError,
        Abort,
        PureVirtualFunction
    };
    /// Ends the program in this way.
    virtual void ForceCrash(Crash kind) = 0;

    /// In bytes.
    struct Memory
    {
        std::int64_t allocated = 0;
        std::int64_t reserved = 0; ///< From the system, with what is not in use.
    };
    virtual Memory MemoryInUse() const = 0;

    /// How the device is turned, in degrees about its three axes, 0 to 360. Always 0 where nothing measures
    /// it.
    virtual std::array<float, 3> Attitude() const { return {}; }
};

} // namespace engine
