#pragma once
// Bundles of files under keys and labels, downloaded on demand. The .yaml files in content/bundles list them:
//
//     theme 1:                        # the bundle's name, a label of all that it holds
//       labels: [NECESSARY]           # further ones
//       onDevice: true                # shipped with the game; otherwise it must be downloaded first
//       keys:
//         RacePopup: events/race      # a template in content/templates
//         f.1.0: {use: board/food}    # a small template written here
//
// and every file in the bundle's own folder is one more key, its name without the last ending: a template when
// it ends in .yaml, a text otherwise. What the build makes of a bundle on the device lies below build/baked. A bundle's
// files come from the host; after a change to one of them here, that one is asked for again.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/signal.h"

namespace talmo {

class AssetDownload {
public:
    float progress = 0;  // 0 to 1
    std::int64_t downloadedBytes = 0, totalBytes = 0;
    bool isDone = false;
    bool failed = false;
    std::string error;
    OneShotList onDone;  // on the main thread
};

class GameObject;

namespace Assets {

inline std::string host;  // "http://127.0.0.1:11102/bundles"; without one, downloads are quick and never fail

// Keys under a label, or the key itself; of several labels, the keys that carry all of them.
// Empty when the service knows none, or fails.
std::vector<std::string> Locate(std::string_view keyOrLabel);
std::vector<std::string> Locate(const std::vector<std::string>& labels);
// Bytes still to be downloaded: 0 when all of it is on the device, none when the service doesn't know it or fails.
std::optional<std::int64_t> DownloadSize(std::string_view keyOrLabel);
std::optional<std::int64_t> DownloadSize(const std::vector<std::string>& keys);
std::shared_ptr<AssetDownload> Download(std::string_view keyOrLabel);
std::shared_ptr<AssetDownload> Download(const std::vector<std::string>& keys);

// Null or nothing when the key is unknown or not on the device yet.
GameObject* LoadTemplate(std::string_view key);
std::optional<std::string> LoadText(std::string_view key);
void Release(std::string_view key);

// For tests and play scripts.
std::string Downloaded();  // the names of the bundles that are here
void SetDownloaded(std::string_view keyOrLabel, bool downloaded);
void SetFailing(std::string_view keyOrLabel, bool failing);
void SetText(std::string_view keyOrPath, std::optional<std::string> text);  // stands in for what the files hold

// Built-in resources, always on the device: files below content/resources by path without ending.
std::optional<std::string> BuiltInText(std::string_view path);

}  // namespace Assets
}  // namespace talmo
