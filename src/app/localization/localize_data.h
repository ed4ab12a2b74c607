#pragma once
// Which language the player reads, kept on this device.
#include <string>

#include "engine/core/signal.h"

namespace talmo {

class LocalizeData {
public:
    static constexpr std::string_view LanguagePrefKey = "Language_Code";

    static void Init();  // the stored one, or else the device's
    static std::string LanguageName() { return current_.empty() ? "English" : current_; }
    static void ApplyNewLanguage(const std::string& language);  // by name: "German"

    // Texts on the screen have followed by themselves by then.
    static inline Signal<> OnChangedLanguageEvent;

private:
    static inline std::string current_;
};

}  // namespace talmo
