/*
 * Compares the app's version with two configured ones, once a run, and decides whether to prompt
 * and how firmly. The decision stays in `open`, and Ask shows the popup from it, both right after
 * the check and whenever a play scene starts, until the player closes it.
 */
#include "services/start/force_update.h"

#include "app/popups/popups_loader.h"
#include "app/scenes/play_scene_manager.h"
#include "data/ids/build_constant.h"
#include "data/config/orlek_config.h"
#include "data/config/orlek_main.h"
#include "engine/core/http.h"
#include "foundation/text/split.h"

namespace talmo {

DESCRIBE(OrlekPopupForceUpdate)

struct ForceUpdateConfig : OrlekConfig {
    RECORD(ForceUpdateConfig)
    FIELD(std::string, f_core_popupUpdate_url_store_android);
    FIELD(std::string, f_core_popupUpdate_minVersion_android);
    FIELD(std::string, f_core_popupUpdate_targetVersion_android);
};

namespace {

// The prompt that the player hasn't closed yet: true for the one without a way around it.
std::optional<bool> open;

void Ask() {
    if (!open) return;
    auto& popup = Popups::Get<OrlekPopupForceUpdate>();
    // Closing ends the prompt for this run; without this the next scene would bring it back.
    popup.onCloseAction = [] { open.reset(); };
    popup.Show(*open);
}

const SignalToken sceneChanged = PlaySceneManager::onStarted.Add(&Ask);

// Once a run, when the configuration is here.
const SignalToken checked = OrlekMain::OnInitComplete.Add([] {
    static bool isChecked = false;
    // OnInitComplete may come again; a second check could reopen a prompt that was closed.
    if (std::exchange(isChecked, true)) return;
    const auto& config = OrlekConfig::Instance<ForceUpdateConfig>();
    const auto wants = [](const std::string& version) {
        return OrlekPopupForceUpdate::CompareVersion(version, BuildConstant::AppVersion) == 1;
    };
    const bool isForced = wants(config.f_core_popupUpdate_minVersion_android);
    // Being below the minimum outweighs the target. Version 1.4.0 with minimum 1.3.0 and target
    // 1.5.0 gets the kind prompt (false); with minimum 1.4.1 it gets the forced one (true).
    if (isForced || wants(config.f_core_popupUpdate_targetVersion_android)) open = isForced;
    // A scene may have started before the configuration came, and its signal found nothing to ask.
    Ask();
});

}  // namespace

void OrlekPopupForceUpdate::Show(bool isForced) {
    groupOk->SetActive(isForced);
    groupOkCancel->SetActive(!isForced);
    OnShow();
}

void OrlekPopupForceUpdate::Update() {
    const std::string& url = OrlekConfig::Instance<ForceUpdateConfig>().f_core_popupUpdate_url_store_android;
    // Without a configured address the store app is opened at this package's own page.
    Device::OpenLink(url.empty() ? "market://details?id=" + std::string(BuildConstant::PackageName) : url);
}

int OrlekPopupForceUpdate::CompareVersion(std::string_view a, std::string_view b) {
    const auto left = Split(a, '.'), right = Split(b, '.');
    for (std::size_t i = 0; i < std::min(left.size(), right.size()); ++i) {
        // Compared as numbers, part by part, so 1.10 is newer than 1.9.
        const auto one = ParseInt(left[i]), other = ParseInt(right[i]);
        // A version that can't be read thus never counts as newer, and a bad configured text
        // causes no prompt.
        if (!one || !other) return -1;
        if (*one != *other) return *one > *other ? 1 : -1;
    }
    // Also reached when one is merely longer: 1.2 and 1.2.1 count as equal.
    return 0;
}

}  // namespace talmo
