#pragma once
#include "engine/core/run_options.h"

namespace talmo {

// The command line. Throws std::invalid_argument with what is wrong. None when only the help was asked for.
std::optional<RunOptions> ReadOptions(const std::vector<std::string>& arguments);
const char* OptionsHelp();

}  // namespace talmo
