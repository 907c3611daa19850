#pragma once

#include <ctime>

// What this thread has worked: pictures are read and screens built here, while the driver draws on others.
inline double workedSeconds()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}
