#include "engine/core/words.h"

#include <algorithm>
#include <ostream>

#include "engine/core/language.h"
#include "engine/core/value.h"

namespace talmo {
namespace {

constexpr std::string_view kShared = "0_Shared/";

Words FromTemplate(const std::string& english) {
    const auto isLetter = [](unsigned char c) { return std::isalpha(c); };
    if (std::none_of(english.begin(), english.end(), isLetter)) return english;
    std::string term(kShared);
    for (const unsigned char c : english) term += char(std::toupper(c));
    return Words::Of(term, english);
}

}  // namespace

std::string ReplacedAll(std::string text, std::string_view from, std::string_view to) {
    for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
    return text;
}

Words Words::Of(std::string term, std::string english) {
    return Made([term = std::move(term), english = std::move(english)] {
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
    return Made([text = *this, place = std::move(place), value = std::move(value)]() mutable {
        text.Follow();
        value.Follow();
        return ReplacedAll(text, place, value);
    });
}

void Words::Follow() {
    if (!recipe_ || recipe_->timesChanged == Language::TimesChanged()) return;
    if (*this == recipe_->made) *this = Made(recipe_->make);
    else recipe_.reset();  // somebody wrote on it
}

void PrintTo(const Words& words, std::ostream* out) { *out << '"' << static_cast<const std::string&>(words) << '"'; }

Type DescribeType(Words*) {
    Type type = detail::Basic<Words>(Kind::Custom, "text");
    type.write = [](const void* words) { return Value(std::string_view(*static_cast<const Words*>(words))); };
    type.read = [](void* words, const Value& from) {
        Words& into = *static_cast<Words*>(words);
        if (from.IsNull()) {
            into = {};
        } else if (from.IsText()) {
            into = FromTemplate(from.Text());
        } else if (from.IsMap() && from.Members().Count() == 1) {
            const auto& [term, english] = from.Members().Entries().front();
            into = term.empty() ? Words(english.AsText()) : Words::Of(term, english.AsText());
        } else {
            return false;
        }
        return true;
    };
    return type;
}

}  // namespace talmo
