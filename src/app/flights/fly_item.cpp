/*
 * Launches copies of a template picture at short intervals and reports when they land. Play keeps
 * each flight in a shared Running record, so several can overlap; its timers call Launch, and each
 * picture calls Land on arrival. The record leaves running_ with its last landing or in OnDisable,
 * and onComplete is called then.
 */
#include "app/flights/fly_item.h"

#include "app/audio/sound_pool.h"
#include "app/widgets/popping_object.h"

namespace talmo {

DESCRIBE(FlyItem)

float FlyItem::Play(Flight flight) {
    // An amount of 40 with the default limit sends 15 pictures; onLand counts those, not the
    // amount.
    const int count = std::min(flight.amount, maxDisplay);
    if (count <= 0 || !Owner().IsActive()) {
        if (flight.onComplete) flight.onComplete();
        return 0;
    }
    auto running = std::make_shared<Running>(Running{std::move(flight), count});
    running_.push_back(running);
    const Vec3 start = PlaceIn(coinContainer ? *coinContainer : Owner(), *running->flight.from);
    running->launches = Tween::Sequence(this);
    for (int i = 0; i < count; ++i)
        running->launches.InsertCall(spawnInterval * float(i), [this, running, start] { Launch(running, start); });
    // With 15 pictures and default timings this is 0.75 + 1.2 = 1.95 seconds. The last one sets
    // out at 0.70 and lands at 1.90, one interval earlier.
    const float time = spawnInterval * float(count) + coinTemplate->Time(delayMove) + delayShowAmount;
    if (!running->flight.label.empty()) ShowLabel(running->flight, time);
    return time;
}

void FlyItem::Launch(const std::shared_ptr<Running>& running, Vec3 start) {
    // The goal has gone: the picture counts as landed without being made, so the total is still
    // reached and onComplete still comes.
    if (!running->flight.to) return Land(running);
    CoinInPlayReward* icon = Instantiate(*coinTemplate, coinContainer ? coinContainer.Get() : &Owner());
    icon->Owner().SetLocalPosition(start);
    icon->Owner().SetActive(true);
    if (running->flight.icon) icon->SetIconSprite(running->flight.icon);
    icon->AppearAndMoveToDes(delayMove, *running->flight.to, [this, running] { Land(running); });
    running->icons.push_back(icon);
}

void FlyItem::Land(const std::shared_ptr<Running>& running) {
    const Flight& flight = running->flight;
    // Holds the count before this landing, so an interval of 3 gives the effect at 0, 3 and 6, the
    // first, fourth and seventh arrivals. onLand below gets the count including this one.
    const int landed = running->landed++;
    if (GameObject* goal = flight.to) {
        if (desFx && (playDesFxInterval <= 0 || landed % playDesFxInterval == 0)) desFx->ShowFx(goal);
        if (auto* pops = goal->GetComponent<PoppingObject>()) pops->PlayPopping();
    }
    if (soundPool && !explodeSound.empty()) soundPool->PlaySound(explodeSound, 0.1f, 1);
    if (flight.onLand) flight.onLand(running->landed, running->count);
    if (running->landed < running->count) return;
    // Removed before the callback, so that an OnDisable set off by it can't complete this flight a
    // second time.
    std::erase(running_, running);
    if (flight.onComplete) flight.onComplete();
}

void FlyItem::ShowLabel(const Flight& flight, float at) {
    if (!amountLabel) return;
    Animator* label = Instantiate(*amountLabel, coinContainer ? coinContainer.Get() : &Owner());
    label->GetComponentInChildren<Text>(true)->text = flight.label;
    label->Owner().SetLocalPosition(PlaceIn(*label->Owner().Parent(), *flight.to) + Vec3(flight.labelAt, 0));
    Tween::Call(label, at, [label] {
        label->Owner().SetActive(true);
        label->Play("Show");
        Destroy(&label->Owner(), label->Length("Show"));
    });
}

void FlyItem::Skip(float timeScale) {
    for (const auto& running : running_) {
        running->launches.SetSpeed(timeScale);
        // Pictures that have landed are destroyed, which leaves empty Refs in the list.
        for (const auto& icon : running->icons)
            if (icon) icon->Skip(timeScale);
    }
}

void FlyItem::OnDisable() {
    // The list is taken out first, because an onComplete may call Play and change running_ during
    // the loop.
    for (const auto& running : std::exchange(running_, {})) {
        running->launches.Kill();
        for (const auto& icon : running->icons)
            if (icon) Destroy(&icon->Owner());
        // Called although pictures are still missing, so that whoever waits for the flight can go
        // on; onLand isn't called for them.
        if (running->flight.onComplete) running->flight.onComplete();
    }
}

}  // namespace talmo
