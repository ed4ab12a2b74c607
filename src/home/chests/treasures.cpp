/*
 * Puts the star and the level treasure on the home screen as two live events, with a button and a
 * popup for each. Both kinds share the same code and differ by the kind handed through it; totals,
 * steps and payment come from StarLevelChestController. A won level adds to the total and to the
 * event's gain, which the bar holds back until the flights have landed. When a chest is due, it is
 * paid and saved first, and only then does its opening play, so that the show has no part in what
 * the player owns.
 */
#include "home/chests/treasures.h"

#include "app/flights/flow_outside.h"
#include "app/flights/fly_rewards.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/widgets/progress_views.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/core/run_options.h"
#include "foundation/text/any_text.h"
#include "home/buttons/home_button.h"
#include "home/menu/menu_ui.h"

namespace talmo {

DESCRIBE(TreasureButton)
DESCRIBE(StarLevelChestPopup)

namespace {

using Treasure = StarLevelChestController;
using ChestKind = Treasure::StarLevelProgress;

// The names must stay equal to those in Describe, since the result is dereferenced at once.
LiveEvent& EventOf(ChestKind kind) { return *LiveEvents::Find(kind == ChestKind::Star ? "star_chest" : "level_chest"); }

// Null when the menu has no such button or when it is inactive, so callers have to test the
// result.
TreasureButton* ButtonOf(ChestKind kind) {
    HomeButton* button = MenuUI::Instance().buttons->Find(EventOf(kind).name);
    return button && button->Owner().IsActive() ? button->GetComponent<TreasureButton>() : nullptr;
}

void Open(ChestKind kind) {
    StarLevelChestPopup& popup = Popups::Get<StarLevelChestPopup>();
    popup.OnShow();
    popup.Init(kind);
}

// The chest flies from its button, bursts open, and what was in it flies to the counters.
void Claim(ChestKind kind, std::function<void()> onComplete) {
    // Claiming comes first and its result is kept: from here on Reward() tells of the next chest,
    // no longer of the one being opened.
    const MultipleRewardData reward = Treasure::Of(kind).Claim();
    Ref<TreasureButton> button = ButtonOf(kind);
    // With no button there is no chest to fly, so the gift is presented as a plain bundle and
    // onComplete still goes along.
    if (!button) return MenuUI::FlyOnceSeen(RewardPopup::PresentBundle(reward), onComplete);
    button->ChestIcon().Init(&reward, ChestState::IdleAnim1);
    RewardPopup& popup = MenuUI::OpenChest(button->ChestIcon(), onComplete);
    // The popup's own closing step is kept and runs after the bar has been set going. The button
    // is tested again, because it may be gone by the time the popup closes.
    popup.beforOnClose = [button, fly = popup.beforOnClose] {
        if (button) button->IncreaseProgress();
        fly();
    };
}

// The callbacks look up controller and event when they run, not while this is built: the event can
// be found only once its entry exists. A win with 3 stars offers 3 to the star chest but 1 to the
// level chest, and gain grows by what Count says it took, which may differ from what was offered.
LiveEvent Describe(ChestKind kind) {
    const bool isStar = kind == ChestKind::Star;
    return {
        .name = isStar ? "star_chest" : "level_chest",
        .unlockLevel = &Treasure::GetLevelUnlock,
        .atHome = [kind] { Treasure::Of(kind).CheckAndResetData(); },
        .afterWin = [=](int stars) { EventOf(kind).gain += Treasure::Of(kind).Count(isStar ? stars : 1); },
        .title = isStar ? "Star Treasure" : "Level Treasure",
        .icon = isStar ? "star" : "goal_flag",
        .button = {.place = isStar ? HomePlace::StarChest : HomePlace::LevelChest,
                   .isShown = [kind] { return Treasure::Of(kind).IsShown(); },
                   .open = [kind] { Open(kind); },
                   .lockedGround = isStar ? UnlockGround::Blue : UnlockGround::Yellow,
                   .view = isStar ? "home/chests/star" : "home/chests/level"},
        .popups = {{HomeTurn::ForceClaimReward, isStar ? "StarChest" : "LevelChest", [kind] { return Treasure::Of(kind).IsDue(); },
                    [kind](auto onClosed) { Claim(kind, onClosed); }, false}},
    };
}

// For runs of the game that begin with well filled chests.
const PlayerValue filled("treasures", [](const std::string& text) {
    // Both totals get the same number. The dereference relies on the second function, which
    // accepts just the text that ParseInt can read.
    StarLevelChestData& data = DataManager::Instance().Events().starLevelChestData;
    data.levelProgress = data.starProgress = *ParseInt(text);
}, [](const std::string& text) { return ParseInt(text).has_value(); });

const LiveEvents::Entry star(Describe(ChestKind::Star)), level(Describe(ChestKind::Level));

}  // namespace

// --- Beside the play button ---------------------------------------------------------------------------

void TreasureButton::OnCreate() {
    // Added once on creation, not on each enabling, or the bar would be set running several times
    // for one landing.
    goal->allObjectsCompleteFlyAction.Add([this] { IncreaseProgress(); });
}

void TreasureButton::OnEnable() {
    // Changes raised while the button was disabled have passed it by, hence the Refresh at the
    // end.
    ListenWhileEnabled(LiveEvents::changed, this, &TreasureButton::Refresh);
    const MultipleRewardData reward = Treasure::Of(kind).Reward();
    chestIcon->Init(&reward, ChestState::IdleAnim);
    Refresh();
}

void TreasureButton::Refresh() {
    // Tag and bar exclude each other: the tag stands there while locked, the bar afterwards.
    const bool isUnlocked = Treasure::IsUnlocked();
    levelTag->SetActive(!isUnlocked);
    fillProgress->Owner().SetActive(isUnlocked);
    const Treasure& treasure = Treasure::Of(kind);
    // What still flies counts once it has landed.
    fillProgress->SetSlide(treasure.Shown(EventOf(kind).gain), treasure.Step(), false);
}

void TreasureButton::IncreaseProgress() {
    // Unlike Refresh, this holds nothing back, as it runs when things have landed or a chest has
    // been opened. The change is raised at the end of the run, since it makes enabled buttons
    // Refresh, which sets the bar without a run.
    const Treasure& treasure = Treasure::Of(kind);
    fillProgress->SetSlide(treasure.Shown(), treasure.Step(), true, [] { LiveEvents::changed.RaiseGuarded(); });
}

// --- What it is ---------------------------------------------------------------------------------------

void StarLevelChestPopup::Init(StarLevelProgress kind) {
    const Treasure& treasure = Treasure::Of(kind);
    const bool isStar = kind == ChestKind::Star;
    titleTmp->text = isStar ? Words::Of("9_Popups/STAR_LEVEL.STAR_TITLE", "Star Treasure")
                            : Words::Of("9_Popups/STAR_LEVEL.LEVEL_TITLE", "Level Treasure");
    ruleTmp->text = isStar ? Words::Of("9_Popups/STAR_LEVEL.STAR_RULE", "Collect Star to get the Star Treasure!")
                           : Words::Of("9_Popups/STAR_LEVEL.LEVEL_RULE", "Complete levels to get the Level Treasure!");
    starGo->SetActive(isStar);
    flagGo->SetActive(!isStar);
    progress->fill->Owner().GetComponent<Box>()->style = isStar ? "yellow_fill" : "green_fill";
    const MultipleRewardData reward = treasure.Reward();
    chestSpine->Init(&reward, ChestState::IdleAnim1);
    smallChest->Init(&reward, ChestState::Idle);
    // Stars are told within the present chest, levels since the chests opened. With a step of 10,
    // a total of 27, a threshold of 30 and 7 shown, stars read "7/10" and levels "27/30".
    const std::string words = isStar ? std::to_string(treasure.Shown()) + "/" + std::to_string(treasure.Step())
                                     : std::to_string(treasure.Total()) + "/" + std::to_string(treasure.Threshold());
    // The bar is filled by the present chest for both kinds, 0.7 in that example. Without the
    // casts the whole-number division would give 0 until the chest is full.
    progress->ForceSetSlide(words, float(treasure.Shown()) / float(treasure.Step()));
    // Slots beyond the chest's rewards are hidden, as the same popup serves both kinds and may
    // have shown more before.
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const bool holds = i < reward.rewardDatas.size();
        rewards[i]->Owner().SetActive(holds);
        if (holds) rewards[i]->Init(reward.rewardDatas[i]);
    }
}

void StarLevelChestPopup::OnPlay() {
    OnClose();
    MenuUI::Instance().OnPlayClick();
}

void StarLevelChestPopup::ShowSample() {
    OnShow();
    Init(ChestKind::Level);
}

}  // namespace talmo
