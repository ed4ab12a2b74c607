#pragma once
// Many small pictures that fly from an object, in the world or on a canvas. content/effects.yaml lists the effects;
// on a canvas their lengths count in its units.
//
//     Particles: {effect: confetti, playOnEnable: false}
#include <vector>

#include "engine/core/content_name.h"
#include "engine/motion/curve.h"
#include "engine/picture/renderers.h"

namespace talmo {

struct ParticleBurst {
    RECORD(ParticleBurst)
    FIELD(float, time) = 0;
    FIELD(int, count) = 0;
};

// Pairs are the ends of a range from which each particle takes its own value.
struct ParticleLook {
    RECORD(ParticleLook)
    FIELD(std::vector<Sprite>, sprites);  // each particle takes one of them, and one of the colours
    FIELD(std::vector<Color>, colors);
    FIELD(bool, glowing) = false;
    FIELD(float, duration) = 1;  // of the flow; particles live on after it
    FIELD(bool, loop) = false;
    FIELD(float, rate) = 0;      // particles a second
    FIELD(std::vector<ParticleBurst>, bursts);
    FIELD(Vec2, life){1, 1};     // seconds
    FIELD(Vec2, speed){1, 1};
    FIELD(Vec3, direction){0, 1, 0};
    FIELD(float, spread) = 180;  // degrees around the direction
    FIELD(Vec3, area){0};        // half of the box in which they start
    FIELD(Vec2, size){1, 1};
    FIELD(Vec2, angle){0, 0};
    FIELD(Vec2, spin){0, 0};     // degrees a second
    FIELD(float, gravity) = 0;   // 1 is a fall as on earth, or by 2,000 units a second squared on a canvas
    FIELD(float, drag) = 0;      // share of the speed lost a second
    FIELD(bool, flutter) = false;  // turns over while it flies, as paper does
    FIELD(bool, flat) = false;   // lies on the ground instead of facing the camera
    FIELD(Curve, sizeCurve) = Curve({{0, 1}});   // over the life, times the size
    FIELD(Curve, alphaCurve) = Curve({{0, 1}, {0.7f, 1}, {1, 0}});
};

struct EffectNames {
    static constexpr const char* kKind = "effect";
    static bool Has(std::string_view name);
};

struct Particle {
    Vec3 position, velocity;
    float age = 0, life = 1, size = 1, angle = 0, spin = 0, flutter = 0;
    int sprite = 0, color = 0;
};

class Particles final : public Renderer {
    COMPONENT(Particles, Renderer);
    FIELD(ContentName<EffectNames>, effect);
    FIELD(bool, playOnEnable) = true;
    FIELD(bool, realTime) = false;   // goes on while the game stands still
    FIELD(bool, moveAlong) = false;  // particles follow the object; on a canvas they always do
    FIELD(int, order) = 0;           // in the world, among transparent things
    FIELD(Signal<>, onStopped);      // the flow has ended and the last particle is gone

    // Has the pictures of all effects at hand. A window loads them meanwhile: call it once more when they are there.
    static void ReadyPictures();

    // A copy of the effect, to change: duration, gravity and the like.
    ParticleLook& Look();

    void Play();      // goes on when it was stopped before its end
    void Stop();      // no new ones; those in the air finish
    void StopNow();   // all gone at once
    void Restart();
    void RestartAll();  // with those below it; shows a hidden one
    void Step(float seconds);  // by hand
    bool IsPlaying() const { return state_ != State::Stopped; }  // while any are in the air
    bool IsFlowing() const { return state_ == State::Flowing; }
    int Count() const { return int(particles_.size()); }
    const std::vector<Particle>& All() const { return particles_; }
    // How one looks now.
    Color ColorOf(const Particle& particle) const;
    Vec2 SizeOf(const Particle& particle) const;
    const Sprite& SpriteOf(const Particle& particle) const;

    OPERATION(Play);
    OPERATION(Stop);
    OPERATION(Restart);

    void Collect(RenderQueue& queue) override;

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    enum class State { Stopped, Flowing, Ending };
    void Emit(int count);

    State state_ = State::Stopped;
    bool onCanvas_ = false;
    std::optional<ParticleLook> look_;
    float time_ = 0, owed_ = 0;
    std::vector<Particle> particles_;
};

}  // namespace talmo
