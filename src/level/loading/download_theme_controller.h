#pragma once
// Downloads a theme's bundles, and knows which are on their way: levels use a lower theme meanwhile.
#include <map>

#include "foundation/singletons/singleton.h"

namespace talmo {

class DownloadThemeController : public SingletonDontDestroy<DownloadThemeController> {
    COMPONENT(DownloadThemeController, SingletonDontDestroy<DownloadThemeController>);

    std::map<int, TaskHandle> downloadDic;
    static inline bool IsDownloadingPresets = false;
    static inline bool IsDownloadPresetSuccess = false;  // the level generator waits for it

    // Themes ship with the game by now, so nothing is downloaded ahead of its use.
    void StartDownloadTheme(int theme) { (void)theme; }
    static bool IsDownloadingTheme(int theme);
    Task IEDownloadTheme(int theme);

    void CheckAndDownloadPresets();
    Task IECheckAndDownloadPresets(std::string key);

private:
    Task DownloadBundles(std::string key, std::function<void(bool success)> onEnd);
};

}  // namespace talmo
