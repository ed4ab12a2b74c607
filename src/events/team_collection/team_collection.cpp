// The team collection among the live events: its two buttons, its places at home, what it sells.
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "engine/core/log.h"
#include "engine/script/state.h"
#include "events/team_collection/team_collection_controller.h"
#include "events/team_collection/team_collection_popups.h"
#include "events/team_collection/team_offer_popups.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/date_time_extension.h"
#include "net/claims/kept_requests.h"
#include "net/events/live_event.h"
#include "net/teams/team_event_manager.h"
#include "shop/catalogue/feature_products.h"

namespace talmo {
namespace {

using Controller = TeamCollectionController;

// Joining comes before the popup, so reaching it through the reward's turn at home also stores
// this edition as joined, and no invitation follows for it.
void ShowEvent(std::function<void()> onClosed) {
    Controller::Join();  // whoever has something to claim needs no invitation
    Popups::Get<TeamCollectionPopup>().ShowThen(std::move(onClosed));
}

void Open() {
    // InEvent also proves that InfoData is there; the lines below read it without a test of their
    // own.
    if (!Controller::InEvent()) return Notify::Instance().UnConnectToServer();
    // Tells why somebody was invited again.
    Log::Error(Controller::JoinedEdition() + "-" + std::to_string(Controller::InfoData->timeEnd));
    if (Controller::HasJoined() || Controller::IsShowNotice()) ShowEvent({});
    else Popups::Get<TeamCollectionJoinPopup>().OnShow();
}

const LiveEvents::Entry teamCollection{{
    .name = std::string(Controller::Name),
    .unlockLevel = &Controller::GetLevelUnlock,
    .takesPart = &Controller::InEventTime,
    .status = {"tcInfo", &EventStatus::AsMessage<SCGetTeamCollectionEventInfo>},
    .points = &Controller::Points,
    .item = {.id = [] { return std::string(Controller::ItemId); },
             .drawAmount = &Controller::GetItemCanSpawn},
    .turn = {"tc", &Controller::IsShowButton},
    .run = {.end = [] {
                // Three cases: MaxValue without a team, the edition's own end while InfoData is
                // held, and a default DateTime for a team without an edition.
                if (!Teams::HasOwn()) return DateTime::MaxValue();
                return Controller::InfoData ? DateTimeExtension::UtcDateTimeFromMilSecond(Controller::InfoData->timeEnd) : DateTime();
            },
            .reached = [] { return EventRun::Some(Controller::InEvent() ? Controller::InfoData->totalScores : 0); },
            .told = [](int total) { return Words::Of("9_Popups/ENDED.TEAM", "Your team ended with a score of {N}.").With("{N}", NumberFormatter::FormatWithComma(total)); }},
    .afterWin = [](int) { Controller::DoSomethingAfterCompleteLevel(); },
    .forget = [] { Controller::InfoData.reset(); },
    .title = "Team Collection",
    .icon = "puzzle",
    .button = {.place = HomePlace::Right,
               .isShown = &Controller::IsShowButton,
               .hasNotice = &Controller::IsShowNotice,
               .secondsLeft = &Controller::GetTimeLeft,
               .open = &Open,
               .needsServer = true,
               .onTimeUp = &Controller::AskForInfo,
               .lockedGround = UnlockGround::Blue,
               .view = "events/team_collection/button"},
    .popups = {{HomeTurn::EventRewardCanClaim, "TeamCollection", &Controller::IsShowNotice, &ShowEvent},
               {HomeTurn::EventCanJoin, "Team Collection", &Controller::IsInvitationDue,
                [](auto onClosed) { Popups::Get<TeamCollectionJoinPopup>().ShowThen(onClosed); }}},
}};

// IsOffer doesn't look at the clock, and InfoData can still be held after the end, so the time
// left is tested here. Less than a second counts as none, since GetTimeLeft gives whole seconds.
bool IsOnSale() { return Controller::IsOffer() && Controller::GetTimeLeft() > 0; }

const LiveEvents::Entry teamOffer{{
    .name = "team_offer",
    .icon = "double_score",
    .button = {.place = HomePlace::Left, .isShown = &IsOnSale, .secondsLeft = &Controller::GetTimeLeft, .open = [] { Popups::Get<TeamCollectionOfferPopup>().OnShow(); }},
    .popups = {{HomeTurn::IAP, "team_collection_offer", &IsOnSale,
                [](auto onClosed) { Popups::Get<TeamCollectionOfferPopup>().ShowThen(onClosed); }}},
}};

// --- What it sells

// Whoever paid gets something, also where the configuration can't be read.
std::vector<RewardData> Configured(std::string GameConfig::*table, int pack) {
    // The table is a pointer to a member, so the same field can be read first from the current
    // configuration and then from the built-in one. An empty list is the only sign to fall back,
    // so a current record without rewards is replaced too.
    const auto rewards = Controller::GetTeamCollectionRewardByConfig(GameConfig::Now().*table, pack);
    return rewards.empty() ? Controller::GetTeamCollectionRewardByConfig(GameConfig::BuiltIn().*table, pack) : rewards;
}

// Packs stand in the order of their numbers, 0 to 2, the same numbers that IdOfPack, the reward
// tables and orderBoughts go by.
const FeatureProducts offers{{
    .products = {{Controller::IdOfPack(0), "9.99$"}, {Controller::IdOfPack(1), "19.99$"}, {Controller::IdOfPack(2), "39.99$"}},
    .rewards = [](int pack) {
        // The offer and the bonus of the same number are joined first, so that Collapse works on
        // both lists together.
        MultipleRewardData all("", Configured(&GameConfig::TC_OFFER_CONFIG, pack));
        std::ranges::copy(Configured(&GameConfig::TC_BONUS_CONFIG, pack), std::back_inserter(all.rewardDatas));
        all.Collapse();
        return all.rewardDatas;
    },
    .onGranted = &Controller::MarkBought,
    .mustReachServer = true,
}};

// --- What changes elsewhere

const KeptRequests::Listener reported("cs_buy_inapp", [](const CSSCResponse&, const std::string& key) {
    // The pack is found by looking for its full id in the key. The shared beginning matters: 9_99
    // alone would also be found in 19_99 and 39_99, while team_collection_offer_9_99 is in neither
    // of the other ids.
    for (int pack = 0; pack < Controller::PackCount; ++pack)
        if (key.find(Controller::IdOfPack(pack)) != key.npos) Controller::MarkBought(pack);
});

// Kept at namespace scope, so the tokens live until the program ends. Joining a team asks the
// server for its edition; being removed empties InfoData at once, without waiting for an answer,
// and TakeInfo then forgets the own score too.
[[maybe_unused]] const SignalToken membership[] = {
    TeamEventManager::Instance().TeamJoin.Add(&Controller::AskForInfo),
    TeamEventManager::Instance().TeamKick.Add([] { Controller::TakeInfo({}); }),
};

// Here the edition is the event's id, 0 for none, whereas JoinedEdition goes by the end time. The
// total is -1 for none.
const StateValue state("teamCollection", [] {
    const auto& info = Controller::InfoData;
    Value value;
    value["edition"] = info ? info->eventId : 0;
    value["total"] = Controller::Total();
    value["waits"] = Controller::IsShowNotice();
    value["runs"] = Controller::InEventTime();
    value["double"] = Controller::IsX2Bonus();
    value["onSale"] = IsOnSale();
    return value;
});

}  // namespace
}  // namespace talmo
