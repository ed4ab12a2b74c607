/*
 * Keeps the name of the player's language and applies it to the engine. Init settles it from the
 * stored name, the device or English, in that order; ApplyNewLanguage changes it later. Scripts
 * read it through a state value and change it through a step.
 */
#include "app/localization/localize_data.h"

#include "data/sdk/f_device_info_repo.h"
#include "engine/core/files.h"
#include "engine/core/language.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"

namespace talmo {
namespace {

constexpr std::string_view kTag = "<color=green>[LOCALIZE]</color> ";

const StateValue language("language", [] { return Value(Language::Now().name); });

const ScriptStep choose("language $name", [](ScriptWords words) -> Task {
    // An unknown name has to stop the script here, since ApplyNewLanguage would just log it and
    // return.
    if (!Language::Find(words.Text(0))) throw ScriptFailure("content/languages has no such file");
    LocalizeData::ApplyNewLanguage(words.Text(0));
    co_return;
});

}  // namespace

void LocalizeData::Init() {
    current_ = Preferences::GetText(LanguagePrefKey);
    if (current_.empty()) {
        current_ = FDeviceInfoRepo::Language();
        Log::Info(std::string(kTag) + "Init language: " + current_);
        if (!Language::Find(current_)) {
            current_ = "English";
            Log::Info(std::string(kTag) + "Init language failed... Use English as default instead!");
        }
        // The fallback is stored too, so the next start doesn't ask the device again.
        Preferences::SetText(LanguagePrefKey, current_);
    }
    if (const Language::Offered* stored = Language::Find(current_)) Language::Set(*stored);
}

void LocalizeData::ApplyNewLanguage(const std::string& language) {
    const Language::Offered* offered = Language::Find(language);
    if (!offered) return Log::Error("Not supported " + language + "!");
    // Compared before current_ is overwritten, or no change would ever be seen.
    const bool changes = current_ != language;
    current_ = language;
    Language::Set(*offered);
    Preferences::SetText(LanguagePrefKey, language);
    // Raised last, so that listeners find the new language set and stored. Choosing the current
    // language again raises nothing.
    if (changes) OnChangedLanguageEvent.RaiseGuarded();
}

}  // namespace talmo
