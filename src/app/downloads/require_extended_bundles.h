#pragma once
// What is downloaded at its first use. A live event only names its popup (EventButton::popup); anything else derives:
//
//     class EditorButton : public RequireExtendedBundles<Tools> {
//         COMPONENT(EditorButton, ExtendedBundlesBase);
//         std::string AssetKey() const override { return "Tools"; }
//     };
#include <memory>

#include "app/popups/popup_base.h"
#include "engine/core/words.h"

namespace talmo {

class AssetDownload;
class ProgressField;

class ExtendedBundlesBase : public Component {
    COMPONENT(ExtendedBundlesBase, Component);

    void DownloadAndInstantiate();  // the player pressed the button
    OPERATION(DownloadAndInstantiate);

protected:
    virtual std::string AssetKey() const { return {}; }  // of the popup's template
    virtual GameObject* InstantiateAsset();  // null when it can't be loaded
    virtual bool IsComplete(const GameObject& made) const { (void)made; return true; }  // carries what is wanted
    virtual void OnCompleteInstantiateObject() { IsLoadingFlag = false; }
    virtual void OnGetDownloadSizeFailed() {}
    virtual void OnDownloadAssetFailed() {}
    virtual void OnLoadAssetFailed() {}

    Ref<GameObject> made_;  // lives as long as this button's scene
    bool IsLoadingFlag = false;  // further presses are refused

private:
    void ShowProgress();
    void OnDownloaded();
    void Load();

    std::shared_ptr<AssetDownload> download_;
    bool SpawnAfterDownloadFlag = false;  // the player still waits for it
};

template <class T>
class RequireExtendedBundles : public ExtendedBundlesBase {
protected:
    T* AssetInstance() const { return made_ ? made_->GetComponentInChildren<T>(true) : nullptr; }
    bool IsComplete(const GameObject& made) const override { return made.GetComponentInChildren<T>(true); }
};

// A popup that any code may then show by its class (`Popups::Get`): downloads it, and goes on.
class DownloadedPopup : public ExtendedBundlesBase {
    COMPONENT(DownloadedPopup, ExtendedBundlesBase);

    void Open(std::string key, std::function<void()> open) {
        key_ = std::move(key);
        open_ = std::move(open);
        DownloadAndInstantiate();
    }
    static bool IsHere(const std::string& key);

protected:
    std::string AssetKey() const override { return key_; }
    GameObject* InstantiateAsset() override;
    void OnCompleteInstantiateObject() override;

private:
    std::string key_;
    std::function<void()> open_;
};

// Shows how far the download is. Who closes it lets the download go on, but no longer waits for its popup.
class DownloadExtendBundlePopup : public PopupBase {
    COMPONENT(DownloadExtendBundlePopup, PopupBase);
    static constexpr std::string_view File = "Download Extend Bundle Popup";
    FIELD(Ref<ProgressField>, progressField);

    void SetUpBeforeShow(std::shared_ptr<AssetDownload> download, std::function<void()> onForceCloseDownloadPopup);
    void OnShow() override;
    void ShowSample() override;
    void OnCloseClick();
    OPERATION(OnCloseClick);

    static Words GetDownloadLocalization();

private:
    Task Follow();

    std::shared_ptr<AssetDownload> cacheHandle_;
    std::function<void()> onForceCloseDownloadPopupCallback_;
};

}  // namespace talmo
