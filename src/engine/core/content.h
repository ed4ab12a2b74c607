#pragma once
// Records from content files. A name that the record does not have, or a value that does not fit, is an
// error that says where it stands.
#include <string>
#include <string_view>

#include "engine/core/yaml.h"

namespace talmo::Content {

void Fill(const Type& type, void* record, const Value& from, const std::string& file);
template <class T> void Fill(T& record, const Value& from, const std::string& file) {
    Fill(TypeOf<T>(), &record, from, file);
}

// `path` below content/, without its ending .yaml.
bool Exists(std::string_view path);
Value Load(std::string_view path);
std::string FileName(std::string_view path);  // as errors show it
template <class T> T Load(std::string_view path) {
    T record;
    Fill(record, Load(path), FileName(path));
    return record;
}

}  // namespace talmo::Content
