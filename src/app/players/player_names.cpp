/*
 * Cleans a name that a player has typed and decides whether he may have it. Accept judges the
 * result of Tidy, so a run of blanks counts as one character, and a refusal shows a toast and
 * returns nothing.
 */
#include "app/players/player_names.h"

#include "app/toasts/notify.h"
#include "foundation/text/characters.h"

namespace talmo {

std::string PlayerNames::Tidy(std::string_view text) {
    std::string name;
    for (text = Trim(text); !text.empty();) {
        const std::string_view character = NextCharacter(text);
        text.remove_prefix(character.size());
        if (!IsBlank(character)) {
            name += character;
        } else {
            // One space stands for the whole run. Trim has already taken the blanks at the end, so
            // the name can't end in one.
            name += ' ';
            text = SkipBlanks(text);
        }
    }
    return name;
}

// Compared in upper case, so "Player_12" is refused too.
bool PlayerNames::IsMadeUp(std::string_view name) { return UpperCase(std::string(name)).starts_with("PLAYER_"); }

std::optional<std::string> PlayerNames::Accept(std::string_view written) {
    constexpr int kShortest = 3, kLongest = 24;
    const std::string name = Tidy(written);
    const int length = CharacterCount(name);
    if (name.empty() || IsMadeUp(name)) Notify::Instance().ShowText("Invalid name!");
    else if (length < kShortest || length > kLongest) Notify::Instance().ShowText("Your name must be between 3 and 24 characters!");
    else return name;
    return {};
}

}  // namespace talmo
