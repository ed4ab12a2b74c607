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
#include "app/widgets/progress_views.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/ui/rect.h"
#include "engine/ui/text.h"
#include "foundation/time/date_time_extension.h"
#include "gameplay/run/in_game_manager.h"
#include "net/events/live_event.h"
#include "screens/themes/theme_info.h"
#include "services/ads/ads_manager.h"

namespace talmo {

DESCRIBE(WinPopup)
DESCRIBE(NewFeaturePopup)

namespace {

void Credit(int coins, SourceSinkTypeEnum source, const char* how, bool save) {
    if (coins <= 0) return;
    PendingRewards::AddResourceToCacheUI(RewardData(RewardItemType::Coin, coins));
    FlyRewards::Coins += coins;
    Constant::CurrencyManager::AddCurrency(coins, source, {"Victory popup", how}, save);
}

// The run saves right after it has told of the win, so the coins and the won level reach the store together.
const Fill won(LevelOutcome::won, [](const LevelOutcome::Win& win) {
    const int coins = WinPopup::RewardOf(win);
    Credit(coins, win.isCoinMap ? SourceSinkTypeEnum::WinGameBonusCoin : SourceSinkTypeEnum::WinGame, "win level", false);
    InGameManager::Instance().PlayPhaoGiayFx();
    AudioManager::Instance().PlayOrStopBGMusic(false, false);
    AudioManager::Instance().Play(AudioManager::SoundName::Level_Complete);
    WinPopup& popup = Popups::Get<WinPopup>();
    popup.Init(win, coins);
    popup.OnShow();
});

constexpr float kSwing = 20;
constexpr std::pair<float, float> kWheel[] = {{13, 1.5f}, {4.5f, 2}, {-4.5f, 3}, {-13, 2}, {-1000, 1.5f}};

int FieldAt(float degrees) {
    int field = 0;
    while (degrees <= kWheel[field].first) ++field;
    return field;
}

}  // namespace

int WinPopup::RewardOf(const LevelOutcome::Win& win) {
    return win.coinEarned + (win.isCoinMap ? 0 : GameConfigService::GetCoinBonusByLevelType(win.type));
}

float WinPopup::MultiplierAt(float degrees) { return kWheel[FieldAt(degrees)].second; }
int WinPopup::Multiplied() const { return int(std::nearbyint(xValue_ * float(coins_))); }

void WinPopup::Init(const LevelOutcome::Win& win, int coins) {
    win_ = win;
    coins_ = coins;
    isLeaving_ = false;
    if (!DataManager::IsNull()) DataManager::Instance().Game().playerSkill.lastThreeTrys.back() = 1;

    title->text = Words::Of("9_Popups/WIN_POPUP.TITLE", "Level {VALUE} complete!").With("{VALUE}", win.level);
    timeLeftTmp->text = Words::Of("9_Popups/WIN_POPUP.TIME_LEFT", "Time left {VALUE}")
                            .With("{VALUE}", DateTimeExtension::ToMinuteSecondString(int(win.timeLeft)));
    timeLeftTmp->Owner().SetActive(!win.isCoinMap);
    txtReward->text = "+0";
    for (const auto& star : starsList) star->SetLocalScale(0);

    using enum AdsManager::RewardAdsType;
    const bool hasWheel = !win.isCoinMap && coins > 0 && AdsManager::CanShowRewardNow(Victory_RW);
    for (const auto& part : AdsGos) part->SetActive(hasWheel);
    arrowTween_.Kill();
    currentIndex_ = -1;
    for (const auto& light : xValueEffects) light->SetActive(false);
    MoveArrow(-kSwing);
    if (hasWheel) {
        arrowTween_ = Tween::Share([this](float share) { MoveArrow(-kSwing + 2 * kSwing * share); }, 1)
                          .SetTarget(this).SetEase(Ease::InOutQuad).SetLoops(kForever, Loop::BackAndForth).SetRealTime();
    }
    continueButton->Owner().SetActive(false);
    newThemePanel->SetActive(false);
}

void WinPopup::OnCompleteShow() {
    InGamePopupBase::OnCompleteShow();
    ShowStars();
    ShowWayToTheme(win_.level);
    constexpr float kCount = 0.6f;
    Tween::Share([this](float share) { txtReward->text = "+" + std::to_string(int(std::lround(share * float(coins_)))); }, kCount)
        .SetTarget(this).SetRealTime();
    // Whoever has a choice gets a moment to look at it; without one the way on is open at once.
    const float delay = AdsGos.front()->IsActiveSelf() ? 1.5f : 0.3f;
    Tween::Sequence(this).SetRealTime().InsertCall(delay, [this] {
        continueButton->Owner().SetActive(true);
        continueButton->Owner().SetLocalScale(0.6f);
        Tween::Scale(continueButton->Owner(), 1, 0.25f).SetEase(Ease::OutBack).SetRealTime();
    });
}

void WinPopup::OnDisable() {
    arrowTween_.Kill();
    showStarSeq_.Kill();
}

void WinPopup::ShowStars() {
    showStarSeq_.Kill();
    showStarSeq_ = Tween::Sequence(this).SetRealTime();
    for (int i = 0; i < std::min(win_.stars, int(starsList.size())); ++i) {
        GameObject& star = *starsList[std::size_t(i)];
        const float at = 0.2f * float(i);
        showStarSeq_.InsertCall(at, [&star] {
            star.SetLocalScale(2.2f);
            AudioManager::Instance().Play(AudioManager::SoundName::Star_Check);
        });
        showStarSeq_.Insert(at, Tween::Scale(star, 1, 0.35f).SetEase(Ease::OutBack));
    }
}

// --- The wheel --------------------------------------------------------------------------------------

void WinPopup::MoveArrow(float degrees) {
    arrowTrans->position.x = arrowWay * degrees / kSwing;
    const int field = FieldAt(-degrees);
    if (field == currentIndex_) return;
    if (currentIndex_ >= 0) xValueEffects[std::size_t(currentIndex_)]->SetActive(false);
    currentIndex_ = field;
    xValueEffects[std::size_t(field)]->SetActive(true);
    xValue_ = kWheel[field].second;
    txtAdsReward->text = Words::Of("9_Popups/WIN_POPUP.ADS_CLAIM", "Claim {VALUE}").With("{VALUE}", Multiplied());
}

void WinPopup::AdsBonusReward() {
    using enum AdsManager::RewardAdsType;
    if (!AdsManager::IsVideoRewardAvailable()) {
        return Notify::Instance().OnShowToast(ZeroZuzirizo_Toast::AdsNotAvailable_PleaseTryAgainLater());
    }
    arrowTween_.Pause();
    const int more = Multiplied() - coins_;
    Ref<WinPopup> self = this;
    AdsManager::ShowVideoReward(Victory_RW, [self, more] {
        // The coins count also when the player has left meanwhile.
        Credit(more, SourceSinkTypeEnum::WinGameWatchAds, "watch ads", true);
        if (!self || self->PopupStatus != PopupBaseShowingStatus::Showing) return;
        self->txtReward->text = "+" + std::to_string(self->coins_ + more);
        for (const auto& part : self->AdsGos) part->SetActive(false);
        self->OnContinueClick();
    }, "Win Popup RW", DataManager::Instance().CurrentLevel());
}

// --- The next theme ---------------------------------------------------------------------------------

void WinPopup::ShowWayToTheme(int level) {
    const ThemeInfoSO::NextTheme way = ThemeInfoSO::After(level);
    const ThemeInfo* theme = ThemeInfoSO::TryGetThemeInfo(way.index);
    const bool isOver = !theme || (way.next >= 0 && way.next < way.previous) || (way.next < 0 && !theme->comingSoon);
    newThemePanel->SetActive(!isOver);
    if (isOver) return;
    imgFeature->sprite = theme->sprite;
    imgFeature->color = Color(160 / 255.f, 160 / 255.f, 160 / 255.f, 1);
    if (way.next < 0) return slide->ForceSetSlide(Words::Of("9_Popups/WIN_POPUP.COMING_SOON", "Coming soon"), 0);
    const int progress = level - way.previous, max = way.next - way.previous;
    if (max <= 0) return slide->ForceSetSlide("", 0);
    slide->SetSlide(progress - 1, max, false);
    slide->SetSlide(progress, max, true, [this, progress, max, index = way.index] {
        if (progress < max) return;
        Tween::To(static_cast<Graphic*>(imgFeature.Get()), &Graphic::color, Color(1, 1, 1, 1), 0.25f).SetRealTime();
        Tween::Scale(imgFeature, 1.25f, 0.5f).SetEase(Ease::OutBack).SetRealTime();
        if (isLeaving_) return;
        NewFeaturePopup& news = Popups::Get<NewFeaturePopup>();
        news.Init(index);
        news.OnShow();
    });
}

void NewFeaturePopup::Init(int theme) {
    const ThemeInfo* info = ThemeInfoSO::TryGetThemeInfo(theme);
    if (!info) return;
    picture->sprite = info->sprite;
    nameTmp->text = info->name;
}
void NewFeaturePopup::ShowSample() {
    Init(2);
    OnShow();
}

// --- Leaving ----------------------------------------------------------------------------------------

void WinPopup::OnContinueClick() {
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
        if (GameConfigService::IsForcePlay() || !HomeScreen::shown.IsFilled()) play.ForcePlayNextLevel();
        else play.LoadHomeScene();
    }, "Win Popup", DataManager::Instance().CurrentLevel());
}

void WinPopup::ShowSample() {
    Init({8, 3, 17, LevelType::Normal, 83, false}, 27);
    OnShow();
}

}  // namespace talmo
