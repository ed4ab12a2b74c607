/*
 * Makes texts for the player that can be made again when the language changes. Made runs a
 * function, then keeps it in a recipe with its result and the language's change count; Follow
 * compares both to decide whether to run it again. Of and With build on Made, and reading from a
 * template reaches them through FromFile, which works out the term. While a WordsFile lives,
 * fileNow points to it, and each term read is reported through WordsRead::Event.
 */
#include "engine/core/words.h"

#include <charconv>
#include <optional>
#include <ostream>

#include "engine/core/language.h"
#include "engine/core/value.h"
#include "engine/core/words_read.h"

namespace talmo {
namespace {

// The innermost WordsFile alive, or null when words are read outside of any.
const WordsFile* fileNow = nullptr;

// Two letters side by side, outside of tags.
bool HoldsWord(std::string_view text) {
    bool afterLetter = false;
    for (std::size_t at = 0; at < text.size(); ++at) {
        // A tag also parts the letters around it. A '<' that is never closed counts as an ordinary
        // character.
        if (const std::size_t end = text[at] == '<' ? text.find('>', at) : text.npos; end != text.npos) {
            at = end;
            afterLetter = false;
            continue;
        }
        if (afterLetter && std::isalpha(static_cast<unsigned char>(text[at]))) return true;
        afterLetter = std::isalpha(static_cast<unsigned char>(text[at]));
    }
    return false;
}

Words FromFile(std::string term, const std::string& english, int line) {
    if (fileNow) WordsRead::Event().Raise({term, english, fileNow->name, line});
    return Words::Of(std::move(term), english);
}

// "2,000", with what the language puts between thousands.
Words NumberFromFile(const std::string& english) {
    return Words::Made([english] { return ReplacedAll(english, ",", Language::ThousandsMark()); });
}

Words FromFile(const std::string& english, int line) {
    // Must come before the test for words, which would hand "2,000" back as fixed text.
    if (english.find(',') != english.npos && english.find_first_not_of("0123456789,") == english.npos) return NumberFromFile(english);
    if (!HoldsWord(english)) return english;
    std::string term(fileNow && !fileNow->isTranslated ? Language::kUntranslated : "0_Shared/");
    for (const unsigned char c : english) term += char(std::toupper(c));
    return FromFile(std::move(term), english, line);
}

// "3,000", as the language writes it, and "<b>12</b>" count too.
std::optional<std::int64_t> NumberIn(std::string_view value) {
    const std::string_view mark = Language::ThousandsMark();
    std::string digits;
    for (std::size_t at = 0; at < value.size(); ++at) {
        if (const std::size_t end = value[at] == '<' ? value.find('>', at) : value.npos; end != value.npos) at = end;
        else if (std::isdigit(static_cast<unsigned char>(value[at]))) digits += value[at];
        else if (value.substr(at).starts_with(mark)) at += mark.size() - 1;
        else return {};
    }
    // No digits at all, or more than 64 bits can hold, make from_chars fail and give no number. A
    // minus sign or a decimal point has already ended the loop above, unless it is the thousands
    // mark.
    std::int64_t number;
    const auto read = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return read.ec == std::errc() ? std::optional(number) : std::nullopt;
}

// "{VALUE|level|levels}" for the place "{VALUE}".
std::string WithForms(std::string text, std::string_view place, std::string_view value) {
    if (!place.ends_with('}')) return text;
    // The place "{VALUE}" becomes the start "{VALUE|", so a plain "{VALUE}" is left for
    // ReplacedAll to fill.
    const std::string start = std::string(place.substr(0, place.size() - 1)) + '|';
    for (std::size_t at = 0; (at = text.find(start, at)) != text.npos;) {
        const std::size_t first = at + start.size(), end = text.find('}', first);
        if (end == text.npos) break;
        std::vector<std::string> forms(1);
        for (std::size_t i = first; i < end; ++i) {
            if (text[i] == '|') forms.emplace_back();
            else forms.back() += text[i];
        }
        const std::optional<std::int64_t> number = NumberIn(value);
        // FormFor must answer below the number of forms. A value that is no number takes the last
        // form.
        const std::string& form = number ? forms[Language::FormFor(*number, forms.size())] : forms.back();
        text.replace(at, end + 1 - at, form);
        at += form.size();
    }
    return text;
}

}  // namespace

std::string ReplacedAll(std::string text, std::string_view from, std::string_view to) {
    // Goes on behind what it put in, so a `to` that contains `from` is not replaced again: "a" to
    // "aa" turns "aba" into "aabaa".
    for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
    return text;
}

Words Words::Of(std::string term, std::string english) {
    return Made([term = std::move(term), english = std::move(english)] {
        // An empty translation counts as a missing one, so the English shows and not a blank.
        const std::optional<std::string> found = Language::Translation(term, english);
        return found && !found->empty() ? *found : english;
    });
}

Words Words::Made(std::function<std::string()> make) {
    std::string made = make();
    Words words(made);
    words.recipe_ = std::make_shared<Recipe>(std::move(make), std::move(made), Language::TimesChanged());
    return words;
}

Words Words::With(std::string place, Words value) const {
    // Holds copies of both texts and brings them up to date at each run, so a value that is itself
    // translated changes along with the sentence around it. The lambda is mutable because Follow
    // alters those copies.
    return Made([text = *this, place = std::move(place), value = std::move(value)]() mutable {
        text.Follow();
        value.Follow();
        return ReplacedAll(WithForms(text, place, value), place, value);
    });
}

void Words::Follow() {
    if (!recipe_ || recipe_->timesChanged == Language::TimesChanged()) return;
    // Made gets its own copy of the function, as this assignment lets go of the recipe that holds
    // it. A text that was changed in place, say by +=, no longer equals `made` and stays as it is
    // from then on.
    if (*this == recipe_->made) *this = Made(recipe_->make);
    else recipe_.reset();  // somebody wrote on it
}

void PrintTo(const Words& words, std::ostream* out) { *out << '"' << static_cast<const std::string&>(words) << '"'; }

Type DescribeType(Words*) {
    Type type = detail::Basic<Words>(Kind::Custom, "text");
    // Writes only the text as it stands now; the term is not written with it.
    type.write = [](const void* words) { return Value(std::string_view(*static_cast<const Words*>(words))); };
    type.read = [](void* words, const Value& from) {
        Words& into = *static_cast<Words*>(words);
        if (from.IsNull()) {
            into = {};
        } else if (from.IsText()) {
            into = FromFile(from.Text(), from.line);
        } else if (from.IsMap() && from.Members().Count() == 1) {
            const auto& [term, english] = from.Members().Entries().front();
            // An empty term marks a text that is to stay as written: it gets no recipe and is not
            // reported.
            into = term.empty() ? Words(english.AsText()) : FromFile(term, english.AsText(), from.line);
        } else {
            return false;
        }
        return true;
    };
    return type;
}

Signal<const WordsRead&>& WordsRead::Event() {
    static Signal<const WordsRead&> event;
    return event;
}

// Files can nest: each keeps the one before it and puts it back at its end, so they must end in
// the reverse order of their start.
WordsFile::WordsFile(std::string_view file)
    : name(file), isTranslated(Language::IsTranslated(file)), before_(std::exchange(fileNow, this)) {}
WordsFile::~WordsFile() { fileNow = before_; }

}  // namespace talmo
