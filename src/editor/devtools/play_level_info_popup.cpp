/*
 * Records a test play while it runs and shows it as a chart or as text. Each frame the popup looks
 * for the level manager and hooks itself to its events, which then fill one LevelPlayInfo.
 * Selecting a tab builds the chart or the two texts from the record as it stands at that moment.
 * The chart hands each pair of bars its values and shares, and the pair grows to them by itself.
 * The two bar modes belong to the popup and are passed down to the pairs.
 */
#include "editor/devtools/play_level_info_popup.h"

#include "engine/motion/tween.h"
#include "engine/script/state.h"
#include "foundation/common/core_extensions.h"
#include "gameplay/hole/growth.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"

namespace talmo {

DESCRIBE(PlayLevelInfo_LevelChart)
DESCRIBE(PlayLevelInfoPopup)

namespace {

constexpr Key kShowKey = Key::S;

// Only a test play has the statistics.
const Fill isKeyTaken(FloatingJoystick::isKeyTaken, [](Key key) { return key == kShowKey && !PlayLevelInfoPopup::IsNull(); });

// Hidden, Normal, Forced and then Hidden again; the 3 has to match the number of modes.
BarMode Next(BarMode mode) { return BarMode((int(mode) + 1) % 3); }

const char* StyleOf(BarMode mode) {
    return mode == BarMode::Hidden ? "editor_quiet" : mode == BarMode::Normal ? "editor_button" : "editor_on";
}

const StateValue played("played", [] {
    return PlayLevelInfoPopup::IsNull() ? Value() : Json::ToValue(TypeOf<LevelPlayInfo>(), &PlayLevelInfoPopup::Instance().Info(), {});
});

}  // namespace

// --- One pair of bars -----------------------------------------------------------------------------

void PlayLevelInfo_LevelChart::InitProps(int number, int exp, float expShare, float duration, float durationShare) {
    levelTmp->text = std::to_string(number);
    expTmp->text = std::to_string(exp);
    char seconds[32];
    std::snprintf(seconds, sizeof(seconds), "%.1fs", duration);
    durationTmp->text = seconds;
    expShare_ = durationShare_ = 0;
    // The tweens write to the two shares, and OnUpdate turns these into the size of the bars. A
    // share above 1 is cut, so that no bar leaves the chart.
    Tween::To(this, &PlayLevelInfo_LevelChart::expShare_, Clamp01(expShare), 0.25f);
    Tween::To(this, &PlayLevelInfo_LevelChart::durationShare_, Clamp01(durationShare), 0.25f);
}

// Each has half of the room, or all of it when the other one is hidden.
void PlayLevelInfo_LevelChart::OnUpdate() {
    const auto show = [this](Rect& bar, Text& label, BarMode mode, float left, float right, float share) {
        bar.Owner().SetActive(mode != BarMode::Hidden);
        bar.SetAnchors({{left, 0}, {right, share}});
        // The label is made transparent instead of being switched off. Forced shows it at all
        // times, the other modes while the mouse is over the pair.
        label.color.a = mode == BarMode::Forced || isUnderMouse_ ? 1 : 0;
    };
    // With both bars shown, one ends at 0.48 and the other begins at 0.52, which leaves a gap of
    // 4% of the width between them.
    const bool isAlone = showExpType_ == BarMode::Hidden || showDurationType_ == BarMode::Hidden;
    show(*expBar, *expTmp, showExpType_, 0, isAlone ? 1 : 0.48f, expShare_);
    show(*durationBar, *durationTmp, showDurationType_, isAlone ? 0 : 0.52f, 1, durationShare_);
}

// --- The popup ------------------------------------------------------------------------------------

void PlayLevelInfoPopup::Subscribe() {
    // This runs each frame, so heard_ remembers which manager already has the handlers; without it
    // every event would be counted many times over. Another manager is another object and gets
    // handlers of its own.
    if (InGameManager::IsNullUnchecked() || heard_ == &InGameManager::Instance()) return;
    InGameManager& run = InGameManager::Instance();
    heard_ = &run;
    const auto begin = [this, &run] {
        // The record starts empty with each level, since the times and counts of the level before
        // would otherwise stay in it.
        levelPlayInfo_ = {};
        levelPlayInfo_.level = run.GameLevel();
        levelPlayInfo_.expPerLevelList = LevelConfig::LevelExp();
    };
    begin();  // its first level may have started in the frame that made it
    run.OnStartNewLevelEvent.Add(begin);
    run.OnZaduLevelUpEvent.Add([this, &run] { levelPlayInfo_.OnLevelUp(run.ZaduLevel(), run.Clock().TimeLapse()); });
    run.OnCompleteALevelEvent.Add([this, &run] { levelPlayInfo_.completeDuration = run.Clock().TimeLapse(); });
    for (auto* used : {&run.OnUseBoostersEvent, &run.OnUsePowerUpsEvent})
        used->Add([this](Booster_PowerUp_Type type, int amount) { levelPlayInfo_.OnUsePowerUpBoosters(type, amount); });
}

void PlayLevelInfoPopup::OnUpdate() {
    Subscribe();
    if (!heard_) return Hide();  // no level is played
    // S does nothing while the popup is open, so the tab that is being read does not jump back to
    // the chart.
    if (Input::KeyWentDown(kShowKey) && !content->IsActiveSelf()) Show();
    else if (Input::KeyWentDown(Key::H)) Hide();
}

void PlayLevelInfoPopup::Show() {
    content->SetActive(true);
    SelectField(0);
}

void PlayLevelInfoPopup::SelectField(int index) {
    chartField->SetActive(index == 0);
    textField->SetActive(index == 1);
    for (int i = 0; i < int(tabs.size()); ++i) tabs[i]->style = i == index ? "editor_on" : "editor_button";
    // Just the chosen tab is filled, and it is filled anew at each selection.
    if (index == 0) return ShowChart();
    dataTmp->text = levelPlayInfo_.ToRawData(true);
    jsonTmp->text = levelPlayInfo_.ToJson();
}

void PlayLevelInfoPopup::ShowChart() {
    const std::vector<float>& times = levelPlayInfo_.levelUpCompletionList;
    const int count = int(times.size());
    while (chartContainer->ChildCount() < count) Instantiate(*chartItem, chartContainer);
    // Items are reused and never taken away here: 5 items and 3 growths leave the last two
    // inactive.
    for (int i = 0; i < chartContainer->ChildCount(); ++i) {
        chartContainer->Child(i)->SetActive(i < count);
        if (i >= count) continue;
        // Shares are measured against the last growth, so its bars are full: with three growths
        // the third item divides GetExpRequired(4) by itself. Times of 10, 25 and 40 give shares
        // of 0.25, 0.625 and 1.
        const int exp = LevelConfig::GetExpRequired(i + 2);
        chartContainer->Child(i)->GetComponent<PlayLevelInfo_LevelChart>()->InitProps(
            i + 1, exp, float(exp) / float(LevelConfig::GetExpRequired(count + 1)), times[i], times[i] / times.back());
    }
    // This has to follow the loop, because items that were just made do not know the popup's modes
    // yet.
    ShowBars();
}

void PlayLevelInfoPopup::ShowBars() {
    for (GameObject* item : chartContainer->Children()) item->GetComponent<PlayLevelInfo_LevelChart>()->SetShowType(showExpType_, showDurationType_);
    expButton->style = StyleOf(showExpType_);
    durationButton->style = StyleOf(showDurationType_);
}

void PlayLevelInfoPopup::ChangeShowExpType() {
    // The values stay as they are and InitProps is not called, so the bars change their look
    // without growing again.
    showExpType_ = Next(showExpType_);
    ShowBars();
}
void PlayLevelInfoPopup::ChangeShowDurationType() {
    showDurationType_ = Next(showDurationType_);
    ShowBars();
}

void PlayLevelInfoPopup::CopyRawData() { CoreExtensions::CopyToClipboard(levelPlayInfo_.ToRawData(false)); }
void PlayLevelInfoPopup::CopyJsonData() { CoreExtensions::CopyToClipboard(levelPlayInfo_.ToJson()); }

}  // namespace talmo
