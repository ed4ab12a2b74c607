#pragma once
// Words on a canvas, with tags: <b> <i> <s> <size=50> <size=80%> <color=#ff0000> <color=white>
// <sprite=coin> <br>. An unknown tag stays as it is written.
//
//     Text: {text: Play, size: 110, style: on_green}
//
// Fields may be written at any time: `label->text = "12"`.
#include "engine/core/words.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text_layout.h"

namespace talmo {

struct TextStyleNames;

class Text final : public Graphic {
    COMPONENT(Text, Graphic);
    FIELD(Words, text);                  // follows the player's language
    FIELD(float, size) = 44;
    FIELD(float, minSize) = 0;            // when set, a text too large for its rectangle shrinks down to this
    FIELD(ContentName<TextStyleNames>, style) = "white";  // of content/styles.yaml
    FIELD(TextAlign, align) = TextAlign::Center;
    FIELD(TextAnchor, anchor) = TextAnchor::Middle;
    FIELD(TextOverflow, overflow) = TextOverflow::Show;
    FIELD(bool, wrap) = false;
    FIELD(bool, tags) = true;
    FIELD(std::vector<Sprite>, sprites);  // what <sprite=0>, <sprite=1> ... are in this text
    FIELD(float, lineSpacing) = 1;
    FIELD(float, letterSpacing) = 0;      // share of the letter size
    FIELD(float, shine) = -1;             // place of a band of light that runs over the letters, 0 to 1

    Vec2 scroll{0};  // units by which the letters stand further left and up: a field keeps its cursor in sight

    Text() { touchable = false; }

    // As this component would draw it, each line in one go.
    float PreferredWidth() { return PreferredWidth(text); }
    float PreferredWidth(std::string_view words) const;
    float PreferredHeight(float width) const { return PreferredHeight(width, text); }
    float PreferredHeight(float width, std::string_view words) const;  // wrapped at that width when `wrap` is set
    Vec2 PreferredSize(float width) override;

    // The laid-out text in the rectangle's units. Corners may be moved until it is laid out anew.
    TextLayout& Layout();
    void Rebuild();  // flat again

    // Raised whenever a text was laid out anew, also by Rebuild.
    static Signal<Text*>& LaidOut();

    void Refresh() override;
    void Draw(Painter& painter) override;

protected:
    void OnEnable() override;

private:
    // What a layout was made from.
    struct Source {
        Vec2 corner{0}, room{-1};
        float size = 0, minSize = 0, lineSpacing = 0, letterSpacing = 0;
        int switches = 0;
        bool operator==(const Source&) const = default;
    };
    TextRequest Request(std::string_view words, Vec2 room) const;
    Source CurrentSource();
    void DrawLetters(Painter& painter, const struct TextStyle& style);

    TextLayout layout_;
    Source source_;
    std::string laidOutText_;
    std::vector<Sprite> laidOutSprites_;
};

}  // namespace talmo
