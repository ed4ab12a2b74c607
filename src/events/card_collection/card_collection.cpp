// The card collection among the live events.
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "events/card_collection/collection_controller.h"
#include "events/card_collection/collection_popup.h"
#include "foundation/time/date_time_extension.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Collection = CollectionController;

void Open() { Popups::Get<CollectionPopup>().OnShow(); }

// The saved data is looked up inside the functions, when they are called, and not while this
// constant is being set up.
const LiveEvents::Entry collection{{
    .name = std::string(Collection::Name),
    .unlockLevel = &Collection::GetLevelUnlock,
    .status = {"collectionEventTime", &EventStatus::AsMessage<SCGetCollectionEventTime>},
    .run = {.end = [] { return DateTimeExtension::UtcDateTimeFromMilSecond(Collection::Data().timeEnd); },
            .reached = [] { return EventRun::Some(Collection::CardCollected()); },
            .told = [](int cards) {
                return Words::Of("9_Popups/ENDED.CARDS", "You collected {N} of {MAX} cards.").With("{N}", cards).With("{MAX}", kAllCards);
            }},
    .title = "Card Collection",
    .icon = "card_pack_purple",
    .button = {.place = HomePlace::Left,
               .isShown = [] { return true; },
               .hasNotice = &Collection::HasRewardToClaim,
               .secondsLeft = [] { return std::max<std::int64_t>(0, CollectionDataFunction::GetTimeLeft() / 1000); },
               .open = &Open,
               .newTag = EventName::Collection,
               .lockedGround = UnlockGround::Blue},
}};

// Here copies adds up the count of each card, so a card held three times adds 3, while owned comes
// from the controller's own count. A group counts in groupsPaid when its received flag is set.
const StateValue state("cards", [] {
    const CollectionData& data = Collection::Data();
    int copies = 0;
    for (const CollectionGroupData& group : data.listCollection)
        for (int count : group.listCard) copies += count;
    Value::Map values;
    values["edition"] = Value(data.eventIndex);
    values["owned"] = Value(Collection::CardCollected());
    values["copies"] = Value(copies);
    values["stars"] = Value(data.collectionStar);
    values["groupsPaid"] = Value(int(std::ranges::count(data.listCollection, true, &CollectionGroupData::received)));
    values["grandPaid"] = Value(data.getGrandReward);
    return Value(std::move(values));
});

// The last of them are missing.
const ScriptStep own("own all cards but #count", [](ScriptWords words) -> Task {
    // Counts the cards still to be owned, in the order of groups and cards. With a count of 2, the
    // cards run through until left reaches zero at the last two, which are emptied. An owned card
    // gets at least two copies and keeps more if it had them; a count of 0 gives them all.
    int left = kCardGroups * kCardsPerGroup - int(words.Number(0));
    for (CollectionGroupData& group : Collection::Data().listCollection)
        for (int& copies : group.listCard) copies = left-- > 0 ? std::max(copies, 2) : 0;
    co_return;
});

// Pays and shows what a chest would bring: "18+1+4,1+500" is a gold pack and coins.
const ScriptStep present("present $rewards", [](ScriptWords words) -> Task {
    // One parsed list is used for both steps, so what is shown is what was added to the save just
    // before.
    const auto rewards = ItemConfig::GetListRewardDataFromStringConfig(words.Text(0));
    DataManager::Instance().AddReward(rewards, SourceSinkTypeEnum::CardChest, "", "", true);
    RewardPopup::Present(rewards);
    co_return;
});

// Changes the star count alone; this step opens no chest and takes no stars away for one.
const ScriptStep gain("gain #count stars", [](ScriptWords words) -> Task {
    Collection::Data().collectionStar += int(words.Number(0));
    co_return;
});

}  // namespace
}  // namespace talmo
