#pragma once
// Records as JSON, in the two dialects that saves, servers and level files use.
#include <functional>
#include <string>
#include <string_view>

#include "engine/core/value.h"

namespace talmo {

struct JsonError {
    std::string message;     // empty when all went well
    std::size_t position = 0;  // byte in the text, where the text itself is broken
    std::string member;      // "items[3].id", where a value does not fit its field
    int line = 0;            // of that value, in a content file
    bool Failed() const { return !message.empty(); }
    explicit operator bool() const { return Failed(); }
    std::string Text() const;
};

struct JsonOptions {
    // The engine's dialect: declared names, all fields in declaration order, base class first; a missing
    // text is "", a missing list [], a missing record an object. The general one: renamed members, null stays null.
    bool engineDialect = false;
    int floatDecimals = -1;  // rounds floats to so many decimals, ties to even; -1 leaves them
    bool indented = false;
    bool leaveOutNulls = false;  // members of records without a value

    // Content files: an unknown member is an error, a record may be a list of its fields in order ([1, 0, 2]),
    // and references and signals go to `bind`.
    bool content = false;
    const std::function<void(const Type& type, void* at, const Value& value)>* bind = nullptr;
};
inline constexpr JsonOptions kEngineJson{.engineDialect = true};

namespace Json {

// Depth is bounded at 128 levels and a text at 64 MB.
JsonError Parse(std::string_view text, Value& into);
std::string Print(const Value& value, const JsonOptions& options = {});

std::string WriteAs(const Type& type, const void* record, const JsonOptions& options);
JsonError ReadAs(const Type& type, void* record, std::string_view text, const JsonOptions& options);
JsonError FromValue(const Type& type, void* record, const Value& value, const JsonOptions& options);
Value ToValue(const Type& type, const void* record, const JsonOptions& options);

template <class T>
std::string Write(const T& record, const JsonOptions& options = {}) {
    return WriteAs(TypeOf<T>(), &record, options);
}

// A member present in the text replaces what the constructor set up; an absent one keeps it.
// On failure the record is left as it was.
template <class T>
[[nodiscard]] JsonError Read(std::string_view text, T& into, const JsonOptions& options = {}) {
    T copy = into;
    JsonError error = ReadAs(TypeOf<T>(), &copy, text, options);
    if (!error) into = std::move(copy);
    return error;
}

template <class T, std::same_as<Value> V>
[[nodiscard]] JsonError Read(const V& value, T& into, const JsonOptions& options = {}) {
    T copy = into;
    JsonError error = FromValue(TypeOf<T>(), &copy, value, options);
    if (!error) into = std::move(copy);
    return error;
}

}  // namespace Json
}  // namespace talmo
