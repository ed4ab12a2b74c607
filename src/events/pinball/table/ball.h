#pragma once
#include "engine/motion/tween.h"
#include "engine/sound/sounds.h"
#include "events/pinball/table/path_data.h"

namespace talmo {

class SoundPool;

// The table's ball. It follows recorded ways, whose end is known before it starts.
class Ball : public Component {
    COMPONENT(Ball, Component);
    FIELD(std::vector<Ref<GameObject>>, trailFx);  // pictures that follow it, the nearest first
    FIELD(float, trailStep) = 1.6f;                // physics steps from one to the next
    FIELD(Ref<SoundPool>, soundPool);
    FIELD(ContentName<SoundNames>, bounceSound) = "Pinball_Hit";
    FIELD(ContentName<SoundNames>, endPath) = "Pinball_Land";
    FIELD(float, rise) = 120;                      // it comes up from so far below its place

    std::function<void()> onHit;  // a pin, where the ball is now

    void Init();  // back to its place, hidden
    void ShowBall(std::function<void()> onShown);  // nothing when it is there already
    void Sink(float depth);                        // the plunger goes down, the ball with it
    // `onComplete` runs at once when there is no way that brings so much.
    void PlayRecord(int point, std::function<void()> onComplete);
    void Stop();  // wherever it is; nothing follows

    Vec2 Place() const { return place_; }  // beside the table's other parts
    Vec2 OriginPos();

protected:
    void OnPhysicsStep() override;
    void OnLateUpdate() override;
    void OnDisable() override { Stop(); }

private:
    void Show(float step);
    void End();

    std::optional<Vec2> originPos_;
    Vec2 place_{0};
    PathData path_;
    int step_ = 0;
    std::function<void()> onComplete_;
    Tween rising_;
};

}  // namespace talmo
