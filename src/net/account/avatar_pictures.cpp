/*
 * Shows a player's picture in a view, from the kept file if there is one and otherwise from the
 * net. A download tries the given address, then the picture host, and ends with the default
 * picture. Decoding and saving run on a worker, the result comes back to the main thread. Each
 * start gives the view a new number, and a result whose number is no longer the newest is dropped.
 */
#include "net/account/avatar_pictures.h"

#include <map>
#include <mutex>

#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/http.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/run_options.h"
#include "engine/core/threads.h"
#include "engine/picture/gpu.h"

namespace talmo {
namespace {

// 4 MiB, the limit for one response.
constexpr std::size_t kMaxBytes = 4 << 20;

// The object is there for its constructor, which ties the option to the host; nothing reads it by
// name.
[[maybe_unused]] const PlayerValue hostOption("avatar_host",
    [](const std::string& address) { AvatarPictures::host = address; });

bool fetchOwnAnew = false;

// One download a view. A later one makes the earlier ones stale.
struct Download {
    // An id and not a pointer, as the view may be gone when the answer comes.
    ObjectId view;
    AvatarPictures::Show showIn;
    int code;
    std::uint64_t number;
};
std::map<std::uint32_t, std::uint64_t> newest;  // by the view's slot
std::uint64_t lastNumber = 0;

// The view must live and the download must be its latest. The number also tells apart two views
// that had the same slot one after the other.
bool IsWanted(const Download& download) {
    auto found = newest.find(download.view.slot);
    return Object::IsAlive(download.view) && found != newest.end() && found->second == download.number;
}

Sprite DefaultPicture() { return Sprite::Get(ItemConfig::GetRewardAvatarSprite(0)); }

Sprite ToSprite(Pixels pixels) {
    pixels.Premultiply();
    return Sprite::Of(std::make_shared<Texture>(pixels, TextureOptions{.mipmaps = true}));
}

void Keep(const Pixels& pixels, const std::filesystem::path& file, const std::string& source) {
    static std::mutex oneAtATime;  // two views may fetch the same picture
    std::lock_guard lock(oneAtATime);
    // Written under another name and then renamed, so that Load doesn't find a half-written file
    // under the final one.
    const auto temporary = std::filesystem::path(file) += ".tmp";
    std::error_code error;
    if (pixels.SavePng(temporary)) std::filesystem::rename(temporary, file, error);
    else error = std::make_error_code(std::errc::io_error);
    // A failure here is logged and no more; the picture is still shown.
    if (error) Log::Error("Picture not kept: " + file.string());
    else Log::Info(source + "Texture saved to: " + file.string());
}

// `done` gets the picture, or none; on the main thread. `source` names the address in the log.
void Fetch(const std::string& url, int code, const std::string& source,
           std::function<void(std::optional<Pixels>)> done) {
    Http::Send({.url = url, .maxSize = kMaxBytes}, [code, source, done = std::move(done)](HttpResponse response) {
        if (!response.IsSuccess()) {
            Log::Error(source + "Error downloading image: " +
                       (response.error.empty() ? std::to_string(response.status) : response.error));
            return done(std::nullopt);
        }
        // The response's bytes are moved into the job, and the file's path is worked out before
        // the worker starts.
        Workers::Run([source, done, file = AvatarPictures::FileOf(code), bytes = std::move(response.body)] {
            auto pixels = Pixels::Decode(bytes);
            if (pixels) Keep(*pixels, file, source);
            else Log::Error(source + "ERROR___ not a picture");
            // Posted without a picture as well, so that the caller can go on to its fallback.
            MainThread::Post([done, pixels = std::move(pixels)]() mutable { done(std::move(pixels)); });
        });
    });
}

void Finish(const Download& download, std::optional<Pixels> pixels) {
    if (!IsWanted(download)) return;
    // Erased before the call: if showIn starts another load for this view, that entry must not be
    // removed here.
    newest.erase(download.view.slot);
    download.showIn(pixels ? ToSprite(std::move(*pixels)) : DefaultPicture());
}

void FetchFromHost(const Download& download) {
    // Checked before the default picture is shown, or a stale download would cover a newer
    // picture.
    if (!IsWanted(download)) return;
    if (AvatarPictures::host.empty()) return Finish(download, std::nullopt);
    // Stands in while the host is asked, so `showIn` may run twice for one load.
    download.showIn(DefaultPicture());
    Fetch(AvatarPictures::host + "/avatars/" + std::to_string(download.code) + ".jpg", download.code, "CDN ",
        [download](auto pixels) { Finish(download, std::move(pixels)); });
}

void Start(const Object& view, int code, const std::string& address, AvatarPictures::Show show) {
    Download download{view.Id(), std::move(show), code, ++lastNumber};
    // Replaces the view's earlier number, which makes downloads still under way stale.
    newest[view.Id().slot] = download.number;
    // The address comes from another player.
    if (!address.starts_with("https://") && !address.starts_with("http://")) return FetchFromHost(download);
    Fetch(address, code, "", [download](auto pixels) {
        // A failed download and bytes that are no picture both lead to the host.
        if (pixels) Finish(download, std::move(pixels));
        else FetchFromHost(download);
    });
}

}  // namespace

std::filesystem::path AvatarPictures::FileOf(int code) { return Files::DataFolder() / (std::to_string(code) + ".png"); }

void AvatarPictures::Cancel(const Object& view) { newest.erase(view.Id().slot); }

void AvatarPictures::Load(const Object& view, int code, const std::string& address, Show show) {
    // Comes first, so that an old download can't overwrite a picture shown from the file.
    Cancel(view);
    // The order matters: the flag is cleared by the exchange, which runs just for the user's own
    // code. Another player's picture leaves it set.
    if (code == DataManager::Instance().User().code && std::exchange(fetchOwnAnew, false))
        return Start(view, code, address, std::move(show));
    const auto file = FileOf(code);
    if (std::filesystem::exists(file)) {
        // Shown before Load returns; no download is entered for the view.
        if (auto pixels = Pixels::Load(file)) return show(ToSprite(std::move(*pixels)));
        Log::Error("ERROR___ damaged picture " + file.string());
        // The damaged file is removed, and the picture is fetched as if it had never been kept.
        Forget(code);
    }
    Start(view, code, address, std::move(show));
}

void AvatarPictures::FetchOwnAnew() { fetchOwnAnew = true; }

void AvatarPictures::Forget(int code) {
    // With an error code, a file that isn't there raises no exception.
    std::error_code ignored;
    std::filesystem::remove(FileOf(code), ignored);
}

}  // namespace talmo
