/*
 * Shows the number of lives, the marks for their state and the time left. Enabling, a change of
 * the lives and the end of the countdown lead here to a drawing of what is known, a check of the
 * lives data, or both. The check waits for login and server time and then draws again. Offers from
 * others arrive by an event of their own and have their own mark.
 */
#include "app/lives/lives_ui.h"

#include "app/audio/audio_manager.h"
#include "app/lives/free_lives_popup.h"
#include "app/popups/popups_loader.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/time/system_real_time.h"
#include "net/sync/lives_messages.h"

namespace talmo {

DESCRIBE(LivesUI)

namespace {
bool IsReady() { return DataManager::Instance().LoginSuccess() && SystemRealTime::GetServerTimeSuccess(); }
}  // namespace

void LivesUI::OnStart() {
    EventManager& events = EventManager::Instance();
    events.UpdateLivesAction.Add(this, &LivesUI::OnLivesChanged);
    events.GetFreeLivesData.Add(this, &LivesUI::OnOfferedLives);
    events.UpdateTotalFreeLivesAction.Add(this, &LivesUI::ShowOfferedLives);
}

void LivesUI::OnDestroy() {
    if (EventManager::IsNull()) return;
    EventManager& events = EventManager::Instance();
    events.UpdateLivesAction.Remove(this, &LivesUI::OnLivesChanged);
    events.GetFreeLivesData.Remove(this, &LivesUI::OnOfferedLives);
    events.UpdateTotalFreeLivesAction.Remove(this, &LivesUI::ShowOfferedLives);
}

void LivesUI::OnEnable() {
    CurrencyUI_Base::OnEnable();
    // Set before WaitAndCheck, since its Refresh may already start the countdown.
    countdown->onAutoCompleteAction = [this] { OnTimeOver(); };
    WaitAndCheck();
    // Until a list arrives, Click reckons with no offers.
    freeLives_ = 0;
    if (!first_) StartTask(AskForOfferedLives());  // the first list comes with the login
    first_ = false;
}

void LivesUI::WaitAndCheck() {
    // The listeners stay from OnStart to OnDestroy, so events also arrive while this is inactive.
    // OnEnable catches up on them.
    if (!Owner().IsActive()) return;
    Refresh(SystemRealTime::DateTimeUtcNow());
    Check();
}

// The check brings the next life. What is known until then would only show a question mark.
void LivesUI::OnTimeOver() { IsReady() ? Check() : WaitAndCheck(); }

void LivesUI::Check() {
    // While one check still waits for the login, further events don't start a second.
    if (!check_.IsRunning()) check_ = StartTask(CheckAfterLogin());
}

Task LivesUI::CheckAfterLogin() {
    co_await Until(&IsReady);
    // Without a link the check tells the device's time, which may be another.
    LivesManager::CheckAndResetAllData([this] { Refresh(SystemRealTime::DateTimeUtcNow()); }, {}, true);
}

void LivesUI::Refresh(DateTime now) {
    // The states exclude each other: unlimited goes before full, and full before refilling. The
    // same now serves every question about time, so the state and the seconds left fit together.
    const bool unlimited = LivesManager::IsUnlimitedLives(now);
    const bool full = !unlimited && LivesManager::IsMaxLivesQuantity(showCacheLivesQuantity);
    const bool refilling = !unlimited && !full && IsReady();
    valueTMP->Owner().SetActive(!unlimited);
    SetValueIgnoreAnim(LivesManager::GetLivesQuantity(showCacheLivesQuantity));
    unlimitedMark->SetActive(unlimited);
    fullMark->SetActive(full);
    plusMark->SetActive(refilling && showPlus);
    if (unlimited) return ShowTimeLeft(LivesManager::GetUnlimitedSecondLeft(now));
    if (refilling) return ShowTimeLeft(LivesManager::GetSecondLeftToNextLives(now));
    countdown->Owner().SetActive(false);
    // Only two cases get this far: the lives are full, or some are lacking and login or server
    // time is missing. The mark is for the second.
    noInternetMark->SetActive(!full);
}

void LivesUI::ShowTimeLeft(int seconds) {
    // With 0 seconds or fewer there is nothing to count down, so the mark takes the countdown's
    // place.
    noInternetMark->SetActive(seconds <= 0);
    countdown->Owner().SetActive(seconds > 0);
    if (seconds > 0) countdown->InitTimeAndAutoCountdown(seconds);
}

void LivesUI::OnLivesChanged(const LivesData&) { WaitAndCheck(); }

void LivesUI::OnOfferedLives(const SCGetFreeLivesData& data) {
    freeLives_ = int(data.data.size());
    ShowOfferedLives(freeLives_);
}

void LivesUI::ShowOfferedLives(int count) {
    offeredMark->SetActive(count > 0);
    offeredLives->text = std::to_string(count);
}

void LivesUI::Click() {
    if (!AudioManager::IsNull()) AudioManager::Instance().Play(AudioManager::SoundName::OnClick);
    const bool enough = LivesManager::IsMaxLivesQuantity(false) ||
        LivesManager::IsUnlimitedLives(SystemRealTime::DateTimeUtcNow());
    // The list opens if lives are full or unlimited, or if offers are known. Only a player who
    // lacks lives and has no offers gets the other popup.
    if (!enough && freeLives_ == 0) return openNoMoreLives();
    Popups::Get<FreeLivesPopup>().OnShow();
}

}  // namespace talmo
