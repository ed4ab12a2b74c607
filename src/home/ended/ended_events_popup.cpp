/*
 * Shows one row for each event edition that has ended without the player being told, and marks
 * them as told once the popup closes. The queue entry opens it while EventRuns::Untold() has
 * something. OnShow takes that list into ended_, Refresh swaps in a longer one, and OnClose passes
 * each event to Tell.
 */
#include "home/ended/ended_events_popup.h"

#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "engine/core/listening.h"
#include "engine/core/templates.h"
#include "engine/ui/graphic.h"
#include "engine/ui/rect.h"
#include "engine/ui/text.h"

namespace talmo {

DESCRIBE(EndedEventRow)
DESCRIBE(EndedEventsPopup)

namespace {

const LiveEvents::Entry endedEvents{{
    .name = "ended_events",
    .popups = {{HomeTurn::ForceClaimReward, "EndedEvents", [] { return !EventRuns::Untold().empty(); },
                [](auto onClosed) { Popups::Get<EndedEventsPopup>().ShowThen(onClosed); }}},
}};

}  // namespace

void EndedEventRow::Init(const EventRuns::Ended& ended) {
    const LiveEvent& event = *ended.event;
    icon->sprite = Sprite::Get(event.button.icon.empty() ? event.icon : event.button.icon);
    title->text = event.title.empty() ? Words() : ZeroZuzirizo_Shared::UpString(event.title);
    detail->text = event.run.told(ended.reached);
}

void EndedEventsPopup::OnEnable() { ListenWhileEnabled(LiveEvents::changed, this, &EndedEventsPopup::Refresh); }

void EndedEventsPopup::OnShow() {
    ended_ = EventRuns::Untold();
    ShowRows();
    InGamePopupBase::OnShow();
}

// What the server tells a moment later is told here as well.
void EndedEventsPopup::Refresh() {
    auto ended = EventRuns::Untold();
    // A list that hasn't grown leaves the rows alone, so a change signal doesn't rebuild them for
    // nothing.
    if (ended.size() <= ended_.size()) return;
    ended_ = std::move(ended);
    ShowRows();
}

void EndedEventsPopup::ShowRows() {
    while (!rows->Children().empty()) DestroyNow(rows->Children().back());
    for (const EventRuns::Ended& one : ended_) Templates::Create("home/ended_event", rows)->GetComponent<EndedEventRow>()->Init(one);
    // The panel stops growing at mostRows: with the defaults two rows give 400 + 2 * 194 = 788,
    // eight give 400 + 5.5 * 194 = 1467.
    const float inSight = std::min(float(ended_.size()), mostRows);
    panel->SetSize({panel->Width(), aroundRows + inSight * rowHeight});
}

void EndedEventsPopup::OnClose() {
    // ended_ is emptied before the first Tell, so closing twice tells nothing twice.
    for (const EventRuns::Ended& one : std::exchange(ended_, {})) EventRuns::Tell(*one.event);
    InGamePopupBase::OnClose();
}

void EndedEventsPopup::ShowSample() {
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home))
        if (event->run.end) ended_.push_back({event, 2});
    ShowRows();
    InGamePopupBase::OnShow();
}

}  // namespace talmo
