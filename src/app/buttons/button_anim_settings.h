#pragma once
// What happens to a pressed button, the same for all: content/resources/Button DOT Animation Settings.yaml
#include "engine/core/content_name.h"
#include "engine/motion/tween.h"

namespace talmo {

struct ButtonDOTAnimSettings {
    RECORD(ButtonDOTAnimSettings)
    FIELD(float, duration) = 0.1f;
    FIELD(Vec2, toLocalRelativePos){0};
    FIELD(Curve, moveLocalPosAnimCurve) = Ease::Linear;
    FIELD(float, toZAngle) = 0;
    FIELD(Curve, rotateAnimCurve) = Ease::Linear;
    FIELD(Vec2, toScale){0.95f};
    FIELD(Curve, scaleAnimCurve) = Ease::Linear;

    static const ButtonDOTAnimSettings& Get();
};

struct ButtonAnimSettings : ButtonDOTAnimSettings {
    RECORD_FROM(ButtonAnimSettings, ButtonDOTAnimSettings)
    FIELD(float, greyImageMat) = 1;   // how grey a picture gets, 0 to 1
    FIELD(std::string, greyFontMat);  // kept, but see GreyFontMat

    static const ButtonAnimSettings& Get();
    static std::string GreyFontMat();  // a text style, in the player's language
};

// An object on its way down and up again. It moves on real time.
class PressMotion {
public:
    struct Parts {
        bool position, rotation, scale;
        float duration;
    };

    void Down(GameObject& object, const Parts& parts, Vec2 offset, const ButtonDOTAnimSettings& settings);
    void Up(GameObject& object, const Parts& parts, const ButtonDOTAnimSettings& settings);
    void End(GameObject& object, const Parts& parts);  // at rest at once

private:
    void NoteRest(GameObject& object);
    void Begin(GameObject& object);

    Tween seq_;
    bool isAway_ = false, knowsRest_ = false;
    Vec3 restPosition_{0}, restEuler_{0}, restScale_{1};
};

}  // namespace talmo
