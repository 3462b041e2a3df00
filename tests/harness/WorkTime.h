#pragma once

#include <ctime>

namespace k7n {

/// Seconds that this thread has worked so far, whatever else the machine does.
inline double WorkTime()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

} // namespace k7n
