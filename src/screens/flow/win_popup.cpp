/*
 * Shows what a won level brought and leads on from it. The `won` hook sends the coins flying,
 * plays PreWinPopup, then calls Init and OnShow; Init must come first, as it stores `win_`, from
 * which stars, coins and wheel are drawn. While the arrow swings, MoveArrow keeps `currentIndex_`
 * and `xValue_` in step with it, and AdsBonusReward stops it and pays the difference. Claiming and
 * continuing both leave through OnContinueClick, the live events and then Leave.
 */
#include "screens/flow/win_popup.h"

#include "app/audio/audio_manager.h"
#include "app/buttons/button_ui_base.h"
#include "app/counters/pending_rewards.h"
#include "app/flights/fly_rewards.h"
#include "app/localization/texts.h"
#include "app/neighbours.h"
#include "app/popups/popups_loader.h"
#include "app/scenes/play_scene_manager.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/picture/particles.h"
#include "engine/ui/rect.h"
#include "engine/ui/text.h"
#include "foundation/time/date_time_extension.h"
#include "net/events/live_event.h"
#include "screens/banner/end_game_banner.h"
#include "screens/flow/pre_win_popup.h"
#include "screens/themes/unlock_feature_controller.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(WinPopup)

namespace {

// They are held back from the counter at home until they have flown there.
void LetFly(int coins) {
    if (coins <= 0) return;
    PendingRewards::AddResourceToCacheUI(RewardData(RewardItemType::Coin, coins));
    FlyRewards::Coins += coins;
}

const Fill won(LevelOutcome::won, [](const LevelOutcome::Win& win) {
    LetFly(win.coins);
    // `win` is copied into the callback, because the reference need not outlive the cheer.
    Popups::Get<PreWinPopup>().Show([win] {
        WinPopup& popup = Popups::Get<WinPopup>();
        popup.Init(win);
        popup.OnShow();
    });
});

// Degrees from the middle to each end of the swing.
constexpr float kSwing = 20;
// Lower bound in degrees and multiplier of each field, from the highest bound down. The last bound
// lies far below the swing, so the search ends inside the table.
constexpr std::pair<float, float> kWheel[] = {{13, 1.5f}, {4.5f, 2}, {-4.5f, 3}, {-13, 2}, {-1000, 1.5f}};

// Finds the first field whose bound lies below the angle; a bound itself belongs to the next
// field. So 20 gives field 0 (1.5), 13 gives field 1 (2), 0 gives field 2 (3) and -20 gives field
// 4 (1.5).
int FieldAt(float degrees) {
    int field = 0;
    while (degrees <= kWheel[field].first) ++field;
    return field;
}

}  // namespace

float WinPopup::MultiplierAt(float degrees) { return kWheel[FieldAt(degrees)].second; }
// Halves go to the even number in the default rounding mode: 27 coins at 1.5 make 40.5 and give
// 40, while 25 make 37.5 and give 38.
int WinPopup::Multiplied() const { return int(std::nearbyint(xValue_ * float(win_.coins))); }

void WinPopup::Init(const LevelOutcome::Win& win) {
    win_ = win;
    isLeaving_ = false;

    title->text = Words::Of("9_Popups/WIN_POPUP.TITLE", "Level {VALUE} complete!").With("{VALUE}", win.level);
    timeLeftTmp->text = Words::Of("9_Popups/WIN_POPUP.TIME_LEFT", "Time left {VALUE}")
                            .With("{VALUE}", DateTimeExtension::ToMinuteSecondString(int(win.timeLeft)));
    timeLeftTmp->Owner().SetActive(!win.isCoinMap);
    txtReward->text = "+0";
    for (const auto& star : starsList) star->SetLocalScale(0);

    using enum AdsManager::RewardAdsType;
    // No wheel on a coin map, without coins to multiply, or while no ad can be shown.
    const bool hasWheel = !win.isCoinMap && win.coins > 0 && AdsManager::CanShowRewardNow(Victory_RW);
    for (const auto& part : AdsGos) part->SetActive(hasWheel);
    arrowTween_.Kill();
    // Matches no field, so the MoveArrow below is sure to light one and to write the claim text
    // for the new `win_`, even if the arrow last stood in the same field.
    currentIndex_ = -1;
    for (const auto& light : xValueEffects) light->SetActive(false);
    MoveArrow(-kSwing);
    if (hasWheel) {
        // A share of 0 puts the arrow at -20, 0.5 at 0 and 1 at 20 degrees, then it swings back.
        arrowTween_ = Tween::Share([this](float share) { MoveArrow(-kSwing + 2 * kSwing * share); }, 1)
                          .SetTarget(this).SetEase(Ease::InOutQuad).SetLoops(kForever, Loop::BackAndForth).SetRealTime();
    }
    lockAction->SetActive(UnlockFeatureController::Unlocks(win.level));
    newThemePanel->Owner().SetActive(false);
    // Whoever has a choice gets a moment to look at it.
    continueButton->Owner().SetActive(false);
    // Without a wheel, OnCompleteShow opens the way on instead.
    if (hasWheel) Tween::Call(this, 2.5f, [this] { OpenWayOn(); }).SetRealTime();
}

void WinPopup::Open(Camera* camera) {
    InGamePopupBase::Open(camera);
    background->color = DefaultBackgroundColor;  // the cheer before it has darkened the screen
}

void WinPopup::ResetBeforeOnShowAnim() {
    // Must be set before the base prepares the show animation, as room for the banner changes the
    // scale of the content.
    DefaultContentLocalScale = Vec3(endGameBannerController->MakeRoom());
    InGamePopupBase::ResetBeforeOnShowAnim();
}

void WinPopup::OnClose() {
    endGameBannerController->Leave();
    InGamePopupBase::OnClose();
}

void WinPopup::OnCompleteShow() {
    InGamePopupBase::OnCompleteShow();
    endGameBannerController->Show();
    ShowStars();
    ShowCoins(0, win_.coins);
    newThemePanel->Owner().SetActive(true);
    // Init switches lockAction on when this level unlocks something; this callback takes it away
    // again.
    newThemePanel->CheckAndShowUnlockFeature(win_.level, [self = Ref(this)] {
        if (self) self->lockAction->SetActive(false);
    });
    // The first part stands for the whole wheel, so AdsGos must not be empty.
    if (!AdsGos.front()->IsActiveSelf()) OpenWayOn();
}

void WinPopup::OpenWayOn() {
    GameObject& button = continueButton->Owner();
    button.SetActive(true);
    button.SetLocalScale(0.6f);
    Tween::Scale(button, 1, 0.25f).SetEase(Ease::OutBack).SetRealTime();
}

void WinPopup::ShowCoins(int from, int to) {
    Tween::Share([this, from, to](float share) {
        const std::string text = "+" + std::to_string(from + int(std::lround(share * float(to - from))));
        // Frames that leave the number as it is are skipped, so the sound plays only when it
        // changes.
        if (txtReward->text == Words(text)) return;
        txtReward->text = text;
        AudioManager::Instance().Play(AudioManager::SoundName::Coin_Pickkup, false, true);
    }, 0.6f).SetTarget(this).SetRealTime();
}

void WinPopup::OnDisable() {
    arrowTween_.Kill();
    showStarSeq_.Kill();
}

void WinPopup::ShowStars() {
    showStarSeq_.Kill();
    showStarSeq_ = Tween::Sequence(this).SetRealTime();
    // Stars beyond the objects in the list are left out; with none won the sequence stays empty.
    for (int i = 0; i < std::min(win_.stars, int(starsList.size())); ++i) {
        GameObject& star = *starsList[std::size_t(i)];
        // The third star starts at 0.4 seconds, its particles at 0.6, and it has settled at 0.7.
        const float at = 0.2f * float(i);
        showStarSeq_.InsertCall(at, [&star] {
            star.SetLocalScale(2.2f);
            AudioManager::Instance().Play(AudioManager::SoundName::Star_Check);
        });
        showStarSeq_.Insert(at, Tween::Scale(star, 1, 0.3f).SetEase(Ease::OutBack));
        showStarSeq_.InsertCall(at + 0.2f, [&star] { star.GetComponentInChildren<Particles>(true)->Restart(); });
    }
}

// --- The wheel --------------------------------------------------------------------------------------

void WinPopup::MoveArrow(float degrees) {
    // With arrowWay 362, -20 degrees gives -362, 10 gives 181.
    arrowTrans->position.x = arrowWay * degrees / kSwing;
    // The sign is turned because the table starts at the positive end: the arrow at -20 lies in
    // field 0. `xValueEffects` needs a light for each of the five fields.
    const int field = FieldAt(-degrees);
    if (field == currentIndex_) return;
    if (currentIndex_ >= 0) xValueEffects[std::size_t(currentIndex_)]->SetActive(false);
    currentIndex_ = field;
    xValueEffects[std::size_t(field)]->SetActive(true);
    xValue_ = kWheel[field].second;
    txtAdsReward->text = Words::Of("9_Popups/WIN_POPUP.CLAIM", "Claim {VALUE}").With("{VALUE}", Multiplied());
}

void WinPopup::AdsBonusReward() {
    using enum AdsManager::RewardAdsType;
    if (!AdsManager::IsVideoRewardAvailable()) {
        return Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::AdsNotAvailable_PleaseTryAgainLater());
    }
    // Held still, so that the multiplier on show stays the one the bonus is worked out from.
    arrowTween_.Pause();
    // Only the difference is paid, since the win itself is already the player's: 100 coins at 3
    // give 200 more.
    const int more = Multiplied() - win_.coins;
    AdsManager::ShowVideoReward(Victory_RW, [self = Ref(this), more, level = win_.level] {
        // Paid from copied values before the popup is looked at, so the bonus arrives even if the
        // popup is gone or shows another level.
        LetFly(more);
        Constant::CurrencyManager::AddCurrency(more, SourceSinkTypeEnum::WinGameWatchAds, {"Victory popup", "watch ads"}, true);
        // The player may have left meanwhile.
        if (!self || self->isLeaving_ || self->win_.level != level) return;
        self->ShowCoins(self->win_.coins, self->win_.coins + more);
        for (const auto& part : self->AdsGos) part->SetActive(false);
        self->OnContinueClick();
    }, "Win Popup RW", DataManager::Instance().CurrentLevel());
}

// --- Leaving ----------------------------------------------------------------------------------------

void WinPopup::OnContinueClick() {
    // Besides stopping a second tap, the flag tells the ad's callback that the player is already
    // on the way out.
    if (std::exchange(isLeaving_, true)) return;
    // Events show what the win meant for them, one after another.
    Ref<WinPopup> self = this;
    LiveEvents::TellInTurn(&LiveEvent::afterWinShown, [self] {
        if (self) self->Leave();
    });
}

void WinPopup::Leave() {
    Ref<WinPopup> self = this;
    AdsManager::ShowInterstitial(AdsManager::InterAdsType::Win_Level_IV, [self] {
        if (!self) return;
        self->OnClose();
        PlaySceneManager& play = PlaySceneManager::Instance();
        // Home is loaded only if play is not forced and something fills the home screen's hook;
        // otherwise the next level starts.
        if (GameConfigService::IsForcePlay() || !HomeScreen::shown.IsFilled()) play.ForcePlayNextLevel();
        else play.LoadHomeScene();
    }, "Win Popup", DataManager::Instance().CurrentLevel());
}

void WinPopup::ShowSample() {
    Init({7, 3, 27, 83, false});
    OnShow();
}

}  // namespace talmo
