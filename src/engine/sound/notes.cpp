/*
 * Turns a text of notes into timed notes in one pass from left to right. A reader keeps its place
 * in the text and the steps passed so far; words, rests and bracketed groups move both on, and a
 * start time is the steps passed times the step length. A word that cannot be read throws, so no
 * half-finished list is returned.
 */
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/sound/recipe.h"

namespace talmo {
namespace {

float Frequency(std::string_view name) {
    if (name == "x") return 440;  // for instruments without a pitch
    constexpr int kHalfTones[] = {9, 11, 0, 2, 4, 5, 7};  // A to G above C
    std::size_t at = 1;
    if (name.size() < 2 || name[0] < 'A' || name[0] > 'G') throw std::invalid_argument(std::string(name));
    int key = kHalfTones[name[0] - 'A'];
    if (name[at] == '#') ++key, ++at;
    else if (name[at] == 'b') --key, ++at;
    // Exactly one digit must be left. For "C#" the length check fails first, so nothing is read
    // past the end.
    if (at + 1 != name.size() || name[at] < '0' || name[at] > '9')
        throw std::invalid_argument(std::string(name));
    // Counts keys so that A4 is 69: 9 for A plus 12 * 5, which gives 440 Hz. C4 comes to 60, and
    // Cb4 to 59, the key of B3.
    key += 12 * (name[at] - '0' + 1);
    return 440 * std::exp2((key - 69) / 12.0f);
}

// Reads the number behind `mark`, which is cut from the word.
float Suffix(std::string_view& word, char mark, float otherwise) {
    std::size_t at = word.rfind(mark);
    if (at == std::string_view::npos) return otherwise;
    float number = 0;
    auto [end, error] = std::from_chars(word.data() + at + 1, word.data() + word.size(), number);
    // The number must reach the end of the word, so C4:2+E4 throws: behind the colon stands 2+E4.
    if (error != std::errc() || end != word.data() + word.size())
        throw std::invalid_argument(std::string(word));
    word = word.substr(0, at);
    return number;
}

class Reader {
public:
    Reader(std::string_view text, float step) : text_(text), step_(step) {}

    std::vector<Note> ReadAll(float& end) {
        std::vector<Note> notes;
        ReadGroup(notes);
        // ReadGroup also stops at a bracket that no group opened, which leaves text over here.
        if (at_ < text_.size()) throw std::invalid_argument("]");
        end = steps_ * step_;
        return notes;
    }

private:
    void ReadGroup(std::vector<Note>& notes) {
        while (at_ < text_.size() && text_[at_] != ']') {
            if (std::string_view(" \n|").find(text_[at_]) != std::string_view::npos) {
                ++at_;
            } else if (text_[at_] == '[') {
                ReadRepeated(notes);
            } else {
                std::size_t end = std::min(text_.find_first_of(" \n|[]", at_), text_.size());
                ReadWord(text_.substr(at_, end - at_), notes);
                at_ = end;
            }
        }
    }

    void ReadRepeated(std::vector<Note>& notes) {
        std::size_t start = ++at_;
        std::size_t first = notes.size();
        float before = steps_;
        ReadGroup(notes);
        if (at_ >= text_.size()) throw std::invalid_argument(std::string(text_.substr(start - 1)));
        std::string_view count =
            text_.substr(at_, std::min(text_.find_first_of(" \n|", at_), text_.size()) - at_);
        at_ += count.size();
        float times = Suffix(count, 'x', 1);
        // A copy, because push_back below may move the storage of notes.
        std::vector<Note> group(notes.begin() + first, notes.end());
        float length = steps_ - before;
        // The group has been read once already, so i starts at 1. For [C5 E5]x3 at step 0 the
        // length is 2: the copies move by 2 and 4 steps, and steps_ ends at 6.
        for (int i = 1; i < int(times); ++i, steps_ += length)
            for (Note note : group) {
                note.start += i * length * step_;
                notes.push_back(note);
            }
    }

    void ReadWord(std::string_view word, std::vector<Note>& notes) {
        Note note{steps_ * step_, 0, 0, 1};
        // The strength is cut first and so must stand last: C4:4*0.5 is read, C4*0.5:4 throws.
        // Both suffixes hold for the whole chord.
        note.strength = Suffix(word, '*', 1);
        float steps = Suffix(word, ':', 1);
        note.length = steps * step_;
        steps_ += steps;
        if (word == ".") return;
        while (true) {
            std::size_t end = word.find('+');
            note.frequency = Frequency(word.substr(0, end));
            notes.push_back(note);
            if (end == std::string_view::npos) break;
            word.remove_prefix(end + 1);
        }
    }

    std::string_view text_;
    float step_;
    std::size_t at_ = 0;
    float steps_ = 0;
};

}  // namespace

std::vector<Note> ReadNotes(std::string_view text, float step, float& end) {
    return Reader(text, step).ReadAll(end);
}

}  // namespace talmo
