#pragma once
// The items of the board, as content/bundles/index.yaml lists them.
#include <filesystem>
#include <string>

#include "engine/core/value.h"

namespace talmo {

// Item ids by the names of their pictures.
Dict<std::string> ItemIds(const Value& index);
std::string IdOf(const Dict<std::string>& ids, const std::string& name, int line, const std::string& file);

void MakePresets(const std::filesystem::path& output, const Value& index);

}  // namespace talmo
