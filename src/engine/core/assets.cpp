/*
 * Reads the index of bundles and answers from it which keys a label has, what is still to be
 * downloaded, and which template or text a key stands for. One Service holds it all; it is made on
 * first use and stepped by the frame loop, which advances the running downloads. A download goes
 * from Locate through Missing and FilesOf to a BundleFetch, while loading goes through
 * FindOnDevice, which gives nothing for a bundle that isn't here. Names set as failing and texts
 * set for tests come before what the files say.
 */
#include "engine/core/assets.h"

#include <map>
#include <set>

#include "engine/core/bundle_files.h"
#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/core/threads.h"

namespace fs = std::filesystem;

namespace talmo::Assets {
namespace {

struct Bundle {
    std::string name;
    std::vector<std::string> labels;
    bool onDevice = false;
    std::vector<BundleFile> files;
};

// Where a key leads. One of file, useName and inlineTemplate is filled in, depending on whether
// the key comes from the bundle's folder or from the index.
struct Asset {
    // A position in Service::bundles_.
    std::size_t bundle = 0;
    std::string list;       // the file that names it
    fs::path file;          // in the bundle's folder, or
    std::string useName;    // a template of the game's, or
    Value inlineTemplate;   // one written in the index
    // Kept after the first Load for templates from a file or the index. Those with a useName are
    // asked of Templates each time instead.
    GameObject* loaded = nullptr;
};

// The download is shared with whoever asked for it; the fetch does the work and writes its
// progress there.
struct Running {
    std::shared_ptr<AssetDownload> download;
    BundleFetch fetch;
};

// Null for what is no template.
GameObject* Load(const std::string& key, Asset& asset) {
    if (!asset.useName.empty()) return &Templates::Get(asset.useName);
    if (asset.loaded) return asset.loaded;
    if (!asset.inlineTemplate.IsNull()) {
        asset.loaded = &Templates::Build(key, asset.inlineTemplate, asset.list);
    } else if (asset.file.extension() == ".yaml") {
        // Content wants the path below the content folder, such as "bundles/theme 1/a.yaml"; the
        // name given to Build has "content/" in front.
        const std::string file = asset.file.lexically_relative(Files::ContentFolder()).generic_string();
        asset.loaded = &Templates::Build(key, Content::Load(file), "content/" + file);
    }
    return asset.loaded;
}

class Service {
public:
    Service() {
        const fs::path folder = Files::ContentFolder() / "bundles";
        // Without the folder the service stays empty and knows no keys.
        if (!fs::exists(folder)) return;
        // A directory is listed in no particular order; sorting makes the bundles get the same
        // numbers on each machine.
        std::set<std::string> lists;  // in the order of their names
        for (const auto& file : fs::directory_iterator(folder))
            if (file.path().extension() == ".yaml") lists.insert("bundles/" + file.path().filename().string());
        for (const std::string& list : lists) {
            const Value bundles = Content::Load(list);
            // An empty list is allowed and adds nothing.
            if (bundles.IsNull()) continue;
            const std::string shown = "content/" + list;
            if (!bundles.IsMap()) throw ContentError(shown, bundles.line, "expected bundles by name");
            for (const auto& [name, entry] : bundles.Members()) ReadBundle(shown, name, entry);
        }
    }

    // A key matches when each label is either the key itself or a label of its bundle. {"theme 1",
    // "NECESSARY"} thus gives the keys of theme 1 if that bundle also carries NECESSARY. No labels
    // at all give no keys, not all of them.
    std::vector<std::string> Locate(const std::vector<std::string>& labels) const {
        std::vector<std::string> keys;
        if (labels.empty() || Fails(labels)) return keys;
        for (const auto& [key, asset] : assets_) {
            const auto carries = [&](const std::string& label) { return key == label || HasLabel(asset, label); };
            if (std::all_of(labels.begin(), labels.end(), carries)) keys.push_back(key);
        }
        return keys;
    }

    // Whole bundles are downloaded, whichever of their keys is asked for.
    std::optional<std::set<std::size_t>> Missing(const std::vector<std::string>& keys) {
        // Unlike in Locate, several names add up here, since each is located alone. The set counts
        // a bundle once however many of its keys are asked for. An empty set means that everything
        // is here, nullopt that some name is unknown or failing.
        std::set<std::size_t> missing;
        for (const std::string& key : keys) {
            const std::vector<std::string> located = Locate({key});
            if (located.empty()) return std::nullopt;
            for (const std::string& one : located)
                if (const std::size_t bundle = assets_.at(one).bundle; !IsOnDevice(bundle)) missing.insert(bundle);
        }
        return missing;
    }

    // Leaves out files that are already here, so a bundle that was broken off goes on with the
    // rest.
    std::vector<BundleFile> FilesOf(const std::set<std::size_t>& bundles) const {
        std::vector<BundleFile> files;
        for (const std::size_t bundle : bundles)
            for (const BundleFile& file : bundles_[bundle].files)
                if (!file.IsOnDevice()) files.push_back(file);
        return files;
    }

    std::shared_ptr<AssetDownload> Download(const std::vector<std::string>& keys) {
        auto download = std::make_shared<AssetDownload>();
        if (const auto missing = Missing(keys)) {
            // With nothing missing the fetch gets no files and ends at its first Advance, so the
            // caller still hears of it through onDone.
            running_.push_back({download, BundleFetch(download, FilesOf(*missing))});
        } else {
            download->failed = download->isDone = true;
            download->error = "The service has no such content";
            // Posted instead of run at once, so that the caller has the download in hand and can
            // add to onDone first.
            MainThread::Post([download] { download->onDone.Run(); });
        }
        return download;
    }

    void Advance() {
        for (std::size_t i = 0; i < running_.size();) {  // who hears of the end may begin another one
            if (!running_[i].fetch.Advance()) {
                ++i;
                continue;
            }
            // The order matters: the pointer is copied because erase destroys the entry, and the
            // entry goes before onDone runs because a listener may call Download, which appends to
            // running_. The index stays, as the next entry has moved into this place.
            const auto download = running_[i].download;
            running_.erase(running_.begin() + std::ptrdiff_t(i));
            download->onDone.Run();
        }
    }

    // The pointer stays good, since map entries don't move and none are erased.
    Asset* FindOnDevice(std::string_view key) {
        const auto found = assets_.find(key);
        const bool usable = found != assets_.end() && !Fails({std::string(key)}) && IsOnDevice(found->second.bundle);
        return usable ? &found->second : nullptr;
    }

    std::string Downloaded() const {
        std::string names;
        // Bundles shipped with the game are left out, as they were not downloaded.
        for (std::size_t i = 0; i < bundles_.size(); ++i)
            if (!bundles_[i].onDevice && IsOnDevice(i)) names += (names.empty() ? "" : ", ") + bundles_[i].name;
        return names;
    }

    // Doesn't ask whether a bundle is on the device, so templates that still have to be downloaded
    // are built too.
    void LoadAll() {
        for (auto& [key, asset] : assets_) Load(key, asset);
    }

    void SetDownloaded(std::string_view keyOrLabel, bool downloaded) {
        for (const std::string& key : Locate({std::string(keyOrLabel)}))
            for (const BundleFile& file : bundles_[assets_.at(key).bundle].files) {
                // Removed in both cases: copy_file refuses to write over an existing file, and
                // several keys of one bundle come by here for the same files.
                fs::remove(file.Copy());
                if (!downloaded) continue;
                fs::create_directories(file.Copy().parent_path());
                fs::copy_file(file.source, file.Copy());
            }
    }

    void SetFailing(std::string_view keyOrLabel, bool failing) {
        if (failing) failing_.emplace(keyOrLabel);
        else failing_.erase(std::string(keyOrLabel));
    }

private:
    void ReadBundle(const std::string& list, const std::string& name, const Value& entry) {
        // The name is the first label, which is how Locate finds a bundle by its name.
        Bundle bundle{name, {name}};
        // The position the bundle will have once it is appended at the end. Until then its assets
        // point past the end of bundles_, so nothing may look up their labels or files before
        // that.
        const std::size_t number = bundles_.size();
        if (!entry.IsNull() && !entry.IsMap()) throw ContentError(list, entry.line, name + ": expected its entries");
        std::set<fs::path> files;  // in the order of their names
        for (const fs::path& folder : {Files::ContentFolder(), Files::BakedFolder()}) {
            // A bundle needn't have a folder in either place; the error then just leaves the loop
            // with nothing to visit.
            std::error_code ignored;
            for (const auto& item : fs::recursive_directory_iterator(folder / "bundles" / name, ignored))
                if (item.is_regular_file()) files.insert(item.path());
        }
        for (const fs::path& file : files) {
            AddFile(bundle, file);
            AddAsset(file.stem().string(), {.bundle = number, .list = list, .file = file}, entry);
        }
        if (entry.IsMap()) {
            for (const auto& [key, value] : entry.Members()) {
                if (key == "onDevice") bundle.onDevice = Content::Read<bool>(value, list);
                else if (key == "labels") {
                    for (auto& label : Content::Read<std::vector<std::string>>(value, list)) bundle.labels.push_back(label);
                } else if (key == "keys" && value.IsMap()) {
                    for (const auto& [asset, what] : value.Members()) {
                        // The file that must be on the device for this key. "events/race" needs
                        // "templates/events/race.yaml"; a template written in the index needs the
                        // index file itself, and substr(8) cuts "content/" from its name.
                        const fs::path file = what.IsText() ? "templates/" + what.Text() + ".yaml" : list.substr(8);
                        AddFile(bundle, Files::ContentFolder() / file);
                        if (what.IsText()) AddAsset(asset, {.bundle = number, .list = list, .useName = what.Text()}, what);
                        else AddAsset(asset, {.bundle = number, .list = list, .inlineTemplate = what}, what);
                    }
                } else {
                    throw ContentError(list, value.line, "a bundle has no '" + key + "'");
                }
            }
        }
        bundles_.push_back(std::move(bundle));
    }

    // Many keys may stand in one file.
    static void AddFile(Bundle& bundle, const fs::path& file) {
        // The name serves as the path on the host and below the data folder, and tells whether the
        // file is listed already, as when several inline templates share one index file.
        const std::string name = file.lexically_relative(Files::ContentFolder()).generic_string();
        if (std::ranges::find(bundle.files, name, &BundleFile::name) == bundle.files.end()) bundle.files.push_back({file, name});
    }

    // Keys are unique across all bundles, not just within one, because LoadTemplate and LoadText
    // get nothing but the key.
    void AddAsset(const std::string& key, Asset asset, const Value& at) {
        if (assets_.contains(key)) throw ContentError(asset.list, at.line, "the key '" + key + "' is there twice");
        assets_.emplace(key, std::move(asset));
    }

    bool HasLabel(const Asset& asset, const std::string& label) const {
        const auto& labels = bundles_[asset.bundle].labels;
        return std::find(labels.begin(), labels.end(), label) != labels.end();
    }

    // A name fails when it was set as failing itself, or when it is a key whose bundle carries a
    // failing label. With "theme 1" failing, its key RacePopup fails too.
    bool Fails(const std::vector<std::string>& names) const {
        for (const std::string& name : names) {
            if (failing_.contains(name)) return true;
            const auto found = assets_.find(name);
            const auto hits = [&](const std::string& label) { return HasLabel(found->second, label); };
            // The comparison with end() must stay in front, as hits reads through found.
            if (found != assets_.end() && std::any_of(failing_.begin(), failing_.end(), hits)) return true;
        }
        return false;
    }

    // A shipped bundle is settled without touching the disk; for others the files are read and
    // compared until one differs. A bundle without files counts as here.
    bool IsOnDevice(std::size_t bundle) const {
        const std::vector<BundleFile>& files = bundles_[bundle].files;
        return bundles_[bundle].onDevice || std::ranges::all_of(files, &BundleFile::IsOnDevice);
    }

    std::vector<Bundle> bundles_;
    // std::less<> lets find take a string_view without building a string.
    std::map<std::string, Asset, std::less<>> assets_;
    std::set<std::string> failing_;
    std::vector<Running> running_;
};

Service& TheService() {
    // Not deleted, so the pointer held by the frame loop stays valid to the end. It is registered
    // after the constructor has finished; if the index throws, nothing is registered and the next
    // call tries again.
    static Service& service = [] () -> Service& {
        Service* made = new Service;
        FrameLoop::Add(Phase::MainThread, [made] { made->Advance(); });
        return *made;
    }();
    return service;
}

// Filled by SetText; LoadText and BuiltInText look here before they turn to the files.
std::map<std::string, std::string, std::less<>>& TextsOfTests() {
    static std::map<std::string, std::string, std::less<>> texts;
    return texts;
}

const ContentKind index("bundles/", [](const std::string&) { TheService().LoadAll(); });

}  // namespace

std::vector<std::string> Locate(std::string_view keyOrLabel) { return TheService().Locate({std::string(keyOrLabel)}); }
std::vector<std::string> Locate(const std::vector<std::string>& labels) { return TheService().Locate(labels); }

std::optional<std::int64_t> DownloadSize(std::string_view keyOrLabel) {
    return DownloadSize(std::vector<std::string>{std::string(keyOrLabel)});
}
std::optional<std::int64_t> DownloadSize(const std::vector<std::string>& keys) {
    const auto missing = TheService().Missing(keys);
    if (!missing) return std::nullopt;
    std::int64_t size = 0;
    // An empty or unreadable file counts as one byte, so that a size of 0 means that nothing is
    // missing.
    for (const BundleFile& file : TheService().FilesOf(*missing)) size += std::max<std::int64_t>(file.Size(), 1);
    return size;
}

std::shared_ptr<AssetDownload> Download(std::string_view keyOrLabel) {
    return Download(std::vector<std::string>{std::string(keyOrLabel)});
}
std::shared_ptr<AssetDownload> Download(const std::vector<std::string>& keys) { return TheService().Download(keys); }

GameObject* LoadTemplate(std::string_view key) {
    Asset* asset = TheService().FindOnDevice(key);
    return asset ? Load(std::string(key), *asset) : nullptr;
}

std::optional<std::string> LoadText(std::string_view key) {
    // Holds even for keys that the index doesn't know or that aren't on the device.
    if (auto text = TextsOfTests().find(key); text != TextsOfTests().end()) return text->second;
    const Asset* asset = TheService().FindOnDevice(key);
    // Templates have no text: those from the index have no file, and the others end in .yaml.
    return asset && !asset->file.empty() && asset->file.extension() != ".yaml" ? Files::Read(asset->file) : std::nullopt;
}

// Templates are small and shared with whoever copied them, so they stay.
void Release(std::string_view) {}

std::string Downloaded() { return TheService().Downloaded(); }
void SetDownloaded(std::string_view keyOrLabel, bool downloaded) { TheService().SetDownloaded(keyOrLabel, downloaded); }
void SetFailing(std::string_view keyOrLabel, bool failing) { TheService().SetFailing(keyOrLabel, failing); }

void SetText(std::string_view keyOrPath, std::optional<std::string> text) {
    if (text) TextsOfTests()[std::string(keyOrPath)] = std::move(*text);
    else TextsOfTests().erase(std::string(keyOrPath));
}

std::optional<std::string> BuiltInText(std::string_view path) {
    if (auto text = TextsOfTests().find(path); text != TextsOfTests().end()) return text->second;
    // The ending isn't known, so the folder is searched for a file with this stem: "a/b" finds
    // "resources/a/b.txt". The content folder comes before the baked one.
    for (const fs::path& folder : {Files::ContentFolder(), Files::BakedFolder()}) {
        const fs::path file = folder / "resources" / path;
        std::error_code ignored;
        for (const auto& item : fs::directory_iterator(file.parent_path(), ignored))
            if (item.is_regular_file() && item.path().stem() == file.filename()) return Files::Read(item.path());
    }
    return std::nullopt;
}

}  // namespace talmo::Assets
