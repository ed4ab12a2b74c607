/*
 * Gets a bundle onto the device when the player first asks for it, makes its object and hands over
 * to virtual hooks. DownloadAndInstantiate goes straight to Load when nothing needs fetching;
 * otherwise it starts a download whose onDone leads through OnDownloaded to the same Load.
 * IsLoadingFlag refuses presses while one is being served, and SpawnAfterDownloadFlag tells
 * whether the result is still wanted when it arrives. The progress popup shares the download
 * handle and must get it through SetUpBeforeShow before OnShow.
 */
#include "app/downloads/require_extended_bundles.h"

#include "app/downloads/progress_field.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "engine/core/assets.h"
#include "engine/core/http.h"

namespace talmo {

DESCRIBE(ExtendedBundlesBase)
DESCRIBE(DownloadedPopup)
DESCRIBE(DownloadExtendBundlePopup)

namespace {

void Toast(void (Notify::*say)()) {
    if (!Notify::IsNull()) (Notify::Instance().*say)();
}
void ToastFailure() {
    if (!Notify::IsNull()) Notify::Instance().ShowText("Download resources failed!");
}

}  // namespace

void ExtendedBundlesBase::DownloadAndInstantiate() {
    if (!Device::IsOnline()) {
        Log::Error("Network not reachable...");
        return Toast(&Notify::NetworkNoticeShowToast);
    }
    Log::Warning("Start download and instantiate...");
    if (IsLoadingFlag) {
        Log::Warning("Loading... Please wait!");
        return Toast(&Notify::WaitAMomentShowToast);
    }
    IsLoadingFlag = true;
    if (made_) return OnCompleteInstantiateObject();
    // Reached when the player closed the popup and pressed again: the running download is shown
    // once more, not started twice.
    if (download_) return ShowProgress();
    const std::optional<std::int64_t> size = Assets::DownloadSize(AssetKey());
    if (!size) {
        Log::Error("Cannot get download size of " + AssetKey());
        Toast(&Notify::SomethingWrong);
        IsLoadingFlag = false;
        return OnGetDownloadSizeFailed();
    }
    // A size of 0 means the bundle is here already, so no popup comes up; an unknown size was
    // turned away above.
    if (*size <= 0) return Load();
    download_ = Assets::Download(AssetKey());
    // The component may be gone before the download ends, hence the Ref and its test.
    download_->onDone.Add([self = Ref<ExtendedBundlesBase>(this)] {
        if (self) self->OnDownloaded();
    });
    ShowProgress();
}

void ExtendedBundlesBase::ShowProgress() {
    SpawnAfterDownloadFlag = true;
    auto& popup = Popups::Get<DownloadExtendBundlePopup>();
    // Closing by hand clears both flags: a new press is accepted, and OnDownloaded will then load
    // nothing.
    popup.SetUpBeforeShow(download_, [self = Ref<ExtendedBundlesBase>(this)] {
        if (self) self->SpawnAfterDownloadFlag = self->IsLoadingFlag = false;
    });
    popup.OnShow();
}

void ExtendedBundlesBase::OnDownloaded() {
    // The member is emptied first, so a later press asks for the size anew; the local copy keeps
    // the error text readable below.
    const auto download = std::exchange(download_, nullptr);
    if (!std::exchange(SpawnAfterDownloadFlag, false)) return;
    // The force-close callback runs from OnCloseClick, not from here, so IsLoadingFlag stays set
    // until Load has finished.
    Popups::Get<DownloadExtendBundlePopup>().OnClose();
    if (!download->failed) return Load();
    ToastFailure();
    Log::Error("Download " + AssetKey() + " failed! " + download->error);
    OnDownloadAssetFailed();
    IsLoadingFlag = false;
}

void ExtendedBundlesBase::Load() {
    made_ = InstantiateAsset();
    if (made_) return OnCompleteInstantiateObject();
    Log::Error("Cannot load " + AssetKey() + "!");
    ToastFailure();
    OnLoadAssetFailed();
    IsLoadingFlag = false;
}

GameObject* ExtendedBundlesBase::InstantiateAsset() {
    // The template is checked before it is copied, so an incomplete one leaves no object behind.
    const GameObject* original = Assets::LoadTemplate(AssetKey());
    return original && IsComplete(*original) ? Instantiate(*original) : nullptr;
}

GameObject* DownloadedPopup::InstantiateAsset() {
    PopupBase* popup = PopupsLoader::Instance().LoadPopup<PopupBase>(key_);
    return popup ? &popup->Owner() : nullptr;
}

void DownloadedPopup::OnCompleteInstantiateObject() {
    // The base clears IsLoadingFlag before open_ runs.
    ExtendedBundlesBase::OnCompleteInstantiateObject();
    if (open_) open_();
}

// A size that can't be told is an empty optional, which doesn't equal 0, so such a key counts as
// not here.
bool DownloadedPopup::IsHere(const std::string& key) { return key.empty() || Assets::DownloadSize(key) == 0; }

// --- The popup meanwhile

Words DownloadExtendBundlePopup::GetDownloadLocalization() {
    return Words::Of("9_Popups/DOWNLOAD_BUNDLE.DETAIL", "Downloading resources...");
}

void DownloadExtendBundlePopup::SetUpBeforeShow(std::shared_ptr<AssetDownload> download, std::function<void()> onForceClose) {
    cacheHandle_ = std::move(download);
    onForceCloseDownloadPopupCallback_ = std::move(onForceClose);
}

void DownloadExtendBundlePopup::OnShow() {
    PopupBase::OnShow();
    if (cacheHandle_) StartTask(Follow());
}

void DownloadExtendBundlePopup::ShowSample() {
    auto sample = std::make_shared<AssetDownload>();
    sample->progress = 0.5f;
    sample->downloadedBytes = 1'600'000;
    sample->totalBytes = 3'200'000;
    SetUpBeforeShow(sample, {});
    OnShow();
}

Task DownloadExtendBundlePopup::Follow() {
    const Words before = Words::Made([] { return GetDownloadLocalization() + "<br>"; });
    co_await progressField->Follow(cacheHandle_, before);
    progressField->RefreshProgress(1, GetDownloadLocalization());
    // Without a new SetUpBeforeShow, the next OnShow then starts no task.
    cacheHandle_ = nullptr;
}

void DownloadExtendBundlePopup::OnCloseClick() {
    OnClose();
    // Taken out before it is called, so a second click can't run it again.
    if (const auto close = std::exchange(onForceCloseDownloadPopupCallback_, {})) close();
}

}  // namespace talmo
