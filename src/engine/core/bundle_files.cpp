/*
 * Brings the missing files of bundles into the data folder, one after another. The owner calls
 * Advance until it returns true; each call ends the fetch, asks the host for the next file, takes
 * its answer or waits, and then updates the shared AssetDownload. Without a host the files are
 * copied from their sources after a few frames.
 */
#include "engine/core/bundle_files.h"

#include "engine/core/assets.h"
#include "engine/core/codec.h"
#include "engine/core/files.h"
#include "engine/core/http.h"
#include "engine/core/log.h"

namespace talmo {
namespace {
// The call that brings frames_ to 10 copies the files, and the one after it ends the download.
constexpr int kFramesWithoutHost = 10;
}

std::int64_t BundleFile::Size() const {
    std::error_code missing;
    const auto size = std::filesystem::file_size(source, missing);
    return missing ? 0 : std::int64_t(size);
}

std::filesystem::path BundleFile::Copy() const { return Files::DataFolder() / "bundles" / name; }

bool BundleFile::IsOnDevice() const {
    const auto copy = Files::Read(Copy());
    // Compares the whole contents, so a copy made before its source changed counts as missing.
    return copy && copy == Files::Read(source);
}

// Shared with the request's callback, so an answer has a place to land even if the fetch has moved
// or is gone.
struct BundleFetch::Answer {
    std::shared_ptr<std::atomic<std::int64_t>> received = std::make_shared<std::atomic<std::int64_t>>(0);
    std::optional<HttpResponse> response;
};

BundleFetch::BundleFetch(std::shared_ptr<AssetDownload> download, std::vector<BundleFile> missing)
    : download_(std::move(download)), missing_(std::move(missing)) {
    for (const BundleFile& file : missing_) download_->totalBytes += file.Size();
}

bool BundleFetch::Advance() {
    ++frames_;
    // Being offline matters only while files remain; with none left the fetch still succeeds.
    if (next_ < missing_.size() && !Device::IsOnline()) {
        End("No network");
    } else if (next_ == missing_.size()) {
        End("");
    } else if (!Assets::host.empty()) {
        if (!answer_) Ask();
        else if (answer_->response) Take();
    } else if (frames_ >= kFramesWithoutHost) {  // a host in name only, for tests
        for (; next_ < missing_.size(); ++next_) {
            std::filesystem::create_directories(missing_[next_].Copy().parent_path());
            Files::Replace(missing_[next_].Copy(), Files::Read(missing_[next_].source).value_or(""), false);
        }
    }
    // Take clears answer_ as it adds to finished_, so no file counts twice. With 300 of 400 bytes
    // finished and 50 received, progress is 350 / 400 = 0.875.
    const std::int64_t part = answer_ ? std::int64_t(*answer_->received) : 0;
    download_->downloadedBytes = std::min(finished_ + part, download_->totalBytes);
    if (download_->isDone && !download_->failed) download_->downloadedBytes = download_->totalBytes;
    download_->progress = download_->isDone && !download_->failed ? 1
                          : Assets::host.empty() ? std::min(float(frames_) / kFramesWithoutHost, 1.0f)
                          : download_->totalBytes ? float(double(download_->downloadedBytes) / double(download_->totalBytes)) : 0;
    return download_->isDone;
}

void BundleFetch::Ask() {
    answer_ = std::make_shared<Answer>();
    HttpRequest request{.url = Assets::host + '/' + Codec::UrlPath(missing_[next_].name), .timeoutSeconds = 600};
    request.received = answer_->received;
    Http::Send(std::move(request), [answer = answer_](HttpResponse response) { answer->response = std::move(response); });
}

void BundleFetch::Take() {
    const BundleFile& file = missing_[next_];
    const HttpResponse response = std::move(*answer_->response);
    answer_ = nullptr;
    if (!response.IsSuccess())
        return End(file.name + ": " + (response.error.empty() ? "answered with " + std::to_string(response.status) : response.error));
    // IsOnDevice compares with the same source, so a differing body would leave the bundle missing
    // after its download.
    if (response.body != Files::Read(file.source)) return End(file.name + ": the host has another version of it than this game");
    std::error_code ignored;
    std::filesystem::create_directories(file.Copy().parent_path(), ignored);
    if (!Files::Replace(file.Copy(), response.body, false)) return End(file.name + ": no room for it on this device");
    finished_ += file.Size();
    ++next_;
}

void BundleFetch::End(std::string error) {
    // Set before the move, which may empty error.
    download_->failed = !error.empty();
    download_->error = std::move(error);
    download_->isDone = true;
}

}  // namespace talmo
