#pragma once
// The player's language. Each file in content/languages is one, called by the file's name, which is what a device calls it:
//
//     code: ru
//     title: Русский      # what its speakers call it
//     plurals: ["*1 -*11", "*2 *3 *4 -*12 -*13 -*14"]
//     thousands: " "      # between them in a number: 12 086
//     terms:
//         0_Shared: {PLAY: Играть, N_LIVES: "{VALUE} {VALUE|жизнь|жизни|жизней}"}
//
// `plurals` tells which numbers each form of a counted word goes with, but for the last form, which takes all others: `1`
// is that number, `*1` any that ends so, and `-*11` none of these.
//
// English.yaml lists every term of the game; those of one event alone stand beside it in English/party.yaml, and so in each language.
// English words stand in where a language lacks them, and where the code says others.
// Texts for the player are Words (words.h), which find their way here.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/signal.h"

namespace talmo::Language {

struct Offered {
    std::string name, code, title;
    bool isMadeUp;  // for trying out the screens; no player chooses it
};
const std::vector<Offered>& All();  // by name
const Offered* Find(std::string_view name);

const Offered& Now();
void Set(const Offered& language);
Signal<>& OnChange();
int TimesChanged();

// None for a term that nobody has listed; a made-up language has them all.
std::optional<std::string> Translation(std::string_view term, std::string_view english);
std::string AllTexts();  // of the language now

bool IsListed(std::string_view term);
// From now on such a term is a fault, so that a test run finds those that are put together from data.
void ExpectListedTerms();
// The editor and developers' tools stay English: English.yaml names their files.
bool IsTranslated(std::string_view file);
inline constexpr std::string_view kUntranslated = "Untranslated/";  // the group of their terms

std::string_view ThousandsMark();  // what stands between thousands

// Which of so many forms a counted word takes beside the number.
std::size_t FormFor(std::int64_t number, std::size_t forms);

}  // namespace talmo::Language
