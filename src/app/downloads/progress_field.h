#pragma once
#include <memory>

#include "engine/ui/controls.h"

namespace talmo {

class AssetDownload;

// How far a download is: a bar and words.
class ProgressField : public Component {
    COMPONENT(ProgressField, Component);
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<Rect>, fill);  // its right anchor is the share

    void RefreshProgress(float percent, const Words& detail);
    // Each frame until the download has ended: `before`, then how much has come.
    Task Follow(std::shared_ptr<AssetDownload> download, Words before);
};

// A button that downloads one bundle, with the bar that takes its place meanwhile.
class ExtendBundleDownloadField : public Component {
    COMPONENT(ExtendBundleDownloadField, Component);
    FIELD(std::string, bundleName);
    FIELD(Ref<Button>, downloadButton);
    FIELD(Ref<Text>, downloadButtonTmp);
    FIELD(Ref<ProgressField>, progressField);
    FIELD(Signal<>, OnCompleteDownloadFile);  // it is on the device

    const std::string& BundleName() const { return bundleName; }
    void StartDownload();
    OPERATION(StartDownload);

protected:
    void OnEnable() override;

private:
    Task Follow();
    std::shared_ptr<AssetDownload> download_;  // while it runs
};

// Fetches, when it starts, what the game wants before anything else: the bundles labelled NECESSARY.
class DownloadNecessaryBundlesManager : public Component {
    COMPONENT(DownloadNecessaryBundlesManager, Component);
    FIELD(Ref<ProgressField>, progressField);

    static inline bool IsUpdating = false;
    void CheckUpdate(std::function<void(bool success)> onComplete);  // refused while another one runs

protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    Task Update(std::function<void(bool success)> onComplete);
    Task Fetch(bool& success);
    bool isMine_ = false;
};

}  // namespace talmo
