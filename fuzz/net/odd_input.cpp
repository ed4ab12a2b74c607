/*
 * Passes libFuzzer's bytes, by pointer and length, to ReadOddInput.
 */
#include "../../tests/net/odd_input.h"

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
    ReadOddInput({reinterpret_cast<const char*>(data), size});
    return 0;
}
