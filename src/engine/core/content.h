#pragma once
// Content files are YAML below content/. Every wrong name or value in them is an error with file and line.
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/json.h"

namespace talmo {

class ContentError : public std::runtime_error {
public:
    explicit ContentError(const std::string& message) : std::runtime_error(message) {}
    ContentError(const std::string& file, int line, const std::string& message)
        : std::runtime_error(file + (line > 0 ? ":" + std::to_string(line) : "") + ": " + message) {}
};

// Whoever reads a file or folder of content/ says how to try one, so that a fault shows at the start after a
// change, and not when the game comes to need the file:
//     const ContentKind sounds("sounds/", [](const std::string& name) { SoundClip::Find(name); });
class ContentKind {
public:
    using Try = void (*)(const std::string& name);  // below its folder, without the ending
    ContentKind(std::string place, Try tryOne);
};

namespace Content {

void TryAll();  // throws ContentError at the first fault

bool Has(const std::string& file);  // "styles.yaml", below content/
std::vector<std::string> FilesIn(const std::string& folder);  // "styles/party.yaml", by name
Value Load(const std::string& file);
// Parses a file, or all of a folder, beside the main thread; its Load then finds the work done.
void ReadAhead(const std::string& place);
Value Parse(std::string_view text, const std::string& file);

// `like: green` takes another entry's values for those that are not written. `known` are those of earlier files, which
// these join.
void FillIn(Value* entries, Value::Map& known, const std::string& file);

void ReadAs(const Type& type, void* record, const Value& value, const std::string& file);

// Into a record, with every name checked.
template <class T>
T Read(const Value& value, const std::string& file) {
    T record{};
    ReadAs(TypeOf<T>(), &record, value, file);
    return record;
}
template <class T>
T Read(const std::string& file) {
    return Read<T>(Load(file), "content/" + file);
}

}  // namespace Content
}  // namespace talmo
