/*
 * Passes libFuzzer's bytes, by pointer and length, to OpenOddLevel with logging off.
 */
#include "../../tests/editor/odd_level.h"

#include "engine/core/log.h"

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
    talmo::Log::EnableOutput(false);
    OpenOddLevel({reinterpret_cast<const char*>(data), size});
    return 0;
}
