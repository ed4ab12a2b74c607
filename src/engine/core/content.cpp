/*
 * Reads YAML files into trees of values that remember their lines, and fills records from them.
 * Load first takes what a worker has parsed ahead and otherwise reads the file itself; both ways
 * lead through ReadFile and Parse. Faults in the text, the names or the values become a
 * ContentError with the file and, where known, the line. The results of workers are shared under
 * `aheadLock`, while the table of kinds has no lock.
 */
#include "engine/core/content.h"

#include <map>
#include <mutex>

#include <yaml-cpp/yaml.h>

#include "engine/core/files.h"
#include "engine/core/threads.h"

namespace talmo::Content {
namespace {

Value Convert(const YAML::Node& node, const std::string& file) {
    Value value;
    if (node.IsScalar()) {
        value = node.Scalar();
    } else if (node.IsSequence()) {
        Value::List items;
        for (const YAML::Node& item : node) items.push_back(Convert(item, file));
        value = std::move(items);
    } else if (node.IsMap()) {
        Value::Map members;
        for (const auto& entry : node) {
            const std::string& key = entry.first.Scalar();
            if (members.Has(key)) throw ContentError(file, entry.first.Mark().line + 1, "'" + key + "' stands twice");
            members[key] = Convert(entry.second, file);
            // A null value gets no line of its own below, so it takes that of its key: an empty
            // "name:" in the seventh line gives 7.
            if (entry.second.IsNull()) members[key].line = entry.first.Mark().line + 1;
        }
        value = std::move(members);
    }
    if (!node.IsNull()) value.line = node.Mark().line + 1;
    return value;
}

std::map<std::string, ContentKind::Try>& Kinds() {
    // Lives inside the function so that it exists as soon as the first ContentKind registers, even
    // if that is a global built before those of this file.
    static std::map<std::string, ContentKind::Try> kinds;
    return kinds;
}

std::mutex aheadLock;
std::map<std::string, Value>& Ahead() {  // aheadLock
    // Never freed, so a worker still busy while the program ends does not find a destroyed map.
    static auto& read = *new std::map<std::string, Value>();
    return read;
}

Value ReadFile(const std::string& file) {
    auto text = Files::Read(Files::ContentFolder() / file);
    if (!text) throw ContentError("content/" + file, 0, "there is no such file");
    Value content = Parse(*text, "content/" + file);
    if (content.IsNull()) throw ContentError("content/" + file, 0, "the file is empty");
    return content;
}

}  // namespace

void TryAll() {
    const std::filesystem::path& top = Files::ContentFolder();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
        if (!entry.is_regular_file()) continue;
        const std::string file = entry.path().lexically_relative(top).generic_string();
        if (entry.path().extension() == ".yaml") Load(file);
        // For "sounds/", the file "sounds/ui/click.ogg" is tried as "ui/click". A place that names
        // a whole file is tried with an empty name.
        for (const auto& [place, tryOne] : Kinds())
            if (file.starts_with(place)) tryOne(file.substr(place.size(), file.rfind('.') - place.size()));
    }
}

Value Parse(std::string_view text, const std::string& file) {
    try {
        return Convert(YAML::Load(std::string(text)), file);
    } catch (const YAML::Exception& error) {
        // The library counts lines from 0. ContentErrors thrown by Convert are of another type and
        // pass through unchanged.
        throw ContentError(file, error.mark.line + 1, error.msg);
    }
}

bool Has(const std::string& file) {
    std::error_code unreadable;
    return std::filesystem::exists(Files::ContentFolder() / file, unreadable);
}

std::vector<std::string> FilesIn(const std::string& folder) {
    std::vector<std::string> files;
    // With an error code, a folder that does not exist gives an empty list instead of an
    // exception.
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(Files::ContentFolder() / folder, none))
        if (entry.path().extension() == ".yaml") files.push_back(folder + "/" + entry.path().filename().string());
    std::ranges::sort(files);
    return files;
}

Value Load(const std::string& file) {
    {
        const std::scoped_lock lock(aheadLock);
        // Takes the value out, so work done ahead serves one Load and the next reads the file
        // again. A file that a worker is still parsing is not waited for but read here too.
        if (auto read = Ahead().extract(file)) return std::move(read.mapped());
    }
    return ReadFile(file);
}

void ReadAhead(const std::string& place) {
    const auto read = [](const std::string& file) {
        Value value;
        try {
            value = ReadFile(file);
        } catch (const ContentError&) {
            return;  // Load will tell
        }
        // Locked only after the parsing, so that a Load on another thread waits no longer than it
        // takes to store a value.
        const std::scoped_lock lock(aheadLock);
        Ahead()[file] = std::move(value);
    };
    Workers::Run([place, read] {
        if (place.ends_with(".yaml")) return read(place);
        const std::filesystem::path& top = Files::ContentFolder();
        std::error_code none;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(top / place, none))
            if (entry.path().extension() == ".yaml") read(entry.path().lexically_relative(top).generic_string());
    });
}

void FillIn(Value* entries, Value::Map& known, const std::string& file) {
    if (!entries || !entries->IsMap()) return;
    // Entries are completed in turn, so one that was itself filled in earlier in this loop passes
    // on its inherited values too.
    for (auto& [name, entry] : entries->Members()) {
        if (known.Has(name)) throw ContentError(file, entry.line, "there is a '" + name + "' already");
        if (!entry.IsMap() || !entry.Members().Has("like")) continue;
        const std::string like = entry["like"].AsText();
        // An entry of the same file comes before those of earlier files; an entry cannot take from
        // itself.
        const Value* other = entries->Members().Find(like);
        if (!other) other = known.Find(like);
        if (!other || other == &entry) throw ContentError(file, entry.line, "there is no '" + like + "'");
        entry.Members().Remove("like");
        // If green has size 2 and colour g, an entry with `like: green` and size 3 keeps its 3 and
        // gains colour g. Lists and maps are taken whole or not at all, not merged.
        for (const auto& [key, value] : other->Members())
            if (!entry.Members().Has(key)) entry[key] = value;
    }
    // They join only when all are complete, so a fault thrown above leaves `known` as it was.
    for (const auto& [name, entry] : entries->Members()) known[name] = entry;
}

void ReadAs(const Type& type, void* record, const Value& value, const std::string& file) {
    // An error without a line of its own is reported at the line where the whole value starts.
    if (JsonError error = Json::FromValue(type, record, value, {.content = true}))
        throw ContentError(file, error.line ? error.line : value.line, error.Text());
}

}  // namespace talmo::Content

namespace talmo {
// A second kind for the same place replaces the first.
ContentKind::ContentKind(std::string place, Try tryOne) { Content::Kinds()[std::move(place)] = tryOne; }
}  // namespace talmo
