#pragma once
// Pictures of players, by account code: from the device when they were fetched once, else from their address,
// else from the game's own picture host, else the default picture.
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace talmo {

class RawPicture;
class Texture;

namespace AvatarPictures {

void Load(RawPicture& view, int code, const std::string& address);
void LoadOwn(RawPicture& view);
void FetchOwnAnew();  // at the next load; the profile's picture has changed
void Forget(int code);
std::filesystem::path FileOf(int code);

// Settings. Without a host there is no second address; without a default the view keeps what it shows.
inline std::string host;  // "https://pictures.example"
inline std::function<std::shared_ptr<Texture>()> defaultPicture = [] { return std::shared_ptr<Texture>(); };

}  // namespace AvatarPictures
}  // namespace talmo
