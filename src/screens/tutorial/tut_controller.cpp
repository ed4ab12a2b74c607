/*
 * Leads a new player through numbered steps and through the introduction of each new booster.
 * Steps arrive as TUT_Action events: Take refuses those out of order, and OnTut swaps the speech
 * bubble, puts up or removes the border and shadow, or opens the bomb popup. A loaded level starts
 * the other path, where a gift is booked, shown and flown to its button before the BoosterTUT
 * lesson begins. Both paths are tied to events only while the component is enabled.
 */
#include "screens/tutorial/tut_controller.h"

#include "app/counters/pending_rewards.h"
#include "app/flights/fly_rewards.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_popup.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/script/state.h"
#include "foundation/singletons/event_manager.h"
#include "gameplay/camera/camera_view.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/hole/zadu_movement.h"
#include "gameplay/physics/board_physics.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "level/board/map_controller.h"
#include "level/items/item_transform_data.h"
#include "level/manager/level_manager.h"
#include "screens/boosters/introduce_booster_popup.h"
#include "screens/hud/ui_in_game_manager.h"
#include "screens/tutorial/booster_tut.h"

namespace talmo {

DESCRIBE(TUTController)
DESCRIBE(BombTUT)

static const Fill doAsTold(LevelExtras::doAsTold, [] {
    // A running booster lesson comes first; popups are closed only when there is none.
    if (auto* lesson = FindFirst<BoosterTUT>()) return lesson->Press();
    for (PopupBase* popup : Popups::Open())
        if (dynamic_cast<BombTUT*>(popup) || dynamic_cast<IntroduceBoosterPopup*>(popup)) popup->OnClose();
});
static const StateValue lesson("lesson", [] { return Value(TUTController::stepIndex); });

void TUTController::OnEnable() {
    EventManager::Instance().TUT_Action.Add(this, &TUTController::OnTut);
    EventManager::Instance().LoadDoneNewLevelAction.Add(this, &TUTController::CheckAndShowIntroduceBooster);
}

void TUTController::OnDisable() {
    // The event manager may be gone already when this is disabled; asking for its instance then
    // has no use.
    if (EventManager::IsNull()) return;
    EventManager::Instance().TUT_Action.Remove(this, &TUTController::OnTut);
    EventManager::Instance().LoadDoneNewLevelAction.Remove(this, &TUTController::CheckAndShowIntroduceBooster);
}

// --- The first levels -------------------------------------------------------------------------------

bool TUTController::Take(int step) {
    constexpr int kAny = -1;
    // Entry i is the step that must have been the last one for step i to be taken. With stepIndex
    // 1, step 2 passes and step 3 is refused, as it needs 2; a second 2 is refused as well. Steps
    // 0, 5 and 7 pass at any time, even repeated. Since stepIndex is static, it outlives the
    // controller.
    constexpr int kAfter[] = {kAny, 0, 1, 2, 3, kAny, 5, kAny};
    if (step < 0 || step >= int(std::size(kAfter)) || (kAfter[step] != kAny && kAfter[step] != stepIndex)) return false;
    stepIndex = step;
    return true;
}

void TUTController::OnTut(int step) {
    if (!Take(step)) return;
    switch (step) {
        case 0: return DestroyAllTUT();
        case 1: return Say(steer);
        case 2:   // it has moved
            Say(clear);
            // The handle is kept because the border appears only after a wait, and RemoveBorder
            // has to be able to call it off.
            bordering_ = StartTask(AddBorder());
            if (shadow) tutShadow_ = Instantiate(*shadow, &Owner());
            return;
        case 3:   // the first goal is done
            RemoveBorder();
            return Say(next);
        case 5: return Say(grow);
        case 7: return Popups::Get<BombTUT>().OnShow();
        // Steps 4 and 6 end up here: they only take the bubble away.
        default: return BeQuiet();
    }
}

void TUTController::DestroyAllTUT() {
    BeQuiet();
    RemoveBorder();
    for (PopupBase* popup : Popups::Open())
        if (auto* bomb = dynamic_cast<BombTUT*>(popup)) bomb->OnClose();
}

void TUTController::Say(const Ref<Bubble>& words) {
    BeQuiet();
    bubble_ = Instantiate(*words, &Owner());
    bubble_->OnShow();
}

void TUTController::BeQuiet() {
    // The member is emptied before the old bubble starts to hide, so Say can store a new one at
    // once. The old one is held by the callback and destroyed when it has hidden.
    if (const Ref<Bubble> old = std::exchange(bubble_, {})) old->OnHide([old] { Destroy(&old->Owner()); });
}

// Once the camera stands. Whatever is asked for lies within, also where it is out of the picture.
Task TUTController::AddBorder() {
    co_await Seconds(1.2);
    InGameManager& run = InGameManager::Instance();
    const GroundView view(Camera::Main());
    // The seen ground needn't be a rectangle, so each side is put halfway between its two corners:
    // left corners at x -6 and -4 give -5. The z bounds are then taken straight from the bottom
    // and top corners.
    Vec3 low = (view.TopLeft() + view.BottomLeft()) * 0.5f, high = (view.TopRight() + view.BottomRight()) * 0.5f;
    low.z = view.BottomLeft().z, high.z = view.TopLeft().z;
    const auto include = [&](Vec3 place) {
        constexpr float kRoom = 1;
        // Grows the box to hold the place with 1 to spare on each side: a place at x 7 moves a
        // high.x of 5 to 8.
        low = glm::min(low, place - kRoom), high = glm::max(high, place + kRoom);
    };
    // The hole itself counts too, or the walls could go up with it outside.
    include(run.ZaduGo()->Position());
    for (const ItemInGame* item : run.mapController->GetObjectiveItemList(true)) include(item->Owner().Position());
    for (const auto& item : run.mapController->GetObjectiveItemTransformList()) include(item->GetPos());
    border_ = GameObject::Create("Border", &run.boardPhysics->Owner());
    border_->layer = run.boardPhysics->holeWalls->layer;
    // Takes the centre and the full size: from -5 to 8 in x that is 1.5 and 13.
    BoardPhysics::AddWallsAround(*border_, (low + high) * 0.5f, high - low);
}

void TUTController::RemoveBorder() {
    // Stopped first, so that a border still waiting for its 1.2 s can't appear after the removal.
    bordering_.Stop();
    if (tutShadow_) Destroy(std::exchange(tutShadow_, {}).Get());
    // Past this point a border did stand; without one the hole's movement isn't touched.
    if (!border_) return;
    Destroy(border_.Get());
    border_ = nullptr;
    if (!InGameManager::IsNullUnchecked()) InGameManager::Instance().zaduController->zaduMovement->Release();
}

// --- A new booster ----------------------------------------------------------------------------------

// It is given and introduced, flies to its button, and is tried out at once.
void TUTController::CheckAndShowIntroduceBooster(int level) {
    DataManager& player = DataManager::Instance();
    const auto gift = player.GetBoosterTUTReward(level);
    // Without a gift the lesson is still checked, as it has a condition of its own.
    if (!gift) return CheckAndShowBoosterTUT(level);
    // This pause spans the introduction, the reward popup and the flight; tryOut ends it.
    PauseController::SetPauseCondition(PauseConditionType::IntroducePopup, true);
    PendingRewards::AddResourceToCacheUI(*gift);
    player.SetBoosterTUTGetRewardComplete(gift->rewardType);
    // The gift is booked before anything is shown; the popups and the flight below only display
    // it.
    player.AddReward({*gift}, SourceSinkTypeEnum::TUT, "Menu", "Reward after complete tut", true);

    const auto tryOut = [self = Ref(this), level] {
        // Lifted before self is tested, so the level doesn't stay paused if the controller is
        // gone.
        PauseController::SetPauseCondition(PauseConditionType::IntroducePopup, false);
        if (self) self->CheckAndShowBoosterTUT(level);
    };
    auto& introduction = Popups::Get<IntroduceBoosterPopup>();
    introduction.Init(Booster_PowerUp_Type(gift->GetRewardItemType()), gift->quantity);
    introduction.ShowThen([gift, tryOut] {
        auto& popup = Popups::Get<RewardPopup>();
        popup.OnShowWithNoBackground();
        // A quantity of 3 becomes three rewards of 1, so that each has its own picture to fly.
        const std::vector<RewardData> single(std::size_t(gift->quantity), RewardData(gift->rewardType, 1));
        popup.InitReward({"", single}, {}, RewardPopup::Layout::Circle, {.autoSkip = 0.5f});
        // The flight is started as the popup closes, since it needs the popup's reward pictures;
        // tryOut goes along as its last argument.
        popup.beforOnClose = [&popup, tryOut] {
            UIInGameManager::Instance().flyRewards->PlayReward(popup.RewardUIs(), 0.1f, tryOut);
        };
    });
}

void TUTController::CheckAndShowBoosterTUT(int level) {
    using enum Booster_PowerUp_Type;
    if (InGameManager::Instance().IsCoinMap()) return;  // there is no button to press
    // The order of the list decides: the first type that needs a lesson gets it, and the others
    // are left for another call.
    for (const auto type : {SizeUp, Magnet, Compass, Freeze, SpeedUp}) {
        if (!LevelManager::NeedToShowBoosterUnlockTUT(level, type)) continue;
        Instantiate(*boosterTUT, &Owner())->Init(type);
        return;
    }
}

}  // namespace talmo
