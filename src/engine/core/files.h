#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace talmo {

namespace Files {

std::optional<std::string> Read(const std::filesystem::path& file);
// Through a temporary file beside it and a rename: a crash of the game leaves the old content or the new one.
// Unless told otherwise it waits for the disk, so that the same holds when the device loses its power.
bool Replace(const std::filesystem::path& file, std::string_view content, bool waitForDisk = true);

const std::filesystem::path& ContentFolder();  // content/ of the game
const std::filesystem::path& BakedFolder();    // pictures, meshes and fonts made when building
// This player's saves, preferences and downloads (--data). Until it is set, as in a test, it is an empty
// folder of this process's own, gone with the process.
const std::filesystem::path& DataFolder();
void SetDataFolder(std::filesystem::path folder);
// For this process alone, until it ends; false while another one has it.
bool ClaimDataFolder();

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
bool Flush();  // waits for the disk; without it, what changed is written at the end of the frame
void Reload();  // forgets what is in memory, as a new start would

}  // namespace Preferences

// Texts under keys, encrypted with a key that is made at random on this device and readable by its user only.
// Saving costs the main thread well under a millisecond. A crash in the middle of it leaves the text before; the
// copy that a worker writes a moment later also outlives a loss of power and a damaged file.
class SecureStore {
public:
    explicit SecureStore(std::string name);  // one folder in the data folder

    std::optional<std::string> Get(std::string_view key);  // none when absent or damaged beyond the copy
    bool Has(std::string_view key);                        // also true for a damaged one
    bool Set(std::string_view key, std::string_view text);  // false: not written, the old text stands
    bool Delete(std::string_view key);
    std::vector<std::string> Keys();

private:
    std::filesystem::path Folder() const;
    std::filesystem::path FileOf(std::string_view key) const;
    std::string name_;
};

}  // namespace talmo
