#pragma once
// The named looks of content/styles.yaml. Colours are written "#8be45a" or "#2a3a78d9".
#include <string>
#include <string_view>

#include "engine/core/type.h"

namespace talmo {

struct BoxStyle {
    RECORD(BoxStyle)
    FIELD(Color, top);                  // the face, from top to bottom
    FIELD(Color, bottom);
    FIELD(float, radius) = 0;
    FIELD(Color, rim){0, 0, 0, 0};      // an edge all round
    FIELD(float, rimWidth) = 0;
    FIELD(Color, lip){0, 0, 0, 0};      // the darker side that shows below the face
    FIELD(float, lipHeight) = 0;
    FIELD(Color, light){1, 1, 1, 0};    // inner edge at the top
    FIELD(float, lightHeight) = 0;
    FIELD(Color, shade){0, 0, 0, 0};    // what the box casts
    FIELD(float, shadeDrop) = 0;
    FIELD(float, shadeBlur) = 0;
};

struct TextStyle {
    RECORD(TextStyle)
    FIELD(bool, bold) = false;
    FIELD(Color, top);                  // letters, from top to bottom
    FIELD(Color, bottom);
    FIELD(Color, outline){0, 0, 0, 0};
    FIELD(float, outlineWidth) = 1;     // times the usual one for the letter size
    FIELD(Color, shadow){0, 0, 0, 0};
    FIELD(Vec2, shadowOffset){0, -0.06f};  // share of the letter size
    FIELD(float, shadowBlur) = 0;          // 0 to 1
    FIELD(Color, glow){0, 0, 0, 0};
};

namespace Styles {

// An unknown name, which only code can give, is logged and gives a plain white look.
const BoxStyle& Box(std::string_view name);
const TextStyle& Text(std::string_view name);
int SortingLayer(std::string_view name);  // 0 for none
Color ColorOf(std::string_view nameOrCode, Color fallback);  // "white", "#ff8800"

}  // namespace Styles

// For ContentName.
struct BoxStyleNames {
    static constexpr const char* kKind = "box style";
    static bool Has(std::string_view name);
};
struct TextStyleNames {
    static constexpr const char* kKind = "text style";
    static bool Has(std::string_view name);
};
struct SortingLayerNames {
    static constexpr const char* kKind = "sorting layer";
    static bool Has(std::string_view name);
};

}  // namespace talmo
