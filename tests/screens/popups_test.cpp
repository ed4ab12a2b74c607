// Popups around a level.
#include "../data/player_fixture.h"
#include "app/localization/localize_data.h"
#include "app/popups/popups_loader.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "screens/flow/language_popup.h"
#include "screens/flow/no_more_lives_popup.h"

namespace talmo {
namespace {

struct PopupsInALanguage : PlayerTest {
    // The chosen language is shared by the whole program, so English is put back even after a
    // failed expectation. Otherwise later tests would read translated texts.
    ~PopupsInALanguage() override { LocalizeData::ApplyNewLanguage("English"); }
};

TEST_F(PopupsInALanguage, TheListOfLanguagesOpensAtTheChosenOne) {
    for (const char* language : {"Vietnamese", "Japanese", "English"}) {
        LocalizeData::ApplyNewLanguage(language);
        auto& popup = Popups::Get<LanguagePopup>();
        popup.OnShow();
        Run(1);
        Rect& list = *Rect::Of(popup.scrollRect->Owner());
        for (LanguageToggle* toggle : popup.languageToggles) {
            if (!toggle->IsSelecting) continue;
            EXPECT_EQ(toggle->languageName, language);
            // The row is measured in the list's own coordinates, so both areas can be compared
            // directly. It has to lie wholly inside the view, as a row cut by an edge fails.
            const RectArea row = Rect::Of(toggle->Owner())->AreaIn(list), view = list.Area();
            EXPECT_TRUE(row.y >= view.y && row.Top() <= view.Top()) << language;
        }
        // The popup is released each round, so the next language doesn't begin with one that has
        // already scrolled.
        PopupsLoader::Instance().ReleaseAllPopups();
        Run(0.1);
    }
}

TEST_F(PopupsInALanguage, ThePriceOfLivesHasItsThousandsApart) {
    LocalizeData::ApplyNewLanguage("German");
    auto& popup = Popups::Get<NoMoreLivesPopup>();
    popup.ShowSample();
    // German groups thousands with a point, so this is one thousand, not one.
    EXPECT_EQ(popup.refillPriceTMP->text, "1.000");
}

}  // namespace
}  // namespace talmo
