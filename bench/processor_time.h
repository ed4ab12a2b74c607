#pragma once
// What a benchmark costs the processor, however busy the machine is.
#include <ctime>

namespace talmo {

inline double ProcessorSeconds(clockid_t of = CLOCK_THREAD_CPUTIME_ID) {
    timespec time{};
    clock_gettime(of, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
inline double ProcessorMilliseconds(clockid_t of = CLOCK_THREAD_CPUTIME_ID) { return ProcessorSeconds(of) * 1e3; }

}  // namespace talmo
