#pragma once

#include <ctime>

inline double secondsOn(clockid_t clock)
{
    timespec time;
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// What this thread has worked: pictures are read and screens built here, while the driver draws on others.
inline double workedSeconds()
{
    return secondsOn(CLOCK_THREAD_CPUTIME_ID);
}

// What all threads have worked, the driver's too. Nobody waits in it for the rest of the machine.
inline double workedByAllSeconds()
{
    return secondsOn(CLOCK_PROCESS_CPUTIME_ID);
}
