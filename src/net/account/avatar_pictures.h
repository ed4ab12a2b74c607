#pragma once
// Pictures of players, by account code: from the device when they were fetched once, else from their address,
// else from the game's own picture host, else the default picture.
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/picture/sprite.h"

namespace talmo {

class Object;

namespace AvatarPictures {

// `show` may be called at once or later, and more than once: a default stands in while a picture is on its way.
// It is called no more when its view is destroyed or has asked for another picture.
using Show = std::function<void(const Sprite& picture)>;
void Load(const Object& view, int code, const std::string& address, Show show);
void Cancel(const Object& view);  // it shows something else now
void FetchOwnAnew();  // at the next load; the profile's picture has changed
void Forget(int code);
std::filesystem::path FileOf(int code);

inline std::string host;  // "https://pictures.example"; without one there is no second address

}  // namespace AvatarPictures
}  // namespace talmo
