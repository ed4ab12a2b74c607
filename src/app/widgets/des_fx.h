#pragma once
// A burst of particles where something arrives. DesFxManager keeps those that have ended for the next one.
#include <deque>

#include "engine/picture/particles.h"

namespace talmo {

class DesFx : public Component {
    COMPONENT(DesFx, Component);
    FIELD(Ref<Particles>, fx);  // none: those on the same object

    std::function<void()> OnCompleteCallback;  // once for each play

    void Init(std::function<void(DesFx&)> onReturn) { return_ = std::move(onReturn); }
    void Play();
    void Stop();

protected:
    void OnDisable() override { End(); }

private:
    void End();

    std::function<void(DesFx&)> return_;
    bool isPlaying_ = false, listens_ = false;
};

class DesFxManager : public Component {
    COMPONENT(DesFxManager, Component);
    FIELD(Ref<DesFx>, fxTemplate);
    FIELD(Ref<GameObject>, fxContainer);  // none: the manager's own object

    virtual void ShowFx(const GameObject* target, std::function<void()> onComplete = {});
    void SetContainer(GameObject* container) { fxContainer = container; }

private:
    std::deque<Ref<DesFx>> idle_;
};

}  // namespace talmo
