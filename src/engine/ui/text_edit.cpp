/*
 * Keeps a text as single letters with a cursor and an anchor, between which lies the selection.
 * Insert and Erase build the new letters on a copy and hand them to Change, which files the old
 * state for Undo. Undo and Redo are the same exchange with the two lists swapped. stops_ holds the
 * places where the cursor may stand and must be made anew whenever the letters change, before
 * MoveTo searches it.
 */
#include "engine/ui/text_edit.h"

#include <algorithm>

#include "engine/ui/font.h"
#include "engine/ui/rich_text.h"

namespace talmo {
namespace {

constexpr std::size_t kMostUndone = 100;

// Beyond ASCII everything counts as part of a word, emoji too, except the no-break space, the
// block of general punctuation and the first three CJK signs.
bool IsOfWord(char32_t c) {
    if (c < 0x80) return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_';
    // Both lie within the punctuation range excluded below, so they have to be let in first.
    const bool joins = c == 0x200C || c == 0x200D;  // parts of one sign
    return joins || !(c == 0xA0 || (c >= 0x2000 && c < 0x2070) || (c >= 0x3000 && c < 0x3003));
}

// An emoji of three letters followed by "a" gives 0, 3 and 4. The end is a stop as well, since the
// cursor can stand behind the last sign.
std::vector<std::size_t> StopsOf(std::u32string_view letters) {
    std::vector<std::size_t> stops = Fonts::SignStarts(letters);
    stops.push_back(letters.size());
    return stops;
}

std::u32string Cut(std::u32string letters, std::size_t longest) {
    if (letters.size() <= longest) return letters;
    const std::vector<std::size_t> stops = StopsOf(letters);
    // The last stop that isn't beyond the limit. With stops 0, 3 and 4, a limit of 2 leaves
    // nothing and one of 3 keeps the emoji.
    letters.resize(*std::prev(std::upper_bound(stops.begin(), stops.end(), longest)));
    return letters;
}

}  // namespace

std::string TextEdit::Text() const { return LettersToUtf8(now_.letters); }

std::string TextEdit::Selected() const {
    return LettersToUtf8(std::u32string_view(now_.letters).substr(SelectionStart(), SelectionEnd() - SelectionStart()));
}

void TextEdit::SetText(std::string_view text, int maxLength) {
    now_.letters = Utf8ToLetters(text);
    if (maxLength > 0) now_.letters = Cut(std::move(now_.letters), std::size_t(maxLength));
    stops_ = StopsOf(now_.letters);
    before_.clear();
    after_.clear();
    isTyping_ = false;
    // The cursor stays where it was as far as the new text allows: from 8 it goes to 5 in a text
    // of 5 letters. The selection is dropped.
    MoveTo(now_.caret);
}

// Goes back to the nearest stop at or before the letter, and to the end for a number that is too
// large. With `selects` the anchor stays. Ending the typing here makes letters typed after a move
// an undo step of their own.
void TextEdit::MoveTo(std::size_t letter, bool selects) {
    now_.caret = *std::prev(std::upper_bound(stops_.begin(), stops_.end(), letter));
    if (!selects) now_.anchor = now_.caret;
    isTyping_ = false;
}

std::size_t TextEdit::StopFrom(std::size_t letter, Way way, Reach reach) const {
    const std::u32string& letters = now_.letters;
    if (reach == Reach::All) return way == Way::On ? letters.size() : 0;
    if (reach == Reach::Sign) {
        if (way == Way::On) {
            const auto next = std::upper_bound(stops_.begin(), stops_.end(), letter);
            return next == stops_.end() ? letters.size() : *next;
        }
        const auto here = std::lower_bound(stops_.begin(), stops_.end(), letter);
        return here == stops_.begin() ? 0 : *std::prev(here);
    }
    // Over what lies between the words, then over one of them.
    for (const bool ofWord : {false, true}) {
        // In "one  two", going on from 3 passes the blanks to 5 and then the word to 8; going back
        // from 5 passes them to 3 and then reaches 0.
        if (way == Way::On) while (letter < letters.size() && IsOfWord(letters[letter]) == ofWord) ++letter;
        else while (letter > 0 && IsOfWord(letters[letter - 1]) == ofWord) --letter;
    }
    return letter;
}

void TextEdit::Move(Way way, Reach reach, bool selects) {
    // Without selecting further, a step leaves what is selected at its end.
    if (!selects && HasSelection() && reach == Reach::Sign) return MoveTo(way == Way::On ? SelectionEnd() : SelectionStart());
    MoveTo(StopFrom(now_.caret, way, reach), selects);
}

void TextEdit::SelectWord() {
    const std::u32string& letters = now_.letters;
    std::size_t start = now_.caret, end = start;
    while (start > 0 && IsOfWord(letters[start - 1])) --start;
    while (end < letters.size() && IsOfWord(letters[end])) ++end;
    // The first call sets the anchor, the second leaves it there. Between two blanks both places
    // are the same and nothing is selected.
    MoveTo(start);
    MoveTo(end, true);
}

void TextEdit::Insert(std::string_view typed, int maxLength) {
    std::u32string added = Utf8ToLetters(typed);
    for (char32_t& c : added)
        if (c == '\n' || c == '\t' || c == 0x2028 || c == 0x2029) c = ' ';
    // Has to follow the replacement above, or line breaks and tabs would vanish instead of
    // becoming blanks. A carriage return does vanish, so "\r\n" leaves one blank.
    std::erase_if(added, [](char32_t c) { return c < ' ' || c == 0x7F; });
    const std::size_t start = SelectionStart(), end = SelectionEnd();
    const std::size_t rest = now_.letters.size() - (end - start);
    // What is selected makes room: of 8 letters with 3 selected 5 remain, so a limit of 10 lets 5
    // more in. The comparison keeps the unsigned subtraction from going below zero.
    if (maxLength > 0) added = Cut(std::move(added), std::size_t(maxLength) > rest ? std::size_t(maxLength) - rest : 0);
    if (added.empty()) return;  // what is selected isn't lost for nothing
    std::u32string letters = now_.letters;
    letters.replace(start, end - start, added);
    // Must be read before Change, whose MoveTo clears isTyping_.
    const bool goesOn = isTyping_ && start == end;
    Change(std::move(letters), start + added.size());
    if (goesOn) before_.pop_back();  // the state before the first letter stays the one to go back to
    isTyping_ = true;
}

void TextEdit::Erase(Way way, Reach reach) {
    std::size_t start = SelectionStart(), end = SelectionEnd();
    // Without a selection the end that lies in the given direction is moved; with one, direction
    // and reach play no part. At the edge of the text nothing is left to erase and no undo step
    // arises.
    if (start == end) (way == Way::On ? end : start) = StopFrom(now_.caret, way, reach);
    if (start == end) return;
    std::u32string letters = now_.letters;
    letters.erase(start, end - start);
    Change(std::move(letters), start);
}

// now_ is moved away at once, so `letters` must be a string of its own. A new change makes what
// was undone unreachable, hence the clearing of after_.
void TextEdit::Change(std::u32string letters, std::size_t caret) {
    before_.push_back(std::move(now_));
    after_.clear();
    if (before_.size() > kMostUndone) before_.erase(before_.begin());
    now_ = {std::move(letters), caret, caret};
    stops_ = StopsOf(now_.letters);
    MoveTo(caret);
}

// States carry cursor and anchor, so the selection comes back with the letters. With nothing to go
// back to, the call has no effect.
void TextEdit::GoTo(std::vector<State>& from, std::vector<State>& back) {
    if (from.empty()) return;
    back.push_back(std::exchange(now_, std::move(from.back())));
    from.pop_back();
    stops_ = StopsOf(now_.letters);
    isTyping_ = false;
}

}  // namespace talmo
