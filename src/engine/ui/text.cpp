/*
 * Turns the fields of a text into placed letters and draws them. Request gathers the fields into a
 * layout order, Rebuild has it carried out and moves the result to the rectangle, and DrawLetters
 * paints it in layers. Between them stands Refresh, which lays out anew only when the words, the
 * sprites or the snapshot in source_ differ from what layout_ was made from. Draw and Layout both
 * go through it first, so fields can be written freely without telling anyone.
 */
#include "engine/ui/text.h"

#include "engine/core/language.h"
#include "engine/ui/font.h"
#include "engine/ui/painter.h"
#include "engine/ui/style.h"

namespace talmo {

DESCRIBE(Text)
namespace {

// Outlines don't grow as fast as letters: about 3.5 units at 38, 5 at 76, 6 at 110.
float OutlineOf(float letterSize) { return std::clamp(1.4f + letterSize * 0.05f, letterSize * 0.05f, letterSize * 0.12f); }

constexpr float kCapitals = 0.72f;  // height of capital letters

// White leaves the other colour as it is, and alphas multiply: 0.5 and 0.5 give 0.25.
Color Times(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

// Those that are hidden follow when they show.
[[maybe_unused]] const SignalToken followLanguage = Language::OnChange().Add([] {
    // Nothing is laid out here. If the words change, the next Refresh sees that they differ from
    // laidOutText_ and rebuilds.
    for (Component* text : FindAll(Text::StaticType(), false)) static_cast<Text*>(text)->text.Follow();
});

}  // namespace

void Text::OnEnable() {
    Graphic::OnEnable();
    text.Follow();
}

// One signal serves all texts. As a local static it is made at the first call, so other static
// initialisers can already use it.
Signal<Text*>& Text::LaidOut() {
    static Signal<Text*> signal;
    return signal;
}

// Whatever is set here must also be compared in Refresh or be part of Source, or else a change to
// it would leave the old layout standing.
TextRequest Text::Request(std::string_view words, Vec2 room) const {
    TextRequest request;
    request.text = words;
    request.size = size;
    request.minSize = minSize;
    request.width = room.x;
    request.height = room.y;
    request.align = align;
    request.anchor = anchor;
    request.overflow = overflow;
    request.wrap = wrap;
    request.tags = tags;
    request.bold = Styles::Text(style).bold;
    request.lineSpacing = lineSpacing;
    request.letterSpacing = letterSpacing;
    request.sprites = sprites;
    return request;
}

// Without the smallest size the words aren't shrunk, so this is the width at full `size`.
float Text::PreferredWidth(std::string_view words) const {
    TextRequest request = Request(words, Vec2(0));
    request.minSize = 0;
    return MeasureText(request).x;
}

float Text::PreferredHeight(float width, std::string_view words) const {
    TextRequest request = Request(words, {width, 0});
    request.minSize = 0;
    return MeasureText(request).y;
}

// Overflow is set to Show here, so the field's own setting has no say in the measure.
Vec2 Text::PreferredSize(float width) {
    TextRequest request = Request(text, {width, 0});
    request.minSize = 0;
    request.overflow = TextOverflow::Show;
    return MeasureText(request);
}

Text::Source Text::CurrentSource() {
    const RectArea area = GetRect().Area();
    Source source;
    source.room = {area.width, area.height};
    // The scroll is part of the corner, so scrolling alone also leads to a new layout. With the
    // left edge at 100 and a scroll of 10 the letters start at 90.
    source.corner = {area.x - scroll.x, area.Top() + scroll.y};
    source.size = size;
    source.minSize = minSize;
    source.lineSpacing = lineSpacing;
    source.letterSpacing = letterSpacing;
    // Packed so that one comparison covers them all. Alignment, anchor and overflow have two bits
    // each; an enum value above 3 would run into its neighbour.
    source.switches = int(align) | int(anchor) << 2 | int(overflow) << 4 | wrap << 6 | tags << 7 |
                      Styles::Text(style).bold << 8;
    return source;
}

// The reference goes to the member itself, so corners that a caller moves stay moved until the
// next Rebuild replaces them.
TextLayout& Text::Layout() {
    Refresh();
    return layout_;
}

// source_ starts with a room of -1, which no rectangle of zero or more matches, so the first call
// builds even an empty text. Colour and shine aren't compared, since they only matter while
// drawing.
void Text::Refresh() {
    if (text != laidOutText_ || sprites != laidOutSprites_ || !(CurrentSource() == source_)) Rebuild();
}

void Text::Rebuild() {
    source_ = CurrentSource();
    laidOutText_ = text;
    laidOutSprites_ = sprites;
    layout_ = LayOutText(Request(text, source_.room));
    // With no room of its own the text stands around the rectangle.
    const Vec2 room = source_.room;
    // Only a direction without room is shifted. Letters 200 wide go left by 0, 100 or 200 for
    // left, centre and right; letters 40 high go up by 0, 20 or 40 for top, middle and bottom.
    Vec2 corner = source_.corner;
    if (room.x <= 0) corner.x -= layout_.size.x * (align == TextAlign::Right ? 1 : align == TextAlign::Center ? 0.5f : 0);
    if (room.y <= 0) corner.y += layout_.size.y * (anchor == TextAnchor::Top ? 0 : anchor == TextAnchor::Middle ? 0.5f : 1);
    // Letters, lines and strikes come relative to the corner and must all move by the same amount,
    // or cursors and strikes would lie apart from the letters.
    for (TextCharacter& character : layout_.characters) {
        character.baseline += corner.y;
        character.left += corner.x;
        for (Vec3& at : character.corners) at += Vec3(corner, 0);
    }
    for (TextLine& line : layout_.lines) {
        line.left += corner.x;
        line.baseline += corner.y;
    }
    for (TextStrike& strike : layout_.strikes) {
        strike.left += corner.x;
        strike.right += corner.x;
        strike.y += corner.y;
    }
    // Comes last: source_ and the words are already stored, so a listener that asks for Layout
    // gets this one and doesn't set off another Rebuild.
    LaidOut().RaiseGuarded(this);
}

void Text::Draw(Painter& painter) {
    Refresh();
    const TextStyle& look = Styles::Text(style);
    DrawLetters(painter, look);
    // Drawn after the letters, so strikes lie on top. The strip is centred on its height: 4 thick
    // at 100 covers 98 to 102.
    for (const TextStrike& strike : layout_.strikes)
        painter.Plain({strike.left, strike.y - strike.thickness / 2, strike.right - strike.left, strike.thickness},
                      Times(strike.tinted ? strike.color : look.top, color));
}

void Text::DrawLetters(Painter& painter, const TextStyle& look) {
    struct Layer {
        Color top, bottom;
        float growth, blur;  // growth in times the outline
        Vec2 offset{0};
        bool face = false;
    };
    // Filled from the lowest layer to the highest: glow, shadow, outline, face. Another kind of
    // layer needs a larger array.
    std::array<Layer, 4> layers;
    int count = 0;
    if (look.glow.a > 0) layers[count++] = {look.glow, look.glow, 1.5f, 0.09f};
    if (look.shadow.a > 0)
        layers[count++] = {look.shadow, look.shadow, look.outline.a > 0 ? look.outlineWidth : 0, look.shadowBlur * 0.1f,
                           look.shadowOffset};
    if (look.outline.a > 0) layers[count++] = {look.outline, look.outline, look.outlineWidth, 0};
    // The face has no condition, so there is at least one layer.
    layers[count++] = {look.top, look.bottom, 0, 0, Vec2(0), true};

    // The band of light comes in before the first letter and leaves after the last one.
    const RectArea span = shine >= 0 ? layout_.Bounds() : RectArea();
    // With letters from 0 to 400 and a font size of 50, a shine of 0 puts the light at -50, 0.5 at
    // 200 and 1 at 450.
    const float light = span.x - layout_.fontSize + shine * (span.width + 2 * layout_.fontSize);

    // All outlines lie below all faces, so that letters don't cut into each other.
    for (int i = 0; i < count; ++i) {
        const Layer& layer = layers[i];
        for (const TextCharacter& character : layout_.characters) {
            if (!character.visible) continue;
            if (!character.sprite.empty()) {
                // A picture is drawn once, with the faces, in its own colours. It gets no outline,
                // shadow or glow and takes only the alpha of the text.
                if (!layer.face) continue;
                const Sprite::Place picture = Sprite::Get(character.sprite).Locate();
                painter.Picture(*picture.texture, picture.part, character.corners, {.color = {1, 1, 1, color.a}});
                continue;
            }
            const Fonts::Letter& letter = Fonts::Picture(character.face, character.glyph);
            if (letter.box.width <= 0) continue;
            // The quad reaches past the letter on all sides, along the letter's own sides.
            const RectArea own = Fonts::Extent(character.face, character.glyph);
            const auto& c = character.corners;
            // Steps along the letter's own sides for one unit of its extent, so the quad and the
            // shadow's offset follow corners that were moved or turned. If an extent 0.5 wide
            // spans 20 units, `right` is 40 long.
            const Vec3 right = (c[3] - c[0]) / own.width, up = (c[1] - c[0]) / own.height;
            const Vec3 start = c[0] + right * (letter.box.x - own.x + layer.offset.x) + up * (letter.box.y - own.y + layer.offset.y);
            const Vec3 wide = right * letter.box.width, high = up * letter.box.height;
            Color top = layer.top, bottom = layer.bottom;
            // A colour from a tag replaces the gradient of the face only; the layers below keep
            // those of the style.
            if (layer.face && character.tinted) top = bottom = character.color;
            // Layers below the face take only the alpha of `color`, so they fade with the text but
            // aren't tinted. Growth becomes a share of the letter size: an outline of 1 at size 76
            // is 5.2 units, or 0.068. The huge shine value keeps the band of light far from
            // letters that have none.
            painter.Letter(*letter.texture, letter.part, {start, start + high, start + high + wide, start + wide},
                           {.top = Times(top, layer.face ? color : Color{1, 1, 1, color.a}),
                            .bottom = Times(bottom, layer.face ? color : Color{1, 1, 1, color.a}),
                            .growth = layer.growth * OutlineOf(character.size) / character.size,
                            .blur = layer.blur,
                            .low = letter.box.y / kCapitals,
                            .high = letter.box.Top() / kCapitals,
                            .shine = layer.face && shine >= 0 ? (light - start.x) / character.size : 1e6f});
        }
    }
}

}  // namespace talmo
