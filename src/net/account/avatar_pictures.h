#pragma once
// Pictures of players, by account code: from the device when they were fetched once, else from their address,
// else from the game's own picture host, else the default picture.
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/core/hook.h"

namespace talmo {

class Object;
class Texture;

namespace AvatarPictures {

// `show` may be called at once or later, and more than once: a default stands in while a picture is on its way.
// It is called no more when its view is destroyed or has asked for another picture.
using Show = std::function<void(std::shared_ptr<Texture> picture)>;
void Load(const Object& view, int code, const std::string& address, Show show);
void LoadOwn(const Object& view, Show show);
void FetchOwnAnew();  // at the next load; the profile's picture has changed
void Forget(int code);
std::filesystem::path FileOf(int code);

// Settings. Without a host there is no second address; without a default nothing is shown in its place.
inline std::string host;  // "https://pictures.example"
inline Hook<std::shared_ptr<Texture>()> defaultPicture{"AvatarPictures::defaultPicture"};

}  // namespace AvatarPictures
}  // namespace talmo
