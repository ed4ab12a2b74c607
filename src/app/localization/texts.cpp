/*
 * Makes terms for the language tables out of strings known only at run time, and keeps the given
 * string as the English words. Most functions put a prefix before the capitals; toasts also lose
 * their line breaks and get underscores for spaces. Refusal takes a number out of a message first,
 * so that one entry can serve for many numbers.
 */
#include "app/localization/texts.h"

#include <regex>

#include "engine/core/language.h"
#include "engine/core/trace.h"
#include "foundation/text/characters.h"

namespace talmo {
namespace {

Words InCapitals(std::string_view prefix, const std::string& text) {
    // Spaces stay: "Big Sale" under 1_Shop/ becomes 1_Shop/BIG SALE.
    return Words::Of(std::string(prefix) + UpperCase(text), text);
}

std::string Without(std::string text, std::initializer_list<std::string_view> parts) {
    for (std::string_view part : parts) text = ReplacedAll(text, part, "");
    return text;
}

std::string ToastTerm(const std::string& text) {
    // Breaks go first, because the spaces in "< br >" would otherwise turn into underscores and
    // the pattern would no longer match.
    return std::string(ZeroZuzirizo_Toast::Prefix) + UpperCase(ReplacedAll(Without(text, {"<br>", "< br >"}), " ", "_"));
}

}  // namespace

Words ZeroZuzirizo_Shared::UpString(const std::string& text) { return InCapitals(Prefix, text); }
Words ZeroZuzirizo_Shop::FreeDom(const std::string& text) { return InCapitals(Prefix, text); }
Words ZeroZuzirizo_LeaderBoard::FreeDom(const std::string& text) { return InCapitals(Prefix, text); }
Words ZeroZuzirizo_Team::TypeTeam(const std::string& status) { return InCapitals(Prefix, UpperCase(status)); }
Words ZeroZuzirizo_Team::RoleName(const std::string& roleName) { return InCapitals(Prefix, roleName); }

Words ZeroZuzirizo_Inventory::ThemeName(const std::string& nameTheme) {
    // Only spaces and ampersands go, and the case stays: "Sea & Sand" becomes THEME_SeaSand.
    return Words::Of("5_Inventory/THEME_" + Without(nameTheme, {" ", "&"}), nameTheme);
}

Words ZeroZuzirizo_Toast::UpStringToast(const std::string& text) {
    const std::string term = ToastTerm(text);
    Log::Trace(term);
    return Words::Of(term, text);
}

Words ZeroZuzirizo_Toast::Refusal(const std::string& message) {
    static const std::regex number("[0-9]+");
    // Only the first number is replaced: "Win 3 of 5" becomes "Win {VALUE} of 5". The placeholder
    // is in capitals already, so ToastTerm leaves it intact.
    const std::string pattern = std::regex_replace(message, number, "{VALUE}", std::regex_constants::format_first_only);
    std::smatch found;
    // Without a number, or without an entry for the pattern, the whole message serves as its own
    // term.
    if (!Language::IsListed(ToastTerm(pattern)) || !std::regex_search(message, found, number)) return UpStringToast(message);
    return UpStringToast(pattern).With("{VALUE}", found.str());
}

// An empty translation stays empty here.
Words ZeroZuzirizo_Toast::UserNotFoundToast(const std::string& value) {
    // The value is captured by copy, as the function may run after this call has returned.
    return Words::Made([value] {
        constexpr std::string_view kPlace = "{nameOrIDInput.text}";
        const auto found = Language::Translation(
            "8_Toast/USER_NOT_FOUND", "User with name or ID <color=yellow>{nameOrIDInput.text}</color> not found!");
        return found ? ReplacedAll(*found, kPlace, value)
                     : "User with name or ID <color=yellow>" + value + "</color> not found!";
    });
}

std::string StringExtensions::CamelCaseToNormal(std::string_view input) {
    std::string normal;
    for (std::size_t i = 0; i < input.size(); ++i) {
        // The casts matter for bytes of UTF-8 letters, which may be negative as char and are then
        // not allowed here. A digit starts no new word: "Level5Up" stays as it is.
        if (i > 0 && std::islower(static_cast<unsigned char>(input[i - 1])) && std::isupper(static_cast<unsigned char>(input[i])))
            normal += ' ';
        normal += input[i];
    }
    return std::string(Trim(normal));
}

}  // namespace talmo
