#pragma once
// The asset-delivery service: bundles of files under keys and labels that a phone would download on demand.
// Here a folder (content/bundles) plays the service; tests and play scripts say what is missing or fails.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace talmo {

class AssetDownload {
public:
    float progress = 0;
    bool isDone = false;
    bool failed = false;
    std::string error;
};

class GameObject;

namespace Assets {

// Keys under a label, or the key itself; empty when the service knows neither.
std::vector<std::string> Locate(std::string_view keyOrLabel);
std::int64_t DownloadSize(std::string_view keyOrLabel);  // 0 when all of it is on the device
std::shared_ptr<AssetDownload> Download(std::string_view keyOrLabel);

// Null or nothing when the key is unknown or not on the device yet.
GameObject* LoadTemplate(std::string_view key);
std::optional<std::string> LoadText(std::string_view key);
void Release(std::string_view key);

// For tests and play scripts.
void SetDownloaded(std::string_view keyOrLabel, bool downloaded);
void SetFailing(std::string_view keyOrLabel, bool failing);

// Built-in resources, always on the device: files below content/resources by path without ending.
std::optional<std::string> BuiltInText(std::string_view path);

}  // namespace Assets
}  // namespace talmo
