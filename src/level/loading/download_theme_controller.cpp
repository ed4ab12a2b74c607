#include "level/loading/download_theme_controller.h"

#include "engine/core/assets.h"
#include "level/neighbours.h"

namespace talmo {

DESCRIBE(DownloadThemeController)
namespace {

constexpr const char* kTag = "[Assets] ";

}  // namespace

bool DownloadThemeController::IsDownloadingTheme(int theme) {
    return !IsNull() && Instance().downloadDic.contains(theme);
}

Task DownloadThemeController::IEDownloadTheme(int theme) {
    co_await DownloadBundles("theme " + std::to_string(theme), [](bool) {});
    downloadDic.erase(theme);
}

void DownloadThemeController::CheckAndDownloadPresets() {
    IsDownloadingPresets = false;
    IsDownloadPresetSuccess = true;
}

Task DownloadThemeController::IECheckAndDownloadPresets(std::string key) {
    IsDownloadingPresets = true;
    IsDownloadPresetSuccess = false;
    co_await DownloadBundles(key, [](bool success) { IsDownloadPresetSuccess = success; });
    IsDownloadingPresets = false;
}

Task DownloadThemeController::DownloadBundles(std::string key, std::function<void(bool)> onEnd) {
    if (Assets::Locate(key).empty()) {
        Log::Error(kTag + ("Failed to get necessary locations. (" + key + ")"));
        co_return onEnd(false);
    }
    std::optional<std::int64_t> size = Assets::DownloadSize(key);
    if (!size) {
        Log::Error(kTag + ("Failed to get necessary assets (" + key + ") size."));
        co_return onEnd(false);
    }
    Log::Warning(kTag + ("Necessary assets (" + key + ") need updating " + LevelNeighbours::sizeText(*size) + "."));
    if (*size == 0) {
        Log::Warning(kTag + ("Everything is up-to-date (" + key + ")"));
        co_return onEnd(true);
    }
    auto download = Assets::Download(key);
    co_await Until([download] { return download->isDone; });
    if (download->failed) Log::Error(kTag + ("Failed to download necessary assets (" + key + ")."));
    else Log::Warning(kTag + ("Necessary assets (" + key + ") update downloaded successfully."));
    onEnd(!download->failed);
}

}  // namespace talmo
