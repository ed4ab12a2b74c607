#pragma once
// A jointed 2D character on a canvas. It fits itself into its rectangle, and each of its parts is an object:
// what is put below a part moves with it. content/figures/NAME.yaml describes it:
//
//     use: mascot                               # builds on another figure
//     size: [400, 400]                          # its own units; (0, 0) is the middle
//     parts:                                    # later ones are drawn over earlier ones
//       body: {at: [0, -40], box: mascot_body, size: [240, 220]}
//       arm: {under: body, behind: true, at: [-110, 10], turn: 20, picture: glove, size: [90, 90], pivot: [0.5, 1]}
//       glove: {under: arm, dyedLike: body, ...}  # takes the body's colour in each skin
//     skins:
//       gold: {body: {box: mascot_gold}}        # what differs from the parts as they are
//     animations:
//       idle:                                   # keys add to the part as it stands: x, y, turn, scale, scale.x,
//         keys:                                 # scale.y, alpha, picture
//           body.y: 0 0, 1 8, 2 0               # seconds
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/content_name.h"
#include "engine/picture/sprite.h"

namespace talmo {

// One playing animation. Keep no pointer: it is gone once the next one takes its track.
struct FigureTrack {
    std::string animation;
    bool loop = false;
    float time = 0;
    float speed = 1;                      // below 0 runs backwards, from the end
    std::function<void()> onComplete;     // at the end of each round
    bool begun = false, over = false;
};

struct FigureNames {
    static constexpr const char* kKind = "figure";
    static bool Has(std::string_view name);
};

class Figure : public Component {
    COMPONENT(Figure, Component);
    FIELD(ContentName<FigureNames>, figure);  // the file in content/figures
    FIELD(std::string, skin);
    FIELD(std::string, startAnimation);   // on track 0 whenever the object is shown
    FIELD(bool, startLoop) = true;
    FIELD(float, speed) = 1;              // of all tracks; 0 freezes
    FIELD(bool, realTime) = false;
    FIELD(Color, color);                  // tints the whole figure, its alpha fades it
    FIELD(Signal<std::string>, onComplete);  // the animation's name, at the end of each round

    // A missing animation does nothing and gives null. Higher tracks override lower ones.
    FigureTrack* Play(std::string_view animation, bool loop = false, int track = 0);
    FigureTrack* Queue(std::string_view animation, bool loop = false, int track = 0);  // after the present one
    void Stop(int track);                 // its parts go back to how they stand without it
    void StopAll();
    FigureTrack* Track(int track);        // null when nothing plays there

    bool HasAnimation(std::string_view animation);
    float Length(std::string_view animation);  // 0 when missing
    bool HasSkin(std::string_view skin);
    void SetSkin(std::string_view skin);  // one that is missing changes nothing

    // Gives one part another picture; an empty one gives the skin's own back.
    void SetPicture(std::string_view part, const Sprite& picture, Vec2 scale = Vec2(1), Vec2 offset = Vec2(0));
    GameObject* Part(std::string_view name);  // null when missing

    void Advance(float seconds);          // shows the result at once, also while frozen
    void PlayState(std::string animation) { Play(animation); }
    OPERATION(PlayState);

    Figure();
    ~Figure() override;

protected:
    void OnEnable() override;
    void OnUpdate() override;

private:
    struct State;
    State& Ready();  // builds the parts on first use
    std::unique_ptr<State> state_;
};

}  // namespace talmo
