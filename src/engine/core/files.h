#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace talmo {

namespace Files {

std::optional<std::string> Read(const std::filesystem::path& file);
// Through a temporary file beside it, flushed and renamed: a crash leaves the old content or the new one.
bool Replace(const std::filesystem::path& file, std::string_view content);

const std::filesystem::path& ContentFolder();  // content/ of the game
const std::filesystem::path& BakedFolder();    // pictures, meshes and fonts made when building
const std::filesystem::path& DataFolder();     // this player's saves, preferences and downloads (--data)
void SetDataFolder(std::filesystem::path folder);

}  // namespace Files

// Small flags and caches of this device.
namespace Preferences {

std::string GetText(std::string_view key, std::string_view fallback = "");
int GetInt(std::string_view key, int fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();
bool Flush();  // also done at the end of a frame in which something changed
void Reload();  // forgets what is in memory, as a new start would

}  // namespace Preferences

// Texts under keys, encrypted with a key that is made at random on this device and readable by its user only.
class SecureStore {
public:
    explicit SecureStore(std::string name);  // one file in the data folder

    std::optional<std::string> Get(std::string_view key);  // none when absent or damaged
    bool Has(std::string_view key);
    bool Set(std::string_view key, std::string_view text);  // on disk when it returns true
    bool Delete(std::string_view key);
    std::vector<std::string> Keys();

private:
    std::filesystem::path FileOf(std::string_view key) const;
    std::string name_;
};

}  // namespace talmo
