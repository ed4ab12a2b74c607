#pragma once
// Downloads that no screen begins: `./play --show gallery/download`, and play scripts.
#include "app/downloads/progress_field.h"
#include "engine/core/assets.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

namespace BundlesManager {

using OnDownload = std::function<void(const std::shared_ptr<AssetDownload>& download)>;

// What a newer game has changed of bundles that this device needs.
void UpdateCatalog(std::function<void(bool success)> onCheckUpdateComplete, OnDownload onStartDownloadNewCatalog);
void DownloadNecessaryAssets(std::function<void(const std::vector<std::string>& keys)> onGetAssetsLocations,
                             std::function<void(std::int64_t bytes)> onStartGetAssetsSize, OnDownload onStartDownloadAssets);

}  // namespace BundlesManager

// All that carries a label, such as "theme 3", once a run.
class DownloadResourcesManager : public SingletonDontDestroy<DownloadResourcesManager> {
    COMPONENT(DownloadResourcesManager, SingletonDontDestroy<DownloadResourcesManager>);
    void StartDownloadTheme(const std::string& label);

private:
    Task Download(std::string label);
    std::map<std::string, TaskHandle> downloads_;
};

// Shows what a download brought.
class DemoBundles : public Component {
    COMPONENT(DemoBundles, Component);
    FIELD(Ref<ExtendBundleDownloadField>, field);
    FIELD(Ref<Button>, instantiateButton);
    void InstantiateBundle();
    OPERATION(InstantiateBundle);

protected:
    void OnCreate() override;
};

}  // namespace talmo
