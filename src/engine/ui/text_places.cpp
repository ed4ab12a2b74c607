/*
 * Gives each written letter a stretch on its label's lines and answers questions about the cursor
 * from that. The constructor reads the label's layout once; CursorAt turns a letter's number into
 * a place, LetterAt turns a place into a number, and LetterBeyond combines the two to move between
 * lines. A cursor's number runs from 0 to the count of letters, as it stands between them. After
 * changes to the label the places have to be built anew.
 */
#include "engine/ui/text_places.h"

#include "engine/ui/font.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/text.h"

namespace talmo {

float TextPlaces::Letter::Low() const { return baseline - Fonts::Line().descent * size; }
float TextPlaces::Letter::High() const { return baseline + Fonts::Line().ascent * size; }

TextPlaces::TextPlaces(Text& label, const std::u32string& written) : label_(label), letters_(written.size()) {
    const std::size_t count = written.size();
    const std::vector<signed char> levels = Fonts::Directions(written);
    beginsRight_ = Fonts::BeginsRight(levels);
    std::vector<bool> begins(count);  // a sign of its own; the letters after it share its width
    const std::vector<std::size_t> shown = ShownLetters(label.text);
    for (const TextCharacter& drawn : label.Layout().characters) {
        // The layout counts letters without tags, so its numbers are translated into those of the
        // written text. What has no counterpart gets `count` and is passed over.
        const std::size_t index = drawn.index < int(shown.size()) ? shown[std::size_t(drawn.index)] : count;
        if (index >= count) continue;
        Letter& letter = letters_[index];
        const float right = drawn.left + drawn.advance;
        // Several glyphs may belong to one letter; its stretch then covers them all.
        letter = begins[index]
                     ? Letter{std::min(letter.from, drawn.left), std::max(letter.to, right), drawn.baseline, drawn.size}
                     : Letter{drawn.left, right, drawn.baseline, drawn.size};
        begins[index] = true;
    }
    for (std::size_t first = 0, end; first < count; first = end) {
        end = first + 1;
        // Such a blank gets no width and stays on the line of the letter before it.
        if (!begins[first] && first > 0) {  // the blank at a line's end isn't drawn
            const Letter& before = letters_[first - 1];
            letters_[first] = {before.to, before.to, before.baseline, before.size};
            continue;
        }
        while (end < count && !begins[end] && written[end] != U' ') ++end;
        Letter whole = letters_[first];
        // From here `from` is the right edge for letters read from right to left, and the step
        // below turns negative.
        if (!levels.empty() && levels[first] % 2 == 1) std::swap(whole.from, whole.to);
        // Letters drawn as one sign share its width equally: three of them on 30 units get 10
        // each.
        const float step = (whole.to - whole.from) / float(end - first);
        for (std::size_t i = first; i < end; ++i) {
            const float from = whole.from + step * float(i - first);
            letters_[i] = {from, from + step, whole.baseline, whole.size};
        }
    }
}

// Behind the letter before it, which was written last; at a line's start before the next one.
TextPlaces::Cursor TextPlaces::CursorAt(std::size_t letter) const {
    // Without letters there is nothing to stand beside, so the place comes from the label's area,
    // size and alignment.
    if (letters_.empty()) {
        const RectArea room = label_.GetRect().Area();
        const float half = Fonts::Line().Height() * label_.size / 2;
        const float middle = label_.anchor == TextAnchor::Top ? room.Top() - half : room.Center().y;
        const float share = label_.align == TextAlign::Right ? 1 : label_.align == TextAlign::Center ? 0.5f : 0;
        return {room.x + room.width * share, middle - half, middle + half};
    }
    letter = std::min(letter, letters_.size());
    // A change of baseline marks a new line. There the cursor stands before the line's first
    // letter, not behind the last one above.
    const bool isAtStart = letter == 0 || (letter < letters_.size() && letters_[letter].baseline != letters_[letter - 1].baseline);
    const Letter& beside = letters_[isAtStart ? letter : letter - 1];
    return {isAtStart ? beside.from : beside.to, beside.Low(), beside.High()};
}

std::size_t TextPlaces::LetterAt(Vec2 at) const {
    if (letters_.empty()) return 0;
    const auto away = [&](const Letter& letter) { return std::abs((letter.Low() + letter.High()) / 2 - at.y); };
    // The line whose middle is nearest in height, even if the point lies above or below all of
    // them.
    const float line = std::ranges::min(letters_, {}, away).baseline;
    float left = 1e30f;
    std::size_t first = letters_.size(), end = 0;
    for (std::size_t i = 0; i < letters_.size(); ++i) {
        const auto [from, to, baseline, size] = letters_[i];
        const float low = std::min(from, to), high = std::max(from, to);
        // Letters without width can't be hit.
        if (baseline != line || low == high) continue;
        // The nearer edge decides: on letter 3 from 10 to 20, an x of 12 gives 3 and one of 18
        // gives 4. As `from` is where reading begins, this holds in both directions.
        if (at.x >= low && at.x < high) return std::abs(at.x - from) < std::abs(at.x - to) ? i : i + 1;
        left = std::min(left, low);
        first = std::min(first, i);
        end = i + 1;
    }
    // Left of a text that begins on the left is the line's start, right of it its end; for one
    // that begins on the right it is the other way round.
    return (at.x < left) == beginsRight_ ? end : first;  // beside the line
}

// Above the first line lies the text's start, below the last one its end.
std::size_t TextPlaces::LetterBeyond(std::size_t letter, int up) const {
    // Aims one line height per step from the cursor's middle and keeps its x.
    const Cursor at = CursorAt(letter);
    const float height = at.high - at.low, wanted = (at.low + at.high) / 2 + height * float(up);
    if (letters_.empty() || wanted > letters_.front().High()) return 0;
    return wanted < letters_.back().Low() ? letters_.size() : LetterAt({at.x, wanted});
}

}  // namespace talmo
