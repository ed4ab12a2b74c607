/*
 * Fetches asset bundles by key and reports how each fetch ended. Both coroutines go through
 * DownloadBundles, which looks the key up, asks its size, downloads if needed and passes one
 * result to onEnd. What others see is shared state: downloadDic for themes on their way, and two
 * static flags for the presets.
 */
#include "level/loading/download_theme_controller.h"

#include "engine/core/assets.h"
#include "foundation/common/addressable_utility.h"

namespace talmo {

DESCRIBE(DownloadThemeController)
namespace {

constexpr const char* kTag = "[Assets] ";

}  // namespace

bool DownloadThemeController::IsDownloadingTheme(int theme) {
    // IsNull comes first, so with no controller the answer is plain false and Instance is not
    // reached.
    return !IsNull() && Instance().downloadDic.contains(theme);
}

Task DownloadThemeController::IEDownloadTheme(int theme) {
    std::string key = "theme " + std::to_string(theme);
    std::function<void(bool)> onEnd = [](bool) {};
    co_await DownloadBundles(key, onEnd);
    // Runs after failure as well, since onEnd ignores the result: a failed theme no longer counts
    // as on its way.
    downloadDic.erase(theme);
}

void DownloadThemeController::CheckAndDownloadPresets() {
    IsDownloadingPresets = false;
    IsDownloadPresetSuccess = true;
}

Task DownloadThemeController::IECheckAndDownloadPresets(std::string key) {
    IsDownloadingPresets = true;
    // Cleared before the first wait, so that nobody takes an earlier success for this one.
    IsDownloadPresetSuccess = false;
    std::function<void(bool)> onEnd = [](bool success) { IsDownloadPresetSuccess = success; };
    co_await DownloadBundles(key, onEnd);
    IsDownloadingPresets = false;
}

Task DownloadThemeController::DownloadBundles(std::string key, std::function<void(bool)> onEnd) {
    if (Assets::Locate(key).empty()) {
        Log::Error(kTag + ("Failed to get necessary locations. (" + key + ")"));
        co_return onEnd(false);
    }
    std::optional<std::int64_t> size = Assets::DownloadSize(key);
    // No size is a failure, while a size of 0 means that everything is on the device.
    if (!size) {
        Log::Error(kTag + ("Failed to get necessary assets (" + key + ") size."));
        co_return onEnd(false);
    }
    Log::Warning(kTag + ("Necessary assets (" + key + ") need updating " + AddressableUtility::GetSizeStr(*size) + "."));
    if (*size == 0) {
        Log::Warning(kTag + ("Everything is up-to-date (" + key + ")"));
        co_return onEnd(true);
    }
    auto download = Assets::Download(key);
    auto isDone = [download] { return download->isDone; };
    co_await Until(isDone);
    if (download->failed) Log::Error(kTag + ("Failed to download necessary assets (" + key + ")."));
    else Log::Warning(kTag + ("Necessary assets (" + key + ") update downloaded successfully."));
    onEnd(!download->failed);
}

}  // namespace talmo
