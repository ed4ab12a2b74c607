#include "engine/core/content.h"

#include "engine/core/files.h"
#include "engine/core/json.h"

namespace talmo::Content {

void Fill(const Type& type, void* record, const Value& from, const std::string& file) {
    if (type.kind == Kind::Record) {
        if (!from.IsMap()) Yaml::Fail(file, from.line, "expected the fields of " + type.name);
        for (const auto& [name, value] : from.Members().Entries()) {
            std::size_t offset = 0;
            const Field* field = type.FindField(name, offset);
            if (!field) Yaml::Fail(file, value.line, type.name + " has no field \"" + name + "\"");
            Fill(field->type(), static_cast<char*>(record) + offset, value, file);
        }
    } else if (type.kind == Kind::List && from.IsList()) {
        type.resize(record, from.Items().size());
        for (std::size_t i = 0; i < from.Items().size(); ++i)
            Fill(type.element(), type.at(record, i), from.Items()[i], file);
    } else if (type.kind == Kind::Dict && from.IsMap()) {
        for (const auto& [name, value] : from.Members().Entries())
            Fill(type.element(), type.insert(record, name), value, file);
    } else if (JsonError error = Json::FromValue(type, record, from, {})) {
        Yaml::Fail(file, from.line, error.Text());
    }
}

std::string FileName(std::string_view path) { return "content/" + std::string(path) + ".yaml"; }

bool Exists(std::string_view path) {
    std::error_code error;
    return std::filesystem::exists(Files::ContentFolder() / (std::string(path) + ".yaml"), error);
}

Value Load(std::string_view path) { return Yaml::Load(Files::ContentFolder() / (std::string(path) + ".yaml")); }

}  // namespace talmo::Content
