#pragma once
// Bend the line of a text, and bend it again whenever the text changes.
#include "engine/motion/curve.h"
#include "engine/ui/text.h"

namespace talmo {

class CurvedText : public Component {
    COMPONENT(CurvedText, Component);
    FIELD(Ref<Text>, text);                // none: the one on the same object
    FIELD(bool, dependOnRectBound) = true;  // the curve spans the rectangle, else the letters
    FIELD(Curve, vertexCurve) = Arc();      // over the width, 0 to 1
    FIELD(int, radialAlignment) = 4;        // the slope is taken over a step of 10 to the power of minus this

    void ForceWrapText();

protected:
    void OnEnable() override;
    void OnDisable() override;

    // Where the curve is at a letter's middle, and which way it runs there.
    struct Bend {
        float value;      // of the curve, in its own units
        float run, rise;  // rise counts in the curve's units
    };
    virtual Mat4 Placed(const Bend& bend) const { (void)bend; return Mat4(1); }

private:
    static Curve Arc();
    void OnLaidOut(Text* changed);
};

// An arc: letters rise and turn in the text's plane.
class CurveTmp : public CurvedText {
    COMPONENT(CurveTmp, CurvedText);
    FIELD(float, yCurveScaling) = 100;

protected:
    Mat4 Placed(const Bend& bend) const override;
};

// Bends towards the player, or away: letters move in depth. It shows on a canvas before a camera with perspective.
class CurveTmpZ : public CurvedText {
    COMPONENT(CurveTmpZ, CurvedText);
    FIELD(float, zCurveScaling) = 100;

protected:
    Mat4 Placed(const Bend& bend) const override;
};

}  // namespace talmo
