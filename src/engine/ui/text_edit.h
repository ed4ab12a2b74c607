#pragma once
// What somebody writes: its letters, the cursor and what is selected. Knows nothing of the screen. The cursor steps over
// whole signs, since some emoji are written with several letters.
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace talmo {

class TextEdit {
public:
    enum class Reach { Sign, Word, All };
    enum class Way { Back, On };  // in the order of reading

    const std::u32string& Letters() const { return now_.letters; }
    std::string Text() const;
    std::size_t Caret() const { return now_.caret; }  // the letter before which it stands
    std::size_t SelectionStart() const { return std::min(now_.caret, now_.anchor); }
    std::size_t SelectionEnd() const { return std::max(now_.caret, now_.anchor); }
    bool HasSelection() const { return now_.caret != now_.anchor; }
    std::string Selected() const;

    // From outside: what was written before can't be brought back.
    void SetText(std::string_view text, int maxLength = 0);

    void MoveTo(std::size_t letter, bool selects = false);
    void Move(Way way, Reach reach, bool selects = false);
    void SelectAll() { Move(Way::Back, Reach::All), Move(Way::On, Reach::All, true); }
    void SelectWord();  // at the cursor

    // In place of what is selected; line breaks become blanks. What exceeds `maxLength` letters stays out, in whole signs.
    void Insert(std::string_view typed, int maxLength = 0);
    void Erase(Way way, Reach reach);  // what is selected, else what lies there
    void EndTyping() { isTyping_ = false; }  // what comes next is undone by itself
    void Undo() { GoTo(before_, after_); }
    void Redo() { GoTo(after_, before_); }

private:
    struct State {
        std::u32string letters;
        std::size_t caret = 0, anchor = 0;
    };
    std::size_t StopFrom(std::size_t letter, Way way, Reach reach) const;
    void Change(std::u32string letters, std::size_t caret);
    void GoTo(std::vector<State>& from, std::vector<State>& back);

    State now_;
    std::vector<State> before_, after_;  // after_: what was undone
    bool isTyping_ = false;  // letter by letter, which is undone together
    std::vector<std::size_t> stops_{0};
};

}  // namespace talmo
