/*
 * Starts downloads of assets and reports on them in the log. BundlesManager locates what the
 * necessary label covers, asks for sizes and leaves the transfer to Fetch, telling its caller
 * through callbacks that may be empty. DownloadResourcesManager instead runs one task for each
 * label and follows its progress from frame to frame. DemoBundles shows a bundle once its file has
 * arrived, and the script steps at the end start the first two by hand.
 */
#include "developer/downloads.h"

#include "developer/calls.h"
#include "foundation/common/addressable_utility.h"

namespace talmo {

DESCRIBE(DownloadResourcesManager)
DESCRIBE(DemoBundles)
namespace {

const std::vector<std::string> NecessaryLabels = {"NECESSARY"};

void Fetch(const std::vector<std::string>& keys, const BundlesManager::OnDownload& onStart) {
    const auto download = Assets::Download(keys);
    download->onDone.Add([download] {
        if (download->failed) Log::Error("Cannot download the assets! " + download->error);
        else Log::Info("Download assets success!");
    });
    // Called after the logging handler is attached, so that handler is in place before the caller
    // gets hold of the download.
    if (onStart) onStart(download);
}

}  // namespace

void BundlesManager::UpdateCatalog(std::function<void(bool)> onCheckUpdateComplete, OnDownload onStartDownloadNewCatalog) {
    std::vector<std::string> changed = Assets::Locate(NecessaryLabels);
    // Has to be noted before the list is thinned out: empty now means that the check failed, empty
    // afterwards only that nothing is left to fetch.
    const bool isKnown = !changed.empty();
    if (!isKnown) Log::Error("Cannot check the catalogue!");
    // A key whose size can't be told doesn't equal 0, so it stays in the list and is tried.
    std::erase_if(changed, [](const std::string& key) { return Assets::DownloadSize(key) == 0; });
    // The caller hears of the check before a download starts, and gets true even when nothing has
    // changed.
    if (onCheckUpdateComplete) onCheckUpdateComplete(isKnown);
    if (!changed.empty()) Fetch(changed, onStartDownloadNewCatalog);
}

void BundlesManager::DownloadNecessaryAssets(std::function<void(const std::vector<std::string>&)> onGetAssetsLocations,
                                             std::function<void(std::int64_t)> onStartGetAssetsSize, OnDownload onStartDownloadAssets) {
    const std::vector<std::string> keys = Assets::Locate(NecessaryLabels);
    if (onGetAssetsLocations) onGetAssetsLocations(keys);
    if (keys.empty()) return Log::Error("Cannot locate the necessary assets!");
    const auto size = Assets::DownloadSize(keys);
    // No size at all is a failure, while a size of 0 below means that all is on the device.
    if (!size) return Log::Error("Cannot get the size of the necessary assets!");
    if (onStartGetAssetsSize) onStartGetAssetsSize(*size);
    Log::Warning("Necessary assets: " + AddressableUtility::GetSizeStr(*size));
    if (*size <= 0) return Log::Info("Everything is up to date");
    Fetch(keys, onStartDownloadAssets);
}

void DownloadResourcesManager::StartDownloadTheme(const std::string& label) {
    // The entry stays after its task has ended, so a second request for "theme 3" does nothing,
    // even if the first one failed.
    if (!downloads_.contains(label)) downloads_[label] = StartTask(Download(label));
}

// The label is taken by value because the coroutine goes on after its caller's string may be gone.
Task DownloadResourcesManager::Download(std::string label) {
    Log::Info("Checking size for assets with tag: " + label);
    const auto size = Assets::DownloadSize(label);
    if (!size) co_return Log::Error("Failed to get download size for assets with tag: " + label);
    if (*size <= 0) co_return Log::Info("Assets with tag: " + label + " are already downloaded.");
    char text[64];
    // 1 << 20 is 1,048,576, so 5,242,880 bytes are shown as 5.00 MB.
    std::snprintf(text, sizeof text, "%.2f MB", double(*size) / (1 << 20));
    Log::Info("Assets with tag: " + label + " need to download. Size: " + text);
    const auto download = Assets::Download(label);
    // Looks once a frame and gives control back in between, so the game keeps running. The
    // progress is a fraction: 0.5 is logged as 50.00%.
    while (!download->isDone) {
        std::snprintf(text, sizeof text, "%.2f%%", download->progress * 100);
        Log::Info(std::string("Download Progress: ") + text);
        co_await NextFrame();
    }
    if (download->failed) Log::Error("Failed to download assets with tag: " + label);
    else Log::Info("Successfully downloaded all assets with tag: " + label);
}

void DemoBundles::OnCreate() {
    instantiateButton->interactable = false;
    // Captures the button and not the component, and tests it, as it may be gone when a file
    // completes.
    field->OnCompleteDownloadFile.Add([button = instantiateButton] { if (button) button->interactable = true; });
}

void DemoBundles::InstantiateBundle() {
    GameObject* bundle = Assets::LoadTemplate(field->BundleName());
    if (!bundle) return Log::Error("Load bundle fail!");
    Instantiate(*bundle, &Owner());
    Log::Info("Instantiate bundle success!");
}

namespace {

// Call chooses by signature: the first two operations take nothing, the last one gets the step's
// text. As template arguments the lambdas can't capture, so the manager is fetched inside.
const ScriptStep steps[] = {
    {"call UpdateCatalog", &Call<[] { BundlesManager::UpdateCatalog({}, {}); }>},
    {"call DownloadNecessaryAssets", &Call<[] { BundlesManager::DownloadNecessaryAssets({}, {}, {}); }>},
    {"call StartDownloadTheme $label", &Call<[](const std::string& label) { DownloadResourcesManager::Instance().StartDownloadTheme(label); }>},
};

}  // namespace
}  // namespace talmo
