/*
 * Turns YAML text into a tree of Values. Load reads a file and hands its text to Parse, where
 * yaml-cpp builds nodes that Convert walks from the top down, with Scalar choosing the type of
 * each single value. Errors of the parser and of the content both leave through Fail, so callers
 * meet one kind of exception.
 */
#include "engine/core/yaml.h"

#include <yaml-cpp/yaml.h>

#include <charconv>

#include "engine/core/files.h"
#include "engine/core/templates.h"

namespace talmo::Yaml {
namespace {

Value Scalar(const YAML::Node& node) {
    const std::string& text = node.Scalar();
    if (node.Tag() == "!") return text;  // was quoted
    if (text.empty() || text == "~" || text == "null") return nullptr;
    if (text == "true") return true;
    if (text == "false") return false;
    const char* const end = text.data() + text.size();
    // Keeps words such as "inf" and "nan" as text, which from_chars would read as numbers.
    const bool isNumber = text.find_first_not_of("0123456789+-.eE") == std::string::npos;
    const std::size_t digit = text[0] == '-';
    const bool padded = text.size() > digit + 1 && text[digit] == '0' && text[digit + 1] != '.';  // "007" is text
    if (isNumber && !padded) {
        std::int64_t whole = 0;
        // A number must use up the whole text: "1.5" stops at the dot here and becomes a double
        // below, while "1-2" fails both times and stays text. A whole number too large for 64 bits
        // becomes a double as well.
        if (auto [at, error] = std::from_chars(text.data(), end, whole); error == std::errc() && at == end) return whole;
        double number = 0;
        if (auto [at, error] = std::from_chars(text.data(), end, number); error == std::errc() && at == end) return number;
    }
    return text;
}

Value Convert(const YAML::Node& node, const std::string& file) {
    Value value;
    const int line = node.Mark().line + 1;
    if (node.IsScalar()) {
        value = Scalar(node);
    } else if (node.IsSequence()) {
        Value::List items;
        for (const YAML::Node& item : node) items.push_back(Convert(item, file));
        value = std::move(items);
    } else if (node.IsMap()) {
        Value::Map members;
        for (const auto& member : node) {
            const int keyLine = member.first.Mark().line + 1;
            if (!member.first.IsScalar()) Fail(file, keyLine, "a key must be a plain text");
            const std::string& key = member.first.Scalar();
            if (members.Has(key)) Fail(file, keyLine, "\"" + key + "\" is written twice");
            members[key] = Convert(member.second, file);
            // Replaces the line that Convert set, so a list or map that begins below its key is
            // reported at the key.
            members[key].line = keyLine;
        }
        value = std::move(members);
    }
    value.line = line;
    return value;
}

}  // namespace

void Fail(const std::string& file, int line, const std::string& what) {
    throw ContentError(file + (line > 0 ? ":" + std::to_string(line) : "") + ": " + what);
}

Value Parse(std::string_view text, const std::string& file) {
    try {
        return Convert(YAML::Load(std::string(text)), file);
    } catch (const YAML::Exception& error) {
        Fail(file, error.mark.line + 1, error.msg);
    }
}

Value Load(const std::filesystem::path& file) {
    const auto text = Files::Read(file);
    // Relative to the parent, so the name in messages begins with the content folder itself.
    const std::string name = file.lexically_relative(Files::ContentFolder().parent_path()).string();
    if (!text) Fail(name, 0, "cannot be read");
    return Parse(*text, name);
}

}  // namespace talmo::Yaml
