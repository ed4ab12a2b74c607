#pragma once
// Words on a canvas, with tags: <b> <i> <s> <size=50> <size=80%> <color=#ff0000> <color=white>
// <sprite=coin> <br>. An unknown tag stays as it is written.
//
//     Text: {text: Play, size: 110, style: green}
//
// Fields may be written at any time: `label->text = "12"`.
#include "engine/ui/graphic.h"
#include "engine/ui/text_layout.h"

namespace talmo {

class Text final : public Graphic {
    COMPONENT(Text, Graphic);
    FIELD(std::string, text);
    FIELD(float, size) = 44;
    FIELD(float, minSize) = 0;           // when set, a text too large for its rectangle shrinks down to this
    FIELD(std::string, style) = "white";  // a text style of content/styles.yaml
    FIELD(TextAlign, align) = TextAlign::Center;
    FIELD(TextAnchor, anchor) = TextAnchor::Middle;
    FIELD(TextOverflow, overflow) = TextOverflow::Show;
    FIELD(bool, wrap) = false;
    FIELD(bool, tags) = true;
    FIELD(float, lineSpacing) = 1;
    FIELD(float, letterSpacing) = 0;     // share of the letter size
    FIELD(int, shownCharacters) = -1;    // the first so many; -1 is all

    Text();
    ~Text() override;

    float PreferredWidth();
    float PreferredWidth(std::string_view text);  // as this component would draw it in one go
    float PreferredHeight(float width);
    Vec2 PreferredSize(float width) override;

    // The laid-out text in the rectangle's units. Corners may be moved until it is laid out again.
    TextLayout& Layout();
    void Rebuild();  // flat again

    // Raised whenever a text was laid out anew, also by Rebuild.
    static Signal<Text*>& LaidOut();

    void Refresh() override;
    void Draw(Painter& painter) override;

private:
    TextRequest Request() const;
    TextLayout layout_;
    struct Key;
    std::unique_ptr<Key> key_;  // what the layout was made from
};

}  // namespace talmo
