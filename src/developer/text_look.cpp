/*
 * Measures the letters of the texts that show and names those that are cut, torn, too far out of
 * their place or shrunk too small. The constructor passes each showing text to LookAt, with what
 * `before` holds for it. LookAt notes its words and overhang in all_ and adds at most one fault.
 * The result of one look can be `before` for the next; entries are keyed by the text's address, so
 * both looks must meet the same living objects.
 */
#include "developer/text_look.h"

#include "engine/core/world.h"
#include "engine/picture/frame.h"
#include "engine/ui/canvas.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"

namespace talmo {
namespace {

constexpr float kSmallest = 20;  // units; a phone's screen is 1080 of them wide
constexpr float kPlay = 0.15f;   // letters may come so near to a neighbour, in shares of their size

bool Shows(const Text& text) {
    float alpha = text.color.a;
    // Groups above dim the text too: 0.5 of its own under groups of 0.4 and 0.4 leaves 0.08, which
    // counts as hidden.
    for (const GameObject* object = &text.Owner(); object; object = object->Parent())
        if (const Group* group = object->GetComponent<Group>()) alpha *= group->alpha;
    return text.enabled() && alpha > 0.1f && !text.text.empty();
}

struct Span {
    Vec2 low{1e9f}, high{-1e9f};
    void Add(Vec2 point) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    // The largest overhang on one side, negative if there is room on all of them: letters from 10
    // to 108 in a place from 0 to 100 give max(-10, 8) = 8.
    float OutOf(const Span& place) const {
        const Vec2 out = glm::max(place.low - low, high - place.high);
        return std::max(out.x, out.y);
    }
};

Span OnScreen(Rect& rect, const RectArea& area) {
    Span span;
    for (const Vec2 corner : {Vec2(area.x, area.y), Vec2(area.x, area.Top()), Vec2(area.Right(), area.y), Vec2(area.Right(), area.Top())})
        span.Add(rect.ToScreen(corner));
    return span;
}

// Its own rectangle; for a text that grows with its words, what it stands on.
Rect* PlaceOf(const Text& text) {
    Rect& own = text.GetRect();
    const auto* fit = text.GetComponent<FitContent>();
    if (own.Width() > 0 && !(fit && fit->width)) return &own;
    for (Rect* rect = own.ParentRect(); rect; rect = rect->ParentRect())
        if (rect->GetComponent<Box>() || rect->GetComponent<Image>()) return rect;
    return nullptr;
}

bool ScrollsAway(const Text& text) {
    for (const GameObject* object = &text.Owner(); object; object = object->Parent())
        if (object->GetComponent<Mask>()) return true;
    return false;
}

}  // namespace

TextLook::TextLook(const Texts& before) {
    for (Component* component : FindAll(Text::StaticType(), false)) {
        Text& text = static_cast<Text&>(*component);
        if (!Shows(text)) continue;
        const auto known = before.find(&text);
        LookAt(text, known == before.end() ? nullptr : &known->second);
    }
}

void TextLook::LookAt(Text& text, const Seen* before) {
    const TextLayout& layout = text.Layout();
    const RectArea letters = layout.Bounds();
    const Canvas* canvas = text.GetRect().GetRootCanvas();
    if (letters.width <= 0 || !canvas) return;
    const float scale = const_cast<Canvas*>(canvas)->Scale();
    const Span span = OnScreen(text.GetRect(), letters);
    Seen& seen = all_[&text];
    seen.words = text.text;
    if (Rect* place = PlaceOf(text)) seen.out = span.OutOf(OnScreen(*place, place->Area())) / scale;
    if (!ScrollsAway(text)) seen.out = std::max(seen.out, span.OutOf({Vec2(0), Frame::Size()}) / scale);
    const bool isPlayers = !text.tags;  // a name, a message
    // The text is in all_ by now, so a later look can compare with it even if it is not judged
    // here.
    if (isPlayers || (before && before->words == seen.words)) return;

    // With 10 units out in English and letters of 40, a translation may be 10 + 0.15 * 40 = 16
    // units out.
    const float mostOut = std::max(before ? before->out : 0, 0.f) + kPlay * layout.fontSize;
    std::string fault;
    if (!layout.complete && (before || text.overflow != TextOverflow::Dots)) fault = "is cut";  // long names are
    else if (layout.torn) fault = "has a torn word";
    else if (seen.out > mostOut) fault = "leaves its place by " + std::to_string(int(seen.out));
    else if (layout.fontSize < kSmallest && layout.fontSize < text.size) fault = "has letters of " + std::to_string(int(layout.fontSize));
    if (!fault.empty()) faults_.push_back("'" + seen.words + "' " + fault + ": " + text.Owner().Path());
}

}  // namespace talmo
