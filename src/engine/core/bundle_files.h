#pragma once
// The files of downloadable bundles on this device. Only assets.cpp uses this header.
#include <atomic>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace talmo {

class AssetDownload;

struct BundleFile {
    std::filesystem::path source;  // as the game knows it: a copy that differs is out of date
    std::string name;              // below the host's address and in the data folder

    std::int64_t Size() const;
    std::filesystem::path Copy() const;
    bool IsOnDevice() const;
};

// Fetches files one after the other and keeps those that came, so that the next try goes on from there.
class BundleFetch {
public:
    BundleFetch(std::shared_ptr<AssetDownload> download, std::vector<BundleFile> missing);
    bool Advance();  // once a frame; true when it is over

private:
    struct Answer;
    void Ask();
    void Take();
    void End(std::string error);

    std::shared_ptr<AssetDownload> download_;
    std::vector<BundleFile> missing_;
    std::size_t next_ = 0;
    std::int64_t finished_ = 0;  // bytes
    int frames_ = 0;
    std::shared_ptr<Answer> answer_;
};

}  // namespace talmo
