/*
 * Sends views of won rewards to their counters and lifts the hold on an amount when its reward
 * lands. Begin opens the single Flight a component has at a time; the three play methods fill it
 * with pending rewards and timed tweens. Each landing ends in Release, and the release of the last
 * pending reward schedules Finish, which cleans up and calls onComplete. Coins run through
 * flyCoin, outside the flight's own sequence, and report back to Release.
 */
#include "app/flights/fly_rewards.h"

#include <cmath>

#include "app/audio/sound_pool.h"
#include "app/counters/pending_rewards.h"
#include "app/scenes/play_scene_manager.h"
#include "app/widgets/lock_action_manager.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/ui/pointer.h"
#include "foundation/pools/spawn_pool.h"
#include "foundation/text/number_formatter.h"

namespace talmo {

DESCRIBE(FlyRewards)

namespace {

constexpr const char* kPool = "ItemFly";
constexpr float kShrunk = 0.2f;  // what arrives is so small, and coins take so long to vanish before they stream

// Coins is static and outlives a FlyRewards, so a restarted game would otherwise still send off
// the old one's coins.
[[maybe_unused]] const SignalToken restarted = DataManager::OnRestartGameEvent.Add([] { FlyRewards::Coins = 0; });

bool IsAtHome() {
    return !PlaySceneManager::IsNullUnchecked() && PlaySceneManager::Instance().currentScene == PlayScene::Home;
}

}  // namespace

// --- One flight at a time -------------------------------------------------------------------------

void FlyRewards::Begin(std::function<void()> onComplete) {
    // Ends a flight still under way: its rewards count as landed and its onComplete runs before
    // the new one begins.
    Finish();
    flight_ = std::make_shared<Flight>();
    flight_->frame = Time::Frame();
    flight_->onComplete = std::move(onComplete);
    flight_->seq = Tween::Sequence(this).SetRealTime();
    LockActionManager* lock = IsAtHome() ? LockActionManager::Instance() : nullptr;
    // Noted, so that Finish unlocks only what this flight locked, even if the player has left home
    // by then.
    flight_->locks = lock;
    if (lock) lock->Lock();
}

// Also for what didn't come to fly, so that no counter stays too low.
void FlyRewards::Finish() {
    // Taken out first: a second call finds nothing, and onComplete may begin a new flight.
    const auto flight = std::exchange(flight_, nullptr);
    if (!flight) return;
    flight->seq.Kill();
    for (const RewardData& reward : flight->pending) PendingRewards::MinusResourceToCacheUI(reward);
    for (const auto& view : flight->views)
        if (view) PoolManager::Return(*view);
    if (LockActionManager* lock = flight->locks ? LockActionManager::Instance() : nullptr) lock->Unlock();
    if (flight->onComplete) flight->onComplete();
}

// Matches by type and quantity, so two equal rewards stand for each other and one call takes out
// one of them. What is no longer pending isn't subtracted again. flight_ must be set.
void FlyRewards::Release(const RewardData& reward) {
    auto& pending = flight_->pending;
    const auto found = std::ranges::find_if(pending, [&](const RewardData& one) {
        return one.rewardType == reward.rewardType && one.quantity == reward.quantity;
    });
    if (found == pending.end()) return;
    pending.erase(found);
    PendingRewards::MinusResourceToCacheUI(reward);
    const float lingers = flight_->views.empty() ? 0 : 0.1f;  // a level's coins have nothing left to show
    // The timer takes the place of the sequence in seq, so Finish can still kill it and Skip can
    // speed it up.
    if (pending.empty()) flight_->seq = Tween::Call(this, lingers, [this] { Finish(); }).SetRealTime();
}

void FlyRewards::OnUpdate() {
    if (flight_ && Input::WentDown()) Skip();
}

void FlyRewards::Skip() {
    if (flight_) flight_->seq.SetSpeed(skipTimeScale);
    if (flyCoin) flyCoin->Skip(skipTimeScale);
}

// --- Ways -----------------------------------------------------------------------------------------

CurrencyUI_Base* FlyRewards::CounterOf(RewardItemType type) const {
    for (const auto& counter : counters)
        if (counter && counter->Owner().IsActive() && counter->Shows(type)) return counter;
    return nullptr;
}

GameObject* FlyRewards::GoalOf(RewardItemType type) const {
    const CurrencyUI_Base* counter = CounterOf(type);
    return counter ? &counter->LandingPlace() : others && others->IsActive() ? others.Get() : nullptr;
}

// Enters the reward in views and pending alike; the caller still has to place the view and add the
// tweens that lead to its Release.
RewardUI& FlyRewards::AddView(const RewardData& reward) {
    RewardUI& view = *PoolManager::Get(kPool).Spawn(*dynamicReward, rewardContainer);
    view.Init(reward, "x");
    if (reward.quantity == 1 && view.txtQuantity) view.txtQuantity->Owner().SetActive(false);
    view.Owner().SetLocalRotation({1, 0, 0, 0});
    flight_->views.push_back(&view);
    flight_->pending.push_back(reward);
    return view;
}

// The view is only hidden here and goes back to the pool in Finish. Without a goal there is no
// arrival effect, but the reward is released all the same.
void FlyRewards::Land(const RewardData& reward, Ref<RewardUI> view, Ref<GameObject> goal) {
    if (view) view->Owner().SetActive(false);
    if (goal && desFx) desFx->ShowFx(goal);
    if (soundPool && !explodeSound.empty()) soundPool->PlaySound(explodeSound, 0.1f, 1);
    Release(reward);
}

void FlyRewards::FlyCoins(const RewardData& reward, GameObject& from) {
    const Ref<CurrencyUI_Base> counter = CounterOf(RewardItemType::Coin);
    // Nothing can fly, so the reward is released at once; otherwise it would stay pending and hold
    // up the end of the flight.
    if (!counter || !flyCoin) return Release(reward);
    const int before = PendingRewards::GetPreValueOfResource(RewardItemType::Coin);
    flyCoin->Play({.amount = reward.quantity,
                   .from = &from,
                   .to = &counter->LandingPlace(),
                   .label = "+" + NumberFormatter::FormatWithComma(reward.quantity),
                   .onLand = [=](int landed, int of) {
                       // With 100 before and 50 coming, 3 of 10 landed show 100 + 50 * 3 / 10 =
                       // 115. Double keeps the product from overflowing an int.
                       if (counter) counter->SetValueIgnoreAnim(int(std::nearbyint(before + double(reward.quantity) * landed / of)));
                   },
                   .onComplete = [self = Ref<FlyRewards>(this), flight = flight_, reward] {
                       // Coins may land after Finish has run. The captured pointer tells their
                       // flight from a newer one, whose equal reward they must not release.
                       if (self && self->flight_ == flight) self->Release(reward);
                   }});
}

void FlyRewards::PlayReward(const std::vector<Ref<RewardUI>>& rewardUIs, float delay, std::function<void()> onComplete) {
    // What several callers send off at once flies together.
    if (flight_ && flight_->frame == Time::Frame()) {
        flight_->onComplete = [first = std::move(flight_->onComplete), then = std::move(onComplete)] {
            if (first) first();
            if (then) then();
        };
    } else {
        Begin(std::move(onComplete));
    }
    float at = delay;
    for (const auto& shown : rewardUIs) {
        if (!shown || shown->Data().rewardType.empty()) continue;
        const RewardData reward(shown->Data().rewardType, shown->Data().quantity);
        RewardUI& view = AddView(reward);
        view.Owner().SetLocalPosition(PlaceIn(*rewardContainer, shown->Owner()));
        view.Owner().SetLocalScale(shown->Owner().LocalScale());
        const RewardItemType type = reward.GetRewardItemType();
        const Ref<GameObject> goal = GoalOf(type);
        if (type == RewardItemType::Coin) {
            // The raw pointer holds because the view is returned only in Finish, which kills this
            // sequence first.
            flight_->seq.Insert(at, Tween::Scale(view, 0, kShrunk)).InsertCall(at + kShrunk, [this, reward, from = &view.Owner()] {
                FlyCoins(reward, *from);
            });
        } else if (!goal) {
            flight_->seq.Insert(at, Tween::Scale(view, 0, flyDuration).SetEase(Ease::InBack));
            flight_->seq.InsertCall(at + flyDuration, [=, this, view = Ref<RewardUI>(&view)] { Land(reward, view, goal); });
        } else {
            const Vec3 start = view.Owner().LocalPosition(), end = PlaceIn(*rewardContainer, *goal), way = end - start;
            const bool fallsAlone = way.x < 0.01f && way.y < 0 && rewardUIs.size() == 1;
            // For way.y = -400 the default A1 and B1 put the control points at start + (-120, 280)
            // and end + (-120, 120), so the view rises first, bows to the left and comes down on
            // its goal.
            const Bezier path = fallsAlone ? Bezier{start + way.y * Vec3(A1, 0), end + way.y * Vec3(B1, 0), end} : Bezier::Bent(start, end, A, B);
            flight_->seq.Insert(at, Tween::MoveLocal(view, std::vector{path}, flyDuration).SetEase(flyCurve))
                .Insert(at + flyDuration / 2, Tween::Scale(view, kShrunk, flyDuration / 2).SetEase(scaleCurve))
                .InsertCall(at + flyDuration, [=, this, view = Ref<RewardUI>(&view)] { Land(reward, view, goal); });
        }
        // Skipped entries take up no time: with delay 0.1 and delayIdle 0.05 the rewards that fly
        // leave at 0.1, 0.15, 0.2.
        at += delayIdle;
    }
    // With nothing pending no Release will come, so onComplete and the unlocking depend on this
    // call.
    if (flight_->pending.empty()) Finish();
}

void FlyRewards::PlayAllRewardRemainInCache(const std::vector<RewardData>& rewardDatas, float delay, std::function<void()> onComplete) {
    Begin(std::move(onComplete));
    for (std::size_t i = 0; i < rewardDatas.size(); ++i) {
        const RewardData& reward = rewardDatas[i];
        RewardUI& view = AddView(reward);
        view.Owner().SetLocalPosition(Vec3(GetRewardItemPosition(int(i), int(rewardDatas.size()), space), 0));
        view.Owner().SetLocalScale(0);
        const RewardItemType type = reward.GetRewardItemType();
        const Ref<GameObject> goal = GoalOf(type);
        // With the default durations and no delay the third reward pops up at 0.4, leaves at 0.4 +
        // 0.2 + 0.5 = 1.1 and lands 0.25 later.
        const float pops = spawnIntervalDuration * float(i) + delay, leaves = pops + spawnDuration + idleDuration, flies = flyDuration / 2;
        Tween& seq = flight_->seq;
        seq.Insert(pops, Tween::Scale(view, 1, spawnDuration).SetEase(Ease::OutBack));
        if (type == RewardItemType::Coin) {
            seq.Insert(leaves, Tween::Scale(view, 0, kShrunk).SetEase(Ease::InBack))
                .InsertCall(leaves, [this, reward, from = &view.Owner()] { FlyCoins(reward, *from); });
            continue;
        }
        if (goal) seq.Insert(leaves, Tween::MoveLocal(view, PlaceIn(*rewardContainer, *goal), flies).SetEase(flyCurve));
        seq.Insert(leaves + flies / 2, Tween::Scale(view, kShrunk, flies / 2).SetEase(scaleCurve))
            .InsertCall(leaves + flies, [=, this, view = Ref<RewardUI>(&view)] { Land(reward, view, goal); });
    }
    if (flight_->pending.empty()) Finish();
}

void FlyRewards::StartPlay(std::function<void()> onComplete) {
    const int coins = std::exchange(Coins, 0);
    if (coins <= 0) {
        if (onComplete) onComplete();
        return;
    }
    Begin(std::move(onComplete));
    const RewardData reward(RewardItemType::Coin, coins);
    // Entered before FlyCoins, which may release it at once and would not find it otherwise.
    flight_->pending.push_back(reward);
    FlyCoins(reward, coinStart ? *coinStart : Owner());
}

// --------------------------------------------------------------------------------------------------

std::vector<RewardData> FlyRewards::GetNonRewardCardPackData(const std::vector<RewardData>& rewards) {
    std::vector<RewardData> others;
    for (const RewardData& reward : rewards)
        if (reward.GetRewardItemType() != RewardItemType::CardPack) others.push_back(reward);
    return others;
}

// One in the middle, then two to a row.
Vec2 FlyRewards::GetRewardItemPosition(int index, int totalItem, Vec2 space) {
    if (totalItem == 2) return {index == 0 ? space.x / 2 : -space.x / 2, 0};
    const int rows = (totalItem * 2 + 2) / 3, row = (index + 1) / 2;
    const float x = index % 3 == 0 ? 0 : index % 3 == 1 ? space.x / 2 : -space.x / 2;
    // Three items with a space of 200 by 200 lie at (0, -50), (100, 50) and (-100, 50), so their
    // two rows are evenly spread around zero.
    return {x, space.y * (float(row) - float(rows - 1) / 2) / 2};
}

}  // namespace talmo
