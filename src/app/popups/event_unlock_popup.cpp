/*
 * Opens the popup for a live event's unlock level and fills in the event's name, picture and
 * ground.
 */
#include "app/popups/event_unlock_popup.h"

#include "app/localization/texts.h"
#include "engine/ui/style.h"

namespace talmo {

DESCRIBE(EventUnlockPopup)

void EventUnlockPopup::InitAndShow(const LiveEvent& event, BackgroundColor bgColor, int levelUnlock) {
    OnShow();
    const Words name = ZeroZuzirizo_Shared::UpString(event.title);
    // A colour past the end of bgSprs leaves the ground as it was.
    if (const auto ground = std::size_t(bgColor); backgroundImage && ground < bgSprs.size()) backgroundImage->style = bgSprs[ground];
    if (title) title->text = name;
    // Without an icon the earlier picture stays.
    if (decor && !event.icon.empty()) decor->sprite = Sprite::Get(event.icon);
    if (detailTmp) detailTmp->text = ZeroZuzirizo_Popup::ReachLevel().With("{LEVEL}", levelUnlock).With("{EVENT_NAME}", name);
}

}  // namespace talmo
