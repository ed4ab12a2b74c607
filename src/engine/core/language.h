#pragma once
// The player's language. Each file in content/languages is one, called by the file's name:
//
//     code: de
//     title: Deutsch      # what its speakers call it
//     terms:
//         0_Shared: {PLAY: Spielen, LEVEL_N: "Level {value}"}
//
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

// None where the language doesn't have the term; a made-up one has them all.
std::optional<std::string> Translation(std::string_view term, std::string_view english);

}  // namespace talmo::Language
