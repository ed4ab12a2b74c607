#pragma once
// A jointed 2D character, standing inside the user interface. content/motion/figures/NAME.yaml describes
// its parts, skins and animations; each part becomes a child object, so anything can be put below a part
// and moves with it.
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"

namespace talmo {

struct FigureData;

// One playing animation. It may be gone once the next one has taken its track: keep no pointer.
struct FigureTrack {
    std::string animation;
    bool loop = false;
    float time = 0;
    float speed = 1;                      // below 0 runs backwards, from the end
    std::function<void()> onComplete;     // at the end of each round
};

class Figure : public Component {
    COMPONENT(Figure, Component);
    FIELD(std::string, figure);           // the file in content/motion/figures
    FIELD(std::string, skin);
    FIELD(std::string, startAnimation);   // on track 0 whenever the object is shown
    FIELD(bool, startLoop) = true;
    FIELD(float, speed) = 1;              // of all tracks; 0 freezes
    FIELD(bool, realTime) = false;
    FIELD(Color, color);                  // tints the whole figure
    FIELD(Signal<std::string>, onComplete);  // the animation's name, at the end of each round

    // A missing animation does nothing and gives null. Higher tracks override lower ones.
    FigureTrack* Play(std::string_view animation, bool loop = false, int track = 0);
    FigureTrack* Queue(std::string_view animation, bool loop = false, int track = 0);  // after the present one
    void Stop(int track);                 // its parts go back to the pose of the tracks below
    void StopAll();
    FigureTrack* Track(int track);        // null when nothing plays there

    bool HasAnimation(std::string_view animation) const;
    float Length(std::string_view animation) const;  // 0 when missing
    bool HasSkin(std::string_view skin) const;
    void SetSkin(std::string_view skin);  // one that is missing changes nothing

    // Puts another picture into one slot; an empty one gives the skin's own back.
    void SetPicture(std::string_view slot, std::string_view picture, Vec2 scale = Vec2(1), Vec2 offset = Vec2(0));
    GameObject* Part(std::string_view name);  // null when missing

    void ResetPose();                     // as the file describes it
    void Advance(float seconds);          // shows the result at once, also while frozen
    void PlayState(std::string animation) { Play(animation); }
    void LoopState(std::string animation) { Play(animation, true); }
    OPERATION(PlayState);
    OPERATION(LoopState);

    Figure();
    ~Figure() override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;

private:
    struct State;
    State& Ready() const;  // builds the parts on first use
    mutable std::unique_ptr<State> state_;
};

}  // namespace talmo
