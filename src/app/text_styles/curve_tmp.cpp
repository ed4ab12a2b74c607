/*
 * Bends a text by moving the corners of its letters after each layout. Enabling subscribes to the
 * layout signal and rebuilds the text; OnLaidOut then samples the curve at each letter and asks
 * the subclass's Placed for the matrix that moves it. Disabling unsubscribes first, so the rebuild
 * after it leaves the letters straight.
 */
#include "app/text_styles/curve_tmp.h"

#include <glm/gtc/matrix_transform.hpp>

namespace talmo {

DESCRIBE(CurvedText)
DESCRIBE(CurveTmp)
DESCRIBE(CurveTmpZ)

Curve CurvedText::Arc() {
    Curve arc;
    // Rises from 0 at both ends to 0.25 in the middle; with a scaling of 100 the middle letter
    // moves by 25.
    Curve::Parse("0 0, 0.057 0.102, 0.189 0.181, 0.352 0.232, 0.5 0.25, 0.648 0.232, 0.811 0.181, 0.943 0.102, 1 0", arc);
    return arc;
}

void CurvedText::OnEnable() {
    if (!text) text = GetComponent<Text>();
    Text::LaidOut().Add(this, &CurvedText::OnLaidOut);
    ForceWrapText();
}

void CurvedText::OnDisable() {
    Text::LaidOut().Remove(this, &CurvedText::OnLaidOut);
    if (text) text->Rebuild();
}

void CurvedText::ForceWrapText() {
    if (text) text->Rebuild();  // OnLaidOut bends it
}

void CurvedText::OnLaidOut(Text* changed) {
    // The signal tells of other texts too, so those are passed over.
    if (!text || changed != text) return;
    TextLayout& layout = text->Layout();
    const RectArea span = dependOnRectBound ? text->GetRect().Area() : layout.Bounds();
    if (layout.characters.empty() || span.width <= 0) return;
    // An alignment of 4 gives a step of 0.0001 of the width.
    const float step = std::pow(10.0f, -float(radialAlignment));
    for (TextCharacter& character : layout.characters) {
        if (!character.visible) continue;
        // The letter turns about this point, the middle of its width on the baseline, so corners
        // are taken relative to it.
        const Vec3 anchor((character.corners[0].x + character.corners[2].x) / 2, character.baseline, 0);
        const float at = (anchor.x - span.x) / span.width;
        const float value = vertexCurve.At(at);
        const Mat4 placed = Placed({value, span.width * step, vertexCurve.At(at + step) - value});
        for (Vec3& corner : character.corners) corner = anchor + Vec3(placed * Vec4(corner - anchor, 1));
    }
}

Mat4 CurveTmp::Placed(const Bend& bend) const {
    // The matrix turns the letter first and raises it afterwards, so the turn doesn't change the
    // direction of the raise.
    const Mat4 raised = glm::translate(Mat4(1), {0, bend.value * yCurveScaling, 0});
    return glm::rotate(raised, std::atan2(bend.rise * yCurveScaling, bend.run), Vec3(0, 0, 1));
}

Mat4 CurveTmpZ::Placed(const Bend& bend) const {
    const Mat4 moved = glm::translate(Mat4(1), {0, 0, bend.value * zCurveScaling});
    // A positive turn about Y sends the right side to negative depth; the minus makes it follow
    // the curve.
    return glm::rotate(moved, -std::atan2(bend.rise * zCurveScaling, bend.run), Vec3(0, 1, 0));
}

}  // namespace talmo
