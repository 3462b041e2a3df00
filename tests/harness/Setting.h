#pragma once

#include <cstdlib>

namespace k7n {

/// A number that whoever starts a trial may choose: K7N_SEED=7 build/tests/trials/test_trials
inline int Setting(const char* name, int otherwise)
{
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

} // namespace k7n
