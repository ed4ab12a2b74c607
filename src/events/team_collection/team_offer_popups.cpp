/*
 * Shows the packs that are still on offer, and the members who have given the team double score.
 * LiveEvents::changed keeps both popups up to date while they are enabled: the popup with the
 * packs fades out what is no longer offered and closes once nothing is left, and the one with the
 * buyers asks the server for a new list when the end of double score has moved. OnEnable draws
 * both from the controller's present state, whatever an earlier showing left behind. A pack's
 * index counts from 1 and the controller's from 0, hence the subtraction in the calls.
 */
#include "events/team_collection/team_offer_popups.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/localization/texts.h"
#include "app/players/avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_ui_base.h"
#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "engine/core/listening.h"
#include "engine/ui/group.h"
#include "engine/ui/text.h"
#include "events/team_collection/team_collection_controller.h"
#include "foundation/common/some_common_function.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/time_units.h"
#include "net/events/live_event.h"
#include "shop/purchase/purchaser.h"
#include "shop/screens/mini_packs.h"

namespace talmo {

DESCRIBE(TeamCollectionOfferUI)
DESCRIBE(TeamCollectionOfferPopup)
DESCRIBE(TCPlayerBuyOfferRow)
DESCRIBE(TCX2BonusPopup)

namespace {

using Controller = TeamCollectionController;
using enum RewardItemType;

constexpr std::int64_t kSampleTime = 367'200;

// Takes the first entry of that type and ignores later ones. The text is empty when there is none,
// which Init uses to hide the lives.
Words AmountOf(const std::vector<RewardData>& rewards, RewardItemType type) {
    const auto found = std::ranges::find(rewards, type, &RewardData::GetRewardItemType);
    return found == rewards.end() ? "" : ItemConfig::GetRewardItemQuantityString(type, found->quantity, "x", "");
}

}  // namespace

// --- A pack -----------------------------------------------------------------------------------------

bool TeamCollectionOfferUI::IsOffered() const { return Controller::CanBuy(index - 1); }

// A fresh call rebuilds the whole pack; any other one can do no more than start its fade, so
// prices and rewards stay as they were when the popup was enabled.
void TeamCollectionOfferUI::Refresh(bool isFresh) {
    if (!isFresh) {
        // The signal may come again during the quarter of a second that the fade takes. Without
        // the check of fading_ each one would start it anew.
        if (!Owner().IsActiveSelf() || IsOffered() || fading_.IsActive()) return;
        fading_ = Tween::Fade(cvGroup, 0, 0.25f).SetRealTime().OnComplete([this] { Owner().SetActive(false); });
        return;
    }
    // A fade left from the last showing has to end first, or it would go on lowering alpha and
    // then switch off a pack that was just shown.
    fading_.Kill();
    cvGroup->alpha = 1;
    Owner().SetActive(IsOffered());
    txtPrice->text = Purchaser::GetLocalizedPrice(Controller::IdOfPack(index - 1));
    Init(Controller::GetTeamCollectionRewardByConfig(GameConfig::Now().TC_OFFER_CONFIG, index - 1),
         TeamCollectionData::GetBonusOfferReward(index - 1));
}

// Sorts the main rewards by where they are shown: coins in their own text, timed items in the
// texts further down, and whatever remains as a copy of the template.
void TeamCollectionOfferUI::Init(const std::vector<RewardData>& main, const std::vector<RewardData>& bonus) {
    // The pack is filled again whenever the popup is enabled, so the copies of the last time must
    // go or they would pile up.
    for (GameObject* booster : shown_) Destroy(booster);
    shown_.clear();
    boosterTemplate->Owner().SetActive(false);
    for (const RewardData& reward : main) {
        const RewardItemType type = reward.GetRewardItemType();
        if (type == Coin) txtCoin->text = NumberFormatter::FormatWithComma(reward.quantity);
        if (type == Coin || ItemConfig::IsTimeItem(type)) continue;
        RewardUIBase* booster = Instantiate(*boosterTemplate, boosters);
        booster->Owner().SetActive(true);
        booster->Init(reward);
        shown_.push_back(&booster->Owner());
    }
    txtBoosterUnlimit->text = AmountOf(main, ChronoUnlimited);
    const Words lives = AmountOf(main, LivesUnlimited);
    // A pack without such lives may have neither this text nor its object, so both are tested
    // before use.
    if (txtLivesUnlimit) txtLivesUnlimit->text = lives;
    if (livesUnlimit) livesUnlimit->SetActive(!lives.empty());
    txtTCX2->text = AmountOf(bonus, TCX2);
    txtBonusLivesUnlimit->text = AmountOf(bonus, LivesUnlimited);
}

// The time is looked at first, so a player who is too late gets a message even for a pack he
// already has. Within the time, a pack that isn't offered does nothing.
void TeamCollectionOfferUI::BuyTCOffer() {
    if (Controller::GetTimeLeft() <= 0) return Notify::Instance().OnShowToast(ZeroZuzirizo_Shared::OfferEnded());
    if (IsOffered()) Purchaser::Buy(Controller::IdOfPack(index - 1), [] { MiniPackController::RefreshAction.RaiseGuarded(); });
}

// --- All of them ------------------------------------------------------------------------------------

std::vector<std::string> TeamCollectionOfferPopup::GetIAPKeys() const {
    std::vector<std::string> products;
    for (int pack = 0; pack < Controller::PackCount; ++pack) products.push_back(Controller::IdOfPack(pack));
    return products;
}

void TeamCollectionOfferPopup::OnEnable() {
    IAPPackPopupBase::OnEnable();
    ListenWhileEnabled(LiveEvents::changed, this, &TeamCollectionOfferPopup::OnBought);
    countDownFormatDHM->StartCountDown(Controller::GetTimeLeft());
    // Packs bought earlier are hidden at once here, since the player hasn't seen them in this
    // showing.
    for (TeamCollectionOfferUI* pack : offerUis) pack->Refresh(true);
}

// Runs on any change of the live events, not just on a purchase, so it must bear being called when
// nothing was bought.
void TeamCollectionOfferPopup::OnBought() {
    for (TeamCollectionOfferUI* pack : offerUis) pack->Refresh(false);
    // Asks what is offered and not what is visible, so the popup closes without waiting for the
    // last fade.
    const bool isLeft = std::ranges::any_of(offerUis, [](const auto& pack) { return pack->IsOffered(); });
    if (!isLeft && IsShowing()) OnClose();
}

void TeamCollectionOfferPopup::ShowSample() {
    Controller::InfoData = TeamCollectionEventInfo{.eventId = 1, .orderBoughts = {0, 0, 0}};
    OnShow();
    countDownFormatDHM->StartCountDown(kSampleTime);
}

// --- Who gave the team double score -------------------------------------------------------------------

void TCPlayerBuyOfferRow::Init(const PlayerBuyOfferData& bought) {
    const PlayerSortData& player = bought.playerData;
    avatarUI->Init(player.code, player.avatar_id, player.avatar_url, player.avatar_frame, player.avatar_frame_expiration);
    txtDetails->text = Words::Of("9_Popups/TEAM_COLLECTION_X2.ROW",
                                 "<color=#1A6F1A>{NAME}</color> has activate the <br><color=#EC6A00>x2 bonus</color> in "
                                 "<color=#1A6F1A>{VALUE}</color>")
                           .With("{NAME}", Literally(player.displayName))
                           .With("{VALUE}", InUnits(SomeCommonFunction::GetTimeValueTMPFromMinutes(bought.time)));
}

void TCX2BonusPopup::OnCreate() {
    InGamePopupBase::OnCreate();
    // Rows read the list by index when the scroll asks for them. An index past its end leaves the
    // row untouched.
    infScroll->OnRow<TCPlayerBuyOfferRow>([this](TCPlayerBuyOfferRow& row, int index) {
        if (index < std::ssize(playersBuyOffer_)) row.Init(playersBuyOffer_[std::size_t(index)]);
    });
}

void TCX2BonusPopup::OnEnable() {
    ListenWhileEnabled(Controller::TCGetUserBuyOffer, this, &TCX2BonusPopup::OnTCGetUserBuyOffer);
    ListenWhileEnabled(LiveEvents::changed, this, &TCX2BonusPopup::OnRefresh);
    // -1 differs from the 0 that stands for missing info and from a real end time, so OnRefresh
    // sends a request at every opening. It has to be set before that call.
    doubleUntil_ = -1;
    infScroll->ResetAll();
    // Hidden until the answer is there, as an empty list can't be told from an unknown one before.
    nobodyYet->SetActive(false);
    OnRefresh();
}

// Each pack moves the end of double score: only then there is somebody new.
void TCX2BonusPopup::OnRefresh() {
    timeCountDown->StartCountDown(Controller::GetTimeLeft());
    offer->SetActive(Controller::IsOffer());
    const std::int64_t until = Controller::InfoData ? Controller::InfoData->bonusTimeEnd : 0;
    // Stores the new end and compares the old one in one step. After opening with an end of 500,
    // -1 becomes 500 and a request goes out; a further change with 500 sends nothing, and one with
    // 800 asks again.
    if (std::exchange(doubleUntil_, until) != until) CSTCGetUserBuyOffer().Send();
}

void TCX2BonusPopup::OnTCGetUserBuyOffer(const std::vector<PlayerBuyOfferData>& playersBuyOffer) {
    // The list must be replaced before the scroll is set up, because its rows read from it.
    playersBuyOffer_ = playersBuyOffer;
    nobodyYet->SetActive(playersBuyOffer_.empty());
    if (playersBuyOffer_.empty()) infScroll->ResetAll();
    else infScroll->Init(int(playersBuyOffer_.size()));
}

void TCX2BonusPopup::OpenOffer() { Popups::Get<TeamCollectionOfferPopup>().OnShow(); }

void TCX2BonusPopup::ShowSample() {
    OnShow();
    timeCountDown->StartCountDown(kSampleTime);
    offer->SetActive(true);
    // Goes through the handler of the real answer, so the sample fills the rows in the same way.
    OnTCGetUserBuyOffer({{30, {.code = 1, .displayName = "Mia", .avatar_id = 3}}, {90, {.code = 2, .displayName = "Bruno the Bear", .avatar_id = 2}}});
}

}  // namespace talmo
