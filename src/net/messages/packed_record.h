#pragma once
// Large records travel as one text of compressed JSON:
//
//     if (const auto race = ReadPacked<RaceData>(data, "Race data")) ...
#include <optional>
#include <string>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "foundation/codec/json_compress.h"

namespace talmo {

// None when there is none or when it can't be read, which the log tells under that name.
template <class T>
std::optional<T> ReadPacked(const std::string& data, const std::string& name) {
    const std::string text = data.empty() ? "" : JsonCompressing::Decompressing(data);
    if (!data.empty()) Log::Info(name + ": " + text);
    T record;
    if (text.empty()) return std::nullopt;
    const JsonError error = Json::Read(text, record);
    if (error) Log::Warning(name + " can't be read: " + error.Text());
    return error ? std::nullopt : std::optional(std::move(record));
}

}  // namespace talmo
