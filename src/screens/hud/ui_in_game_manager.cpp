/*
 * Joins the parts of the HUD: the run's code calls in here, and the calls go on to the panels, the
 * timer, the boosters and the rising points. Taps go the other way, through hooks that others fill
 * to open popups or start a booster. A level is set up by the Init methods and RefreshUIByMapType,
 * which makes the canvas visible, and ReleaseAll hides it again and stops what still flies. The
 * time text is shared by the normal display, the warning pulse and the bonus animation, so SetTime
 * takes a flag that keeps the first two out of the third.
 */
#include "screens/hud/ui_in_game_manager.h"

#include "app/audio/audio_manager.h"
#include "app/flights/fly_rewards.h"
#include "app/scenes/pause_controller.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "engine/ui/group.h"
#include "foundation/time/date_time_extension.h"
#include "gameplay/items/items.h"
#include "gameplay/run/in_game_manager.h"
#include "screens/hud/growth_display.h"
#include "screens/hud/level_timer.h"
#include "screens/hud/ui_booster.h"
#include "screens/hud/ui_event_items_and_golds_panel.h"
#include "screens/hud/ui_objectives_panel.h"

namespace talmo {

DESCRIBE(UIInGameManager)

namespace {

// The colour is a member of the Graphic base, so the text is passed as that type to match the
// member pointer.
Tween Tint(const Ref<Text>& text, Color to, float duration) {
    return Tween::To(static_cast<Graphic*>(text.Get()), &Graphic::color, to, duration);
}

}  // namespace

void UIInGameManager::OnCreate() {
    Singleton::OnCreate();
    // A copy that is not the instance stops here and its buttons stay without listeners.
    if (!IsInstance()) return;
    BecomeCurrent();
    // The hook is held by reference and read at the tap, so it may be filled after this runs, but
    // it has to outlive the button's listener.
    auto opens = [this](const Ref<Button>& button, const Hook<void()>& popup) {
        if (button) button->onClick.Add([this, &popup] { if (TakesTaps()) popup(); });
    };
    opens(removeAdsBtn, openRemoveAds);
    opens(miniShopBtn, CoinUI::openMiniShop);
    opens(pauseButton, openPause);
    for (const Ref<UIBooster>& booster : boosters) booster->OnClickAction.Add([this, booster] { OnBoosterClick(booster->type); });
}

void UIInGameManager::OnEnable() {
    CheckShowRemoveAds();
    if (miniShopBtn) miniShopBtn->Owner().SetActive(GameConfig::Now().MINISHOP_BTN_INGAME);
}

void UIInGameManager::CheckShowRemoveAds() {
    if (removeAdsBtn)
        removeAdsBtn->Owner().SetActive(!isAdsRemoved() && !GameConfig::Now().MINISHOP_BTN_INGAME);
}

bool UIInGameManager::TakesTaps() const {
    GameStatus status = InGameManager::Instance().GetStatus();
    return status != GameStatus::Win && status != GameStatus::Lose && !PauseController::Pausing();
}

// --- Setting up a level ---------------------------------------------------------------------------

void UIInGameManager::InitObjectives(const Dict<int>& itemRequires) { objectivesPanel->Init(&itemRequires); }
void UIInGameManager::InitBonusCoinObjective() {
    Dict<int> coins;
    coins["cb"] = 0;
    objectivesPanel->Init(&coins);
    // Null clears the counters a former level may have left there.
    eventItemsAndGoldsPanel->Init(nullptr);
}
void UIInGameManager::InitEventItemAndGolds(const Dict<int>& onBoard) { eventItemsAndGoldsPanel->Init(&onBoard); }
void UIInGameManager::InitTimer(bool showStars) {
    const auto& pairs = GameConfigService::kStarPairs;
    timerFill->Init({std::begin(pairs), std::end(pairs)}, showStars);
    ParkClock(true);
}
void UIInGameManager::RefreshUIByMapType(LevelMapDataBase::MapType type) {
    // Undoes the 0 that FadeOutUI or ReleaseAll left behind.
    canvasGroup->alpha = 1;
    boosterField->SetActive(type != LevelMapDataBase::MapType::BonusCoin);
}
void UIInGameManager::ShowObjectivesAnim(float delay, std::function<void()> onComplete) {
    objectivesPanel->ShowRequiredAnim(delay, std::move(onComplete));
}
void UIInGameManager::LockUI() { lockInGameGo->SetActive(true); }
void UIInGameManager::UnlockUI() { lockInGameGo->SetActive(false); }
void UIInGameManager::FadeOutUI(float duration) { Tween::Fade(canvasGroup, 0, duration); }
// Asks the objectives panel alone, so coins and event items still in flight hold nobody up.
bool UIInGameManager::IsPlayingAnim() const { return objectivesPanel->IsPlayingAnim(); }
void UIInGameManager::ReleaseAll() {
    canvasGroup->alpha = 0;  // nothing of an old level or an empty one shows while the cover closes
    // The sparkles and the count-up are stopped before they finish, so the functions given to them
    // for their end are not called by a level that is over.
    increaseTimePanel->ReleaseAll();
    showIncreaseTime_.Kill();
    objectivesPanel->DeSpawnAllFly();
    eventItemsAndGoldsPanel->DeSpawnAllFly();
}

// --- Boosters -------------------------------------------------------------------------------------

void UIInGameManager::InitBoosters() {
    for (const Ref<UIBooster>& booster : boosters) booster->Init();
}
void UIInGameManager::ForceEndAllBooster() {
    // This only empties the fill on the buttons and does not touch the boosters' effect.
    for (const Ref<UIBooster>& booster : boosters) booster->ForceEnd();
}
void UIInGameManager::ShowBoosterLeft(Booster_PowerUp_Type type, float share01) {
    if (UIBooster* booster = ButtonOf(type)) booster->ShowLeft(share01);
}
void UIInGameManager::ForceEndBooster(Booster_PowerUp_Type type) {
    if (UIBooster* booster = ButtonOf(type)) booster->ForceEnd();
}

// Gives null for a type without a button in this HUD, which callers with a type from outside have
// to check.
UIBooster* UIInGameManager::ButtonOf(Booster_PowerUp_Type type) const {
    auto found = std::find_if(boosters.begin(), boosters.end(), [type](const auto& one) { return one->type == type; });
    return found == boosters.end() ? nullptr : found->Get();
}

void UIInGameManager::OnBoosterClick(Booster_PowerUp_Type type) {
    // A booster that is still working ignores the tap, so a second one is not spent on it.
    if (InGameManager::Instance().IsUsingBooster(type) || !TakesTaps()) return;
    // The button exists here, as the type came from the one that was pressed.
    if (DataManager::Instance().GetBoosterQuantityByType(type) <= 0) ShowBuyBoosterPopup(*ButtonOf(type));
    else UseBoosterSuccess(type);
}

void UIInGameManager::UseBoosterSuccess(Booster_PowerUp_Type type) {
    // Checked before anything is counted or taken, so no booster is spent when nothing would start
    // it.
    if (!startBooster.IsFilled()) return;
    DataManager& data = DataManager::Instance();
    // The list must already have an entry for the current level or try, since back() of an empty
    // vector is undefined.
    ++data.Game().playerSkill.boosterUsed.back();
    data.AddBooster(type, -1, SourceSinkTypeEnum::InGame, {"InGame", "Use booster"}, true);
    startBooster(*ButtonOf(type));
}

void UIInGameManager::ShowBuyBoosterPopup(UIBooster& booster) {
    // Has to come before the pause is set: without a popup nobody would call the function that
    // lifts it.
    if (!buyBooster.IsFilled()) return;
    PauseController::SetPauseCondition(PauseConditionType::BuyBoosterPopupOpening, true);
    // Whoever fills this hook must call the given function when the popup closes, or the level
    // stays paused on this condition.
    buyBooster(booster, [] { PauseController::SetPauseCondition(PauseConditionType::BuyBoosterPopupOpening, false); });
}

// --- The clock ------------------------------------------------------------------------------------

void UIInGameManager::ParkClock(bool isParked) {
    if (!clockDecor) return;
    // Only a clock that is still running is started over before it is stopped. SetTime parks it on
    // each call above ten seconds, and a clock that already stands is left as it is.
    if (isParked && clockDecor->speed != 0) clockDecor->Play("animation");
    clockDecor->speed = isParked ? 0 : 1;
    clockDecor->Apply();
}

// Shows the time and, in the last ten seconds, starts the clock, the sound and the pulse. With
// refreshWarning false the colour, the size and the warning image are left alone, because
// ShowIncreaseTime is animating the text meanwhile.
void UIInGameManager::SetTime(float secondsLeft, bool refreshWarning) {
    // Rounds up, so 0.2 seconds still show as 1 and the countdown sound stops only when the time
    // has run out; 10.4 shows as 11 and gives no warning yet.
    int seconds = int(std::ceil(secondsLeft));
    if (seconds == 0) {
        AudioManager::Instance().Stop(AudioManager::SoundName::CountdownFinish);
    } else if (seconds <= 10) {
        ParkClock(false);
        AudioManager::Instance().Play(AudioManager::SoundName::Countdown);
        if (refreshWarning) WarnOfTime();
    } else {
        ParkClock(true);
    }
    // The plain look is restored only between pulses, or it would fight the colour and size that
    // the sequence is setting. This also cleans up when a bonus lifts the time above ten seconds.
    if (refreshWarning && !warningTextSeq_.IsActive()) {
        timerTmp->color = Color();
        timerTmp->Owner().SetLocalScale(1);
    }
    if (refreshWarning && !warningImageSeq_.IsActive()) warningImage->color.a = 0;
    timerTmp->text = DateTimeExtension::ToMinuteSecondString(seconds);
}

// One pulse a second, also while the level is paused.
void UIInGameManager::WarnOfTime() {
    // An active pulse is not restarted, so SetTime may be called often. The text takes 0.2 + 0.4 +
    // 0.3 and the image 0.3 + 0.4 + 0.2 seconds, both 0.9, so a call one second later finds both
    // ended and starts them together.
    if (!warningTextSeq_.IsActive()) {
        warningTextSeq_ = Tween::Sequence(this).SetRealTime();
        warningTextSeq_.Insert(0, Tint(timerTmp, Color{1, 0, 0, 1}, 0.2f).SetEase(Ease::OutFlash));
        warningTextSeq_.Insert(0, Tween::Scale(timerTmp, 1.3f, 0.2f).SetEase(Ease::OutFlash));
        warningTextSeq_.Insert(0.2f, Tint(timerTmp, Color(), 0.4f).SetEase(Ease::Linear));
        warningTextSeq_.Insert(0.2f, Tween::Scale(timerTmp, 1, 0.4f).SetEase(Ease::Linear));
        warningTextSeq_.AppendPause(0.3f);
    }
    if (!warningImageSeq_.IsActive()) {
        warningImageSeq_ = Tween::Sequence(this).SetRealTime();
        warningImageSeq_.Insert(0, Tween::Fade(warningImage, 1, 0.3f).SetEase(Ease::OutFlash));
        warningImageSeq_.Insert(0.3f, Tween::Fade(warningImage, 0, 0.4f).SetEase(Ease::Linear));
        warningImageSeq_.AppendPause(0.2f);
    }
}

void UIInGameManager::SetFill(float percent01) { timerFill->SetFill(percent01); }

void UIInGameManager::ShowTimerIncreaseFx(Vec3 from, std::function<void()> onArrive) {
    increaseTimePanel->IncreaseTime(from, std::move(onArrive));
}

// Counts the shown time up from a start value, second by second, while the text swells and turns
// green. The text grows in the first quarter of the duration and shrinks back in the last.
void UIInGameManager::ShowIncreaseTime(float from, int seconds, float duration, std::function<void()> onComplete) {
    // Nothing to count also means no division by zero seconds below, and the caller still gets its
    // answer at once.
    if (seconds == 0) return onComplete();
    showIncreaseTime_.Kill();
    float quarter = duration / 4;
    showIncreaseTime_ = Tween::Sequence(this);
    showIncreaseTime_.Insert(0, Tween::Scale(timerTmp, 1.5f, quarter));
    showIncreaseTime_.Insert(0, Tint(timerTmp, Color{0.5f, 1, 0, 1}, quarter));
    showIncreaseTime_.Insert(3 * quarter, Tween::Scale(timerTmp, 1, quarter));
    showIncreaseTime_.Insert(3 * quarter, Tint(timerTmp, Color(), quarter));
    for (int i = 0; i < seconds; ++i) {
        // The steps are spread over the first three quarters: 3 seconds in a duration of 1 show
        // from + 1 at 0, from + 2 at 0.25 and from + 3 at 0.5, so the last number stands before
        // the text shrinks.
        showIncreaseTime_.InsertCall((duration - quarter) / float(seconds) * float(i), [this, shown = from + float(i + 1)] {
            SetTime(shown, false);
            // A bonus can lift the time above the level's own, and SetFill then holds the bar at
            // full.
            SetFill(shown / InGameManager::Instance().Clock().PrimitiveTime());
        });
    }
    showIncreaseTime_.InsertCall(duration, std::move(onComplete));
}

// --- Caught items ---------------------------------------------------------------------------------

void UIInGameManager::ShowExpIncrease(int exp, Vec3 position) { expIncreaseController->ShowExp(exp, position); }
void UIInGameManager::ShowLevelUpText(std::function<void()> onComplete) { levelUpText->Show(std::move(onComplete)); }

void UIInGameManager::LootAFood(ItemInGame_Food& item) { ShowExpIncrease(item.Data()->score, item.Owner().Position()); }

void UIInGameManager::LootAnObjective(ItemInGame_Food& item) {
    objectivesPanel->LootAFoodObjective(item.Data()->id, item.Owner().Position(), 1);
}

void UIInGameManager::LootACoin(ItemInGame_Coin& item) {
    // The amount serves twice, as the points that rise here and as what the counter gains on
    // landing.
    ShowExpIncrease(item.data.amount, item.Owner().Position());
    eventItemsAndGoldsPanel->LootAnItem(item.data.id, item.Owner().Position(), item.data.amount);
}

void UIInGameManager::LootAnEventItem(ItemInGame& item) {
    // An event item shows one point and counts as one, whatever it is.
    ShowExpIncrease(1, item.Owner().Position());
    eventItemsAndGoldsPanel->LootAnItem(item.Data()->id, item.Owner().Position(), 1);
}

// The coins of one item fly in up to five handfuls.
void UIInGameManager::LootABonusCoin(ItemInGame_CoinBonus& item) {
    Vec3 place = item.Owner().Position();
    ShowExpIncrease(item.data.score, place);
    int coins = item.data.coin;
    // With no coins the handful below would be 0 and the next division would fail.
    if (coins <= 0) return;
    // Both divisions round up: 11 coins make handfuls of 3, four of them, and the last holds 11 -
    // 9 = 2. Up to five coins fly singly.
    int each = (coins + 4) / 5, count = (coins + each - 1) / each;
    // Four handfuls start 0.125 seconds apart and five 0.1, so the last leaves within half a
    // second. With three or fewer the gap is held at 0.15.
    float step = std::min(0.5f / float(count), 0.15f);
    for (int i = 0; i < count; ++i)
        objectivesPanel->LootABonusCoin(place, i + 1 < count ? each : coins - (count - 1) * each, step * float(i));
}

}  // namespace talmo
