/*
 * Holds only a path and looks the text up at each call; templates read and write the asset as that
 * path.
 */
#include "engine/core/text_asset.h"

#include "engine/core/assets.h"
#include "engine/core/value.h"

namespace talmo {

std::string TextAsset::Text() const { return Assets::BuiltInText(path_).value_or(""); }

Type DescribeType(TextAsset*) {
    Type type = detail::Basic<TextAsset>(Kind::Custom, "text that ships with the game");
    type.write = [](const void* asset) { return Value(static_cast<const TextAsset*>(asset)->Path()); };
    type.read = [](void* asset, const Value& from) {
        // A path with no built-in text is refused, and the asset keeps what it had.
        if (!from.IsText() || !Assets::BuiltInText(from.Text())) return false;
        *static_cast<TextAsset*>(asset) = TextAsset(from.Text());
        return true;
    };
    return type;
}

}  // namespace talmo
