/*
 * Holds the preferences in memory as a map and keeps them in a JSON file. The first lookup or
 * single change loads the file; changes only set flags, and the writing is left to the Render
 * phase of the frame loop or to Flush. The public functions reach the one store through Locked,
 * except Flush, since Save takes the mutex itself.
 */
#include <mutex>

#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/json.h"
#include "engine/core/log.h"

namespace talmo::Preferences {
namespace {

std::filesystem::path File() { return Files::DataFolder() / "preferences.json"; }

class Store {
public:
    Store() {
        FrameLoop::Add(Phase::Render, [this] { Save(false); });
    }

    // The pointer leads into the map, so it may be used only while the mutex is held. The getters
    // copy the value out before they return.
    const Value* Find(std::string_view key) {
        Load();
        const auto found = values_.find(key);
        return found == values_.end() ? nullptr : &found->second;
    }

    void Set(std::string_view key, Value value) {
        Load();
        const auto found = values_.find(key);
        if (found == values_.end()) values_.emplace(key, std::move(value));
        else if (found->second == value) return;
        else found->second = std::move(value);
        MarkChanged();
    }

    void Delete(std::string_view key) {
        Load();
        if (const auto found = values_.find(key); found != values_.end()) {
            values_.erase(found);
            MarkChanged();
        }
    }

    void DeleteAll() {
        values_.clear();
        // Counts as loaded, or the next lookup would bring the old values back from the file.
        loaded_ = true;
        MarkChanged();
    }

    // A write that failed is tried again by Flush or after the next change, not in every frame.
    bool Save(bool waitForDisk) {
        std::lock_guard lock(mutex);
        // The two callers ask for different things. After a change, the frame's save writes and
        // clears changed_, but onDisk_ stays false; a Flush then writes once more and waits, and a
        // second Flush returns at once.
        if (waitForDisk ? onDisk_ : !changed_) return true;
        Value::Map members;
        for (const auto& [key, value] : values_) members.Entries().emplace_back(key, value);
        const bool written = Files::Replace(File(), Json::Print(Value(std::move(members))), waitForDisk);
        changed_ = false;
        onDisk_ = written && waitForDisk;
        return written;
    }

    // Back to the state before the first load. Changes not yet written are lost, and with onDisk_
    // true a Flush doesn't replace the file with an empty map.
    void Forget() {
        values_.clear();
        loaded_ = changed_ = false;
        onDisk_ = true;
    }

    std::recursive_mutex mutex;  // workers read and write preferences too

private:
    void MarkChanged() {
        changed_ = true;
        onDisk_ = false;
    }

    void Load() {
        if (loaded_) return;
        // Set before reading, so that a missing or damaged file isn't tried again at every lookup.
        loaded_ = true;
        const auto text = Files::Read(File());
        if (!text) return;
        Value read;
        JsonError error = Json::Parse(*text, read);
        // Valid JSON of another kind, such as a list, counts as damaged too.
        if (!error && !read.IsMap()) error.message = "not a map";
        if (error) {
            Log::Error("The preferences are damaged and start anew: " + error.Text());
            std::error_code ignored;
            // Moved aside, so that the next save doesn't overwrite it.
            std::filesystem::rename(File(), File().string() + ".damaged", ignored);
            return;
        }
        for (auto& [key, value] : read.Members()) values_.emplace(key, std::move(value));
    }

    // std::less<> lets find take a string_view without making a string of it.
    std::map<std::string, Value, std::less<>> values_;
    bool loaded_ = false;
    bool changed_ = false;  // since the last write
    bool onDisk_ = true;    // the last write was waited for
};

// Never destroyed: whatever ends late may still ask.
Store& TheStore() {
    static Store& store = *new Store;
    return store;
}

// Returns by value, so the result is complete before the mutex is released.
template <class Use>
auto Locked(Use use) {
    Store& store = TheStore();
    std::lock_guard lock(store.mutex);
    return use(store);
}

}  // namespace

std::string GetText(std::string_view key, std::string_view fallback) {
    return Locked([&](Store& store) {
        const Value* value = store.Find(key);
        // A value of another type gives the fallback, just as a missing one does.
        return value && value->IsText() ? value->Text() : std::string(fallback);
    });
}
int GetInt(std::string_view key, int fallback) {
    return Locked([&](Store& store) {
        const Value* value = store.Find(key);
        return value && value->IsInt() ? int(value->AsInt()) : fallback;
    });
}
float GetFloat(std::string_view key, float fallback) {
    return Locked([&](Store& store) {
        const Value* value = store.Find(key);
        return value && value->IsNumber() ? float(value->AsFloat()) : fallback;
    });
}
void SetText(std::string_view key, std::string_view value) {
    Locked([&](Store& store) { store.Set(key, Value(value)); });
}
void SetInt(std::string_view key, int value) {
    Locked([&](Store& store) { store.Set(key, Value(value)); });
}
void SetFloat(std::string_view key, float value) {
    Locked([&](Store& store) { store.Set(key, Value(value)); });
}
bool Has(std::string_view key) {
    return Locked([&](Store& store) { return store.Find(key) != nullptr; });
}
void Delete(std::string_view key) {
    Locked([&](Store& store) { store.Delete(key); });
}
void DeleteAll() {
    Locked([](Store& store) { store.DeleteAll(); });
}
bool Flush() { return TheStore().Save(true); }
void Reload() {
    Locked([](Store& store) { store.Forget(); });
}

}  // namespace talmo::Preferences
