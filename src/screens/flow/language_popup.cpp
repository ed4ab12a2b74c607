/*
 * Lists the offered languages as rows and applies the one that is tapped. A row only reports its
 * name through a callback; the popup changes the language and then has every row compare itself
 * with the current one, which moves the tick. Rows are made at the first showing and kept for
 * later ones.
 */
#include "screens/flow/language_popup.h"

#include "app/localization/localize_data.h"
#include "engine/core/language.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

namespace talmo {

DESCRIBE(LanguageToggle)
DESCRIBE(LanguagePopup)

void LanguageToggle::OnClick() {
    IsSelecting = true;
    if (OnSelectedCallback) OnSelectedCallback(languageName);
}

void LanguageToggle::RefreshUI() {
    // Read from the language in force rather than from the tap, so rows that weren't tapped lose
    // their tick as well.
    IsSelecting = languageName == LocalizeData::LanguageName();
    if (notTickImg) notTickImg->SetActive(!IsSelecting);
    if (tickImg) tickImg->SetActive(IsSelecting);
}

void LanguagePopup::AddToggles(bool madeUp) {
    for (const Language::Offered& language : Language::All()) {
        if (language.isMadeUp && !madeUp) continue;
        auto* toggle = Instantiate(*rowTemplate, &scrollRect->content->Owner())->GetComponent<LanguageToggle>();
        toggle->languageName = language.name;
        toggle->title->text = language.title;
        toggle->OnSelectedCallback = [this](const std::string& name) { OnSelectedLanguage(name); };
        languageToggles.push_back(toggle);
    }
}

void LanguagePopup::ShowSample() {
    AddToggles(true);
    OnShow();
}

void LanguagePopup::OnShow() {
    InGamePopupBase::OnShow();
    // After ShowSample the list is already filled, so no second set is added. Made-up languages
    // are listed only while one of them is in use.
    if (languageToggles.empty()) AddToggles(Language::Now().isMadeUp);
    std::size_t selected = 0;
    for (std::size_t i = 0; i < languageToggles.size(); ++i) {
        languageToggles[i]->RefreshUI();
        if (languageToggles[i]->IsSelecting) selected = i;
    }
    Ui::LayOutNow(scrollRect->Owner());  // new rows have no place to scroll to yet
    // At least 1, so a single row doesn't divide by zero. Position 1 is the top: the second of
    // five rows gives 1 - 1/4 = 0.75.
    const std::size_t last = std::max<std::size_t>(languageToggles.size(), 2) - 1;
    scrollRect->SetVerticalPosition(1 - float(selected) / float(last));
}

void LanguagePopup::OnSelectedLanguage(const std::string& name) {
    if (LocalizeData::LanguageName() != name) LocalizeData::ApplyNewLanguage(name);
    for (LanguageToggle* toggle : languageToggles) toggle->RefreshUI();
}

}  // namespace talmo
