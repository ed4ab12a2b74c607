/*
 * Fills the popup for one event: the event's number picks decoration, text style and extra content
 * from lists, and the colour's number picks the ground. Where a style or picture list has no entry
 * for the number, what was there stays.
 */
#include "app/guides/event_unlock_popup.h"

#include "app/localization/localize_font_data.h"
#include "app/localization/texts.h"
#include "engine/ui/style.h"

namespace talmo {

DESCRIBE(EventUnlockPopup)

void EventUnlockPopup::InitAndShow(EventName eventName, BackgroundColor bgColor, int levelUnlock) {
    OnShow();
    const std::size_t event = std::size_t(eventName), ground = std::size_t(bgColor);
    const Words name = ZeroZuzirizo_Shared::UpString(ReplacedAll(std::string(NameOf(eventName)), "_", " "));
    if (backgroundImage && ground < bgSprs.size()) backgroundImage->style = bgSprs[ground];
    if (title) title->text = name;
    if (decor && event < decorImages.size()) decor->sprite = decorImages[event];
    if (detailTmp) {
        detailTmp->text = ZeroZuzirizo_Popup::ReachLevel().With("{LEVEL}", levelUnlock).With("{EVENT_NAME}", name);
        if (event < fontMts.size()) detailTmp->style = LocalizeDataSource::fontDataSO().GetMaterialLocalizedOf(fontMts[event]);
    }
    // Goes through the whole list, so that what an earlier event showed is hidden again.
    for (std::size_t i = 0; i < eventContents.size(); ++i)
        if (eventContents[i]) eventContents[i]->SetActive(i == event);
}

}  // namespace talmo
