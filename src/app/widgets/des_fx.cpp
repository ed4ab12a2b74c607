/*
 * Plays particle bursts from a pool. The manager takes an ended effect or makes a new one, places
 * it on the target and plays it. When it ends, the callback given to Init hides it and puts it
 * back in idle_.
 */
#include "app/widgets/des_fx.h"

#include "app/widgets/place_in.h"

namespace talmo {

DESCRIBE(DesFx)
DESCRIBE(DesFxManager)

void DesFx::Play() {
    if (!fx) fx = GetComponent<Particles>();
    if (!std::exchange(listens_, true)) fx->onStopped.Add(this, &DesFx::End);
    fx->Restart();
    isPlaying_ = true;
}

void DesFx::Stop() {
    if (fx) fx->StopNow();
    End();
}

// Stopping the particles, hiding the object and handing it back all lead here; the first one counts.
void DesFx::End() {
    if (!std::exchange(isPlaying_, false)) return;
    // Taken out before return_ runs: the effect is free again by the time `completed` is called,
    // so a new ShowFx from there can set its own callback on it.
    const auto completed = std::exchange(OnCompleteCallback, {});
    if (return_) return_(*this);
    if (completed) completed();
}

void DesFxManager::ShowFx(const GameObject* target, std::function<void()> onComplete) {
    DesFx* effect = nullptr;
    // Entries that have become null are dropped until a usable one turns up.
    while (!effect && !idle_.empty()) {
        effect = idle_.front();
        idle_.pop_front();
    }
    if (!effect) {
        effect = Instantiate(*fxTemplate, fxContainer ? fxContainer.Get() : &Owner());
        effect->Owner().SetLocalPosition(Vec3(0));
        effect->Init([this](DesFx& ended) {
            ended.Owner().SetActive(false);
            idle_.push_back(&ended);
        });
    }
    if (target) effect->Owner().SetLocalPosition(PlaceIn(*effect->Owner().Parent(), *target));
    effect->Owner().SetActive(true);
    effect->OnCompleteCallback = std::move(onComplete);
    effect->Play();
}

}  // namespace talmo
