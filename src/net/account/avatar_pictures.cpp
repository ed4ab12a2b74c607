#include "net/account/avatar_pictures.h"

#include <map>

#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/http.h"
#include "engine/core/log.h"
#include "engine/core/run_options.h"
#include "engine/core/threads.h"
#include "engine/picture/gpu.h"
#include "engine/ui/graphic.h"

namespace talmo {
namespace {

constexpr std::size_t kMaxBytes = 4 << 20;

[[maybe_unused]] const PlayerValue hostOption("avatar_host",
    [](const std::string& address) { AvatarPictures::host = address; });

bool fetchOwnAnew = false;

// One download a view. A later one makes the earlier ones stale.
struct Download {
    Ref<RawPicture> view;
    int code;
    std::uint64_t number;
};
std::map<std::uint32_t, std::uint64_t> newest;  // by the view's slot
std::uint64_t lastNumber = 0;

bool IsNewest(const Download& download) {
    auto found = newest.find(download.view->Id().slot);
    return found != newest.end() && found->second == download.number;
}

void Show(RawPicture* view, std::shared_ptr<Texture> picture) {
    if (view && picture) view->texture = std::move(picture);
}

std::shared_ptr<Texture> ToTexture(Pixels pixels) {
    pixels.Premultiply();
    return std::make_shared<Texture>(pixels, TextureOptions{.mipmaps = true});
}

bool ShowFromFile(RawPicture& view, const std::filesystem::path& file) {
    auto pixels = Pixels::Load(file);
    if (!pixels) return false;
    Show(&view, ToTexture(std::move(*pixels)));
    return true;
}

void Keep(const Pixels& pixels, const std::filesystem::path& file) {
    const auto temporary = std::filesystem::path(file) += ".tmp";
    std::error_code error;
    if (pixels.SavePng(temporary)) std::filesystem::rename(temporary, file, error);
    else error = std::make_error_code(std::errc::io_error);
    if (error) Log::Error("Picture not kept: " + file.string());
    else Log::Info("Texture saved to: " + file.string());
}

// `done` gets the picture, or none; on the main thread.
void Fetch(const std::string& url, int code, std::function<void(std::optional<Pixels>)> done) {
    Http::Send({.url = url, .maxSize = kMaxBytes}, [code, done = std::move(done)](HttpResponse response) {
        if (!response.IsSuccess()) {
            Log::Error("Error downloading image: " +
                       (response.error.empty() ? std::to_string(response.status) : response.error));
            return done(std::nullopt);
        }
        Workers::Run([code, done, file = AvatarPictures::FileOf(code), bytes = std::move(response.body)] {
            auto pixels = Pixels::Decode(bytes);
            if (pixels) Keep(*pixels, file);
            else Log::Error("ERROR___ not a picture");
            MainThread::Post([done, pixels = std::move(pixels)]() mutable { done(std::move(pixels)); });
        });
    });
}

void Finish(const Download& download, std::optional<Pixels> pixels) {
    if (!download.view || !IsNewest(download)) return;
    newest.erase(download.view->Id().slot);
    Show(download.view, pixels ? ToTexture(std::move(*pixels)) : AvatarPictures::defaultPicture());
}

void FetchFromHost(const Download& download) {
    if (!download.view || !IsNewest(download)) return;
    Show(download.view, AvatarPictures::defaultPicture());
    if (AvatarPictures::host.empty()) return Finish(download, std::nullopt);
    Fetch(AvatarPictures::host + "/avatars/" + std::to_string(download.code) + ".jpg", download.code,
        [download](auto pixels) { Finish(download, std::move(pixels)); });
}

void Start(RawPicture& view, int code, const std::string& address) {
    Download download{&view, code, ++lastNumber};
    newest[view.Id().slot] = download.number;
    // The address comes from another player.
    if (!address.starts_with("https://") && !address.starts_with("http://")) return FetchFromHost(download);
    Fetch(address, code, [download](auto pixels) {
        if (pixels) Finish(download, std::move(pixels));
        else FetchFromHost(download);
    });
}

}  // namespace

std::filesystem::path AvatarPictures::FileOf(int code) { return Files::DataFolder() / (std::to_string(code) + ".png"); }

void AvatarPictures::Load(RawPicture& view, int code, const std::string& address) {
    auto& player = DataManager::Instance();
    newest.erase(view.Id().slot);
    if (code == player.Code() && std::exchange(fetchOwnAnew, false)) return Start(view, code, address);
    const auto file = FileOf(code);
    if (std::filesystem::exists(file)) {
        if (ShowFromFile(view, file)) return;
        Log::Error("ERROR___ damaged picture " + file.string());
        Forget(code);
    }
    Start(view, code, address);
}

void AvatarPictures::LoadOwn(RawPicture& view) {
    auto& player = DataManager::Instance();
    Load(view, player.Code(), player.AvatarUrl());
}

void AvatarPictures::FetchOwnAnew() { fetchOwnAnew = true; }

void AvatarPictures::Forget(int code) {
    std::error_code ignored;
    std::filesystem::remove(FileOf(code), ignored);
}

}  // namespace talmo
