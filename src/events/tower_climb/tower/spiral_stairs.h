#pragma once
// Lays out a spiral staircase. `./play --tool SpiralStairs` writes the stairs that the tower's parts share.
#include "engine/core/component.h"
#include "engine/picture/material.h"

namespace talmo {

class SpiralStairsGizmo : public Component {
    COMPONENT(SpiralStairsGizmo, Component);
    FIELD(int, steps) = 20;             // in a full turn
    FIELD(float, totalHeight) = 5;
    FIELD(float, radius) = 1;
    FIELD(float, startAngle) = 0;       // degrees
    FIELD(float, stepWidth) = 0.15f;    // along the radius, beyond which the stair's middle lies as far
    FIELD(float, stepLength) = 0.3f;
    FIELD(float, stepHeight) = 0.2f;
    FIELD(float, baseOffset) = 0;
    FIELD(Color, gizmoColor){1, 0.92156863f, 0.015686275f, 1};
    FIELD(bool, drawConnectingLines) = true;
    FIELD(Material, stepMaterial);
    FIELD(Ref<GameObject>, stepsParent);

    struct Line {
        Vec3 from, to;
        Color color;
    };
    std::vector<Line> Outline() const;  // of the stairs and of the cylinder around which they wind
    void Generate3DSteps();             // boxes, in place of those that were there

    struct Place {
        Vec3 position;
        Quat rotation;
    };
    Place StairAt(int index) const;

private:
    void DrawCylinderGizmo(std::vector<Line>& into, Vec3 center, float height, float radius) const;
    void DrawCircleGizmo(std::vector<Line>& into, Vec3 center, float radius) const;
    void DrawStepGizmo(std::vector<Line>& into, int index) const;
};

}  // namespace talmo
