/*
 * Gives a run that has just ended a chance to go on, for coins or a rewarded ad. The base class
 * holds the whole flow, while the two kinds, time up and explosion, supply through GetKind their
 * labels, ad placement and used flag, and through PlayOnSuccess what going on means. Closing takes
 * two steps: the first shows what would be lost, the second gives up and brings the fail popup.
 */
#include "screens/flow/play_on_popup.h"

#include "app/audio/audio_manager.h"
#include "app/counters/counters.h"
#include "app/popups/popups_loader.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/ui/text.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/time_units.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "screens/flow/lost_panel.h"

namespace talmo {

DESCRIBE(PlayOnPopup)
DESCRIBE(TimesUpPopup)
DESCRIBE(ExplodedPopup)

namespace {

// Null when no run exists, so the popups can still be priced and shown without one.
InGameManager* Run() { return InGameManager::IsNullUnchecked() ? nullptr : &InGameManager::Instance(); }
int AdSeconds() {
    const GameConfig& config = GameConfig::Now();
    return config.IS_USE_ADS_REVIVE_SECONDS ? config.ADS_REVIVE_SECONDS : config.REVIVE_SECONDS;
}

const Fill timeUp(LevelOutcome::timeUp, [] { Popups::Get<TimesUpPopup>().OnShow(); });
const Fill exploded(LevelOutcome::exploded, [] { Popups::Get<ExplodedPopup>().OnShow(); });

}  // namespace

// Grows with the run's PlayOnTime: at a base price of 900, a value of 2 makes 1800. Without a run
// the factor is 1.
int PlayOnPopup::Price() { return GameConfig::Now().PLAY_ON_PRICE * (Run() ? Run()->PlayOnTime() : 1); }

void PlayOnPopup::OnShow() {
    showLost_ = isLeaving_ = false;
    price->text = NumberFormatter::FormatWithComma(Price());
    const Kind kind = GetKind();
    // The used flag lives in the run, so it outlasts this showing and hides the ad button at the
    // next loss of the same kind. A null pointer counts as unused.
    adButton->SetActive(AdsManager::CanShowRewardNow(kind.ad) && !(kind.isAdUsed && *kind.isAdUsed));
    // Undoes what OnCloseClick left behind, a stage shrunk to 0 and switched off with the lost
    // panel open.
    stage->SetActive(true);
    stage->SetLocalScale(1);
    lostPanel->Owner().SetActive(false);
    AudioManager::Instance().Play(AudioManager::SoundName::Times_Up);
    InGamePopupBase::OnShow();
}

void PlayOnPopup::OnPlayOnClick() {
    if (isLeaving_) return;
    // Returns before isLeaving_ is set, so the buttons still work once the player is back from the
    // shop.
    if (DataManager::Instance().Coin() < Price()) return CoinUI::openMiniShop();
    isLeaving_ = true;
    const Kind kind = GetKind();
    // Charged before PlayOnSuccess, while the run still stands as it did when the price was shown.
    Constant::CurrencyManager::AddCurrency(-Price(), kind.sink, {kind.where, "Play On"}, true);
    OnClose();
    PlayOnSuccess(false);
}

void PlayOnPopup::OnAdsPlayOnClick() {
    if (isLeaving_) return;
    const Kind kind = GetKind();
    Ref<PlayOnPopup> self = this;
    AdsManager::ShowVideoReward(kind.ad, [self, used = kind.isAdUsed] {
        // Claimed in the reward's callback, not at the tap, so an ad that brings no reward leaves
        // the popup usable.
        if (!self || std::exchange(self->isLeaving_, true)) return;
        if (used) *used = true;
        self->OnClose();
        self->PlayOnSuccess(true);
    }, kind.where + " RW", DataManager::Instance().CurrentLevel());
}

void PlayOnPopup::OnCloseClick() {
    if (isLeaving_) return;
    // The first tap only swaps the stage for the lost panel. That panel becomes active when the
    // 0.15 s tween ends, and until then further taps do nothing.
    if (!std::exchange(showLost_, true)) {
        Tween::Scale(stage, 0, 0.15f).SetRealTime().OnComplete([this] {
            stage->SetActive(false);
            lostPanel->Show();
        });
        return;
    }
    if (!lostPanel->Owner().IsActive()) return;  // a double tap isn't a second thought
    isLeaving_ = true;
    OnClose();
    if (Run()) Run()->ShowFailPopup();
}

// --- Time up ----------------------------------------------------------------------------------------

void TimesUpPopup::OnShow() {
    // The texts are set before the base class brings the popup into view.
    seconds->text = InUnits("+" + std::to_string(GameConfig::Now().REVIVE_SECONDS) + "<size=60%>s");
    adSeconds->text = InUnits("+" + std::to_string(AdSeconds()) + "s");
    PlayOnPopup::OnShow();
}
PlayOnPopup::Kind TimesUpPopup::GetKind() const {
    return {"Times Up Popup", SourceSinkTypeEnum::Revive_TimesUp, AdsManager::RewardAdsType::Play_On_Times_Up_RW,
            Run() ? &Run()->AdsPlayOnTimeUpUsed : nullptr};
}
// An ad may give a different number of seconds from coins, depending on the config switch read in
// AdSeconds.
void TimesUpPopup::PlayOnSuccess(bool byAd) { Run()->PlayOn_TimesUp(byAd ? AdSeconds() : GameConfig::Now().REVIVE_SECONDS); }

// --- A bomb -----------------------------------------------------------------------------------------

PlayOnPopup::Kind ExplodedPopup::GetKind() const {
    return {"Exploded Popup", SourceSinkTypeEnum::Revive_Exploded, AdsManager::RewardAdsType::Play_On_Exploded_RW,
            Run() ? &Run()->AdsPlayOnExplodedUsed : nullptr};
}
// Coins and ad have the same effect here, so the argument is left unused.
void ExplodedPopup::PlayOnSuccess(bool) { Run()->PlayOn_Exploded(); }

}  // namespace talmo
