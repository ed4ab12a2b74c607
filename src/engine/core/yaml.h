#pragma once
// Content files. Plain true, false, null and numbers are such values; quoted, they are text.
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/core/value.h"

namespace talmo {

class ContentError;  // templates.h

namespace Yaml {

// Every value knows its line. Throws ContentError, which names `file`; a key written twice is a fault too.
Value Parse(std::string_view text, const std::string& file);
Value Load(const std::filesystem::path& file);
[[noreturn]] void Fail(const std::string& file, int line, const std::string& what);

}  // namespace Yaml
}  // namespace talmo
