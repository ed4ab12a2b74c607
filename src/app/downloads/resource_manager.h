#pragma once
// Pictures that may still have to be downloaded. A callback comes at once when the picture is there, later when it
// must be fetched, and never when that fails: who asked keeps what it shows.
#include <functional>
#include <string>

#include "engine/picture/sprite.h"

namespace talmo::ResourceManager {

using OnSprite = std::function<void(const Sprite& sprite)>;

void GetSprite(const std::string& key, OnSprite onSprite);       // a bundle's text that names a picture
void GetIconSprite(const std::string& itemId, OnSprite onSprite);  // of a thing on the board
// The same from what is on the device now: another theme's, or none.
Sprite ItemIcon(const std::string& itemId);

// Downloads what is missing of a key's bundle.
void Fetch(const std::string& key, std::function<void()> onDevice);

}  // namespace talmo::ResourceManager
