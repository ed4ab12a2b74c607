/*
 * Declares the language popup and its rows, which are tied together by a callback, so a row needs
 * to know nothing of the popup.
 */
#pragma once
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class Button;
class ScrollView;
class Text;

// One language, in its own words.
class LanguageToggle : public Component {
    COMPONENT(LanguageToggle, Component);
    // Matched against the current language's name, so it has to be the internal name, not the
    // title on show.
    FIELD(std::string, languageName);
    FIELD(Ref<Text>, title);
    FIELD(Ref<GameObject>, notTickImg);
    FIELD(Ref<GameObject>, tickImg);

    // Set by a tap and settled again by RefreshUI; OnShow reads it to find the row to scroll to.
    bool IsSelecting = false;
    std::function<void(const std::string& languageName)> OnSelectedCallback;

    void OnClick();
    void RefreshUI();
    OPERATION(OnClick);
};

class LanguagePopup : public InGamePopupBase {
    COMPONENT(LanguagePopup, InGamePopupBase);
    static constexpr std::string_view File = "Language Popup";
    FIELD(Ref<GameObject>, rowTemplate);
    FIELD(Ref<ScrollView>, scrollRect);
    FIELD(std::vector<Ref<LanguageToggle>>, languageToggles);  // one a language that is offered

    void OnShow() override;
    void ShowSample() override;  // with the made-up ones

private:
    // Adds to the rows that exist and clears none, so it is meant for an empty list.
    void AddToggles(bool madeUp);
    void OnSelectedLanguage(const std::string& name);
};

}  // namespace talmo
