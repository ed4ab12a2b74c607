/*
 * Downloads asset bundles and shows how far they are. ProgressField draws a running download frame
 * by frame for the two others. ExtendBundleDownloadField offers one bundle behind a button and
 * raises OnCompleteDownloadFile when it is there; DownloadNecessaryBundlesManager looks up a group
 * of them at its start and fetches what is lacking. Both read failed once the download is done, as
 * following it doesn't tell how it went.
 */
#include "app/downloads/progress_field.h"

#include "app/localization/texts.h"
#include "engine/core/assets.h"
#include "engine/core/time.h"
#include "foundation/common/addressable_utility.h"

namespace talmo {

DESCRIBE(ProgressField)
DESCRIBE(ExtendBundleDownloadField)
DESCRIBE(DownloadNecessaryBundlesManager)

using AddressableUtility::GetProgressStr;
using AddressableUtility::GetSizeStr;

void ProgressField::RefreshProgress(float percent, const Words& detail) {
    if (detailTmp) detailTmp->text = detail;
    // The bar grows by its right anchor: at 0.4 it ends at 40% of its parent's width.
    if (fill) fill->SetAnchors({fill->anchor.min, {percent, fill->anchor.max.y}});
}

Task ProgressField::Follow(std::shared_ptr<AssetDownload> download, Words before) {
    while (!download->isDone) {
        before.Follow();
        RefreshProgress(download->progress, before + GetProgressStr(*download));
        co_await NextFrame();
    }
}

// --- One bundle

void ExtendBundleDownloadField::OnEnable() {
    // Both are hidden first, so the early returns below leave neither showing.
    downloadButton->Owner().SetActive(false);
    progressField->Owner().SetActive(false);
    if (download_) return void(StartTask(Follow()));  // it went on while this was hidden
    const std::optional<std::int64_t> size = Assets::DownloadSize(bundleName);
    if (!size) return Log::Error("Bundle " + bundleName + " not found! Cannot get download size!");
    Log::Warning("Download bundle \"" + bundleName + "\" " + std::to_string(*size) + "Bytes!");
    // Nothing is left to fetch, so the event is raised within OnEnable itself, without a press of
    // the button.
    if (*size <= 0) {
        Log::Warning("Bundle " + bundleName + " was downloaded!");
        return OnCompleteDownloadFile.Raise();
    }
    Log::Warning("Bundle \"" + bundleName + "\" needs downloading (" + GetSizeStr(*size) + ")");
    downloadButtonTmp->text = Words::Of("0_Shared/DOWNLOAD {SIZE}", "Download {SIZE}").With("{SIZE}", GetSizeStr(*size));
    downloadButton->Owner().SetActive(true);
}

void ExtendBundleDownloadField::StartDownload() {
    // A second press during a download does nothing. Follow empties download_ at the end, which
    // makes another try possible.
    if (download_) return;
    download_ = Assets::Download(bundleName);
    StartTask(Follow());
}

Task ExtendBundleDownloadField::Follow() {
    downloadButton->Owner().SetActive(false);
    progressField->Owner().SetActive(true);
    const double start = Time::UnscaledNow();
    co_await progressField->Follow(download_, Words::Of("0_Shared/DOWNLOADING {NAME}", "Downloading {NAME}. Data ").With("{NAME}", bundleName));
    // The local pointer keeps the download for the checks below, while the empty member already
    // allows a new one.
    const auto download = std::exchange(download_, nullptr);
    progressField->Owner().SetActive(false);
    if (download->failed) {
        Log::Error("Bundle " + bundleName + " could not be downloaded! " + download->error);
        downloadButton->Owner().SetActive(true);
        co_return;
    }
    Log::Warning("Download files complete after " + std::to_string(Time::UnscaledNow() - start));
    OnCompleteDownloadFile.Raise();
}

// --- The necessary ones

void DownloadNecessaryBundlesManager::OnStart() {
    CheckUpdate([](bool) { Log::Warning("Complete check update!"); });
}

void DownloadNecessaryBundlesManager::OnDestroy() {
    // Only the object that set IsUpdating may clear it; one that was turned away would otherwise
    // end the guard of another's update.
    if (isMine_) IsUpdating = false;  // its task ended with it
}

void DownloadNecessaryBundlesManager::CheckUpdate(std::function<void(bool)> onComplete) {
    // Whoever is turned away here gets no call of onComplete.
    if (IsUpdating) return Log::Warning("Assets being downloaded!");
    if (progressField) progressField->Owner().SetActive(false);
    IsUpdating = isMine_ = true;
    StartTask(Update(std::move(onComplete)));
}

Task DownloadNecessaryBundlesManager::Update(std::function<void(bool)> onComplete) {
    bool success = false;
    // Fetch writes to a local of this task, which stays alive because it waits here. The early
    // returns for errors leave it false.
    co_await Fetch(success);
    // Cleared before the callback, so that it may call CheckUpdate again.
    IsUpdating = isMine_ = false;
    if (onComplete) onComplete(success);
}

Task DownloadNecessaryBundlesManager::Fetch(bool& success) {
    const std::vector<std::string> keys = Assets::Locate("NECESSARY");
    if (keys.empty()) co_return Log::Error("Cannot get necessary resource locations!");
    std::string list;
    for (const std::string& key : keys) list += '\n' + key;
    Log::Info("Necessary resources (" + std::to_string(keys.size()) + "): " + list);
    const std::optional<std::int64_t> size = Assets::DownloadSize(keys);
    if (!size) co_return Log::Error("Cannot get necessary resources size!");
    if (*size <= 0) {
        // Having everything already counts as success.
        success = true;
        co_return;
    }
    Log::Warning("Necessary resources size needs downloading: " + GetSizeStr(*size));
    const auto download = Assets::Download(keys);
    if (progressField) {
        progressField->Owner().SetActive(true);
        co_await progressField->Follow(
            download, Words::Of("0_Shared/DOWNLOADING_NECESSARY", "Downloading necessary resources... "));
        progressField->Owner().SetActive(false);
    }
    auto isDone = [download] { return download->isDone; };
    // Without a progressField this is the wait for the download; with one, Follow has waited
    // already and this passes.
    co_await Until(isDone);
    success = !download->failed;
    if (success) Log::Warning("Download necessary resources success!");
    else Log::Error("Cannot download necessary resources! " + download->error);
}

}  // namespace talmo
