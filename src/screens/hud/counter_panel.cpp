/*
 * Runs the row of counters and the icons that fly to them, for the panels built on top of it.
 * Counters and icons are switched off and kept in pools when done, and taken from there before a
 * new one is made from the template. The row list and the dictionary by id describe the same
 * counters, so both change together. A flight stays in flyUsingList_ until it lands or is cleared
 * away, and that list is what IsPlayingAnim reads.
 */
#include "screens/hud/counter_panel.h"

#include <array>

#include "app/audio/audio_manager.h"
#include "engine/core/time.h"
#include "screens/hud/board_to_hud.h"

namespace talmo {

DESCRIBE(CounterPanel)

namespace {

template <class T>
T& Take(std::vector<Ref<T>>& pool, const Ref<T>& original, const Ref<Rect>& parent) {
    while (!pool.empty()) {
        Ref<T> pooled = pool.back();
        pool.pop_back();
        // A pooled reference may have gone null, so it is dropped and the next one tried.
        if (!pooled) continue;
        pooled->Owner().SetActive(true);
        return *pooled;
    }
    T* made = Instantiate(*original, &parent->Owner());
    made->Owner().SetActive(true);
    return *made;
}

template <class T>
void PutAway(std::vector<Ref<T>>& pool, T& item) {
    item.Owner().SetActive(false);
    pool.push_back(&item);
}

// What is caught quickly one after the other rings up and down a scale; at once it rings once.
void RingForCatch() {
    constexpr std::array kScale{0.667f, 0.749f, 0.891f, 1.f, 1.122f, 1.335f};  // D E G A B D: they lie well in the tune
    constexpr int kTop = int(kScale.size()) - 1;
    constexpr double kAtOnce = 0.07, kInARow = 0.6;
    static double last = -1;
    static int step = 0;
    const double since = Time::UnscaledNow() - last;
    // Returning without touching last measures the whole burst from the ring that was heard.
    if (since < kAtOnce || AudioManager::IsNull()) return;
    step = since < kInARow ? (step + 1) % (2 * kTop) : 0;
    last += since;
    // The step runs from 0 to 9 and is folded at 5: step 4 plays index 4, step 5 the top, step 6
    // index 4 again, step 9 index 1, and then 0 follows.
    AudioManager::Instance().SetPitchAndPlay(AudioManager::SoundName::Objecttive_Get, kScale[std::size_t(kTop - std::abs(kTop - step))]);
}

}  // namespace

Vec2 CounterPanel::CounterSize() const { return Rect::Of(objectiveTemplate->Owner())->size; }

// The id must not be in the row yet, or the dictionary would lose the older counter.
UIObjective& CounterPanel::Spawn(const std::string& id, int amount, int maxAmount) {
    UIObjective& counter = Take(objectivePool_, objectiveTemplate, objectivesContainer);
    counter.Init(id, amount, maxAmount);
    objectivesDic_[id] = &counter;
    activatingObjects_.push_back(&counter);
    return counter;
}

void CounterPanel::DeSpawn(UIObjective& counter) {
    std::erase(activatingObjects_, Ref<UIObjective>(&counter));
    objectivesDic_.erase(counter.ItemId());
    PutAway(objectivePool_, counter);
}

void CounterPanel::DeSpawnAll() {
    // The move must end first, or it would go on shifting counters that are already back in the
    // pool.
    moveSeq_.Kill();
    for (const Ref<UIObjective>& counter : std::exchange(activatingObjects_, {})) PutAway(objectivePool_, *counter);
    objectivesDic_.clear();
}

UIObjective* CounterPanel::CounterOf(const std::string& id) const {
    auto found = objectivesDic_.find(id);
    return found == objectivesDic_.end() ? nullptr : found->second.Get();
}

Vec2 CounterPanel::StartOf(Vec3 onBoard) const {
    return BoardToHud({onBoard.x, Random::Range(-0.1f, 0.15f), onBoard.z}, *flyContainer);
}

UIObjectiveFly& CounterPanel::Fly(UIObjective& counter, Vec2 from, std::function<void()> onLand) {
    UIObjectiveFly& fly = Take(flyPool_, flyTemplate, flyContainer);
    Rect& rect = *Rect::Of(fly.Owner());
    rect.SetPosition(from);
    rect.Place();
    flyUsingList_.push_back(&fly);
    RingForCatch();
    fly.StartFly(counter.ItemId(), counter.IconRect(), [this, &fly, onLand = std::move(onLand)] {
        // The icon leaves the list before onLand runs, so IsPlayingAnim no longer counts it there.
        std::erase(flyUsingList_, Ref<UIObjectiveFly>(&fly));
        PutAway(flyPool_, fly);
        onLand();
    });
    return fly;
}

void CounterPanel::DeSpawnAllFly() {
    for (const Ref<UIObjectiveFly>& fly : std::exchange(flyUsingList_, {})) PutAway(flyPool_, *fly);
}

}  // namespace talmo
