/*
 * Lays out one turn of a spiral stair and gives it out as lines, as boxes or as a template.
 * StairAt alone decides where a stair stands and how it is turned, and both the outline and
 * Generate3DSteps ask it, so the drawing agrees with the boxes. The developer tool loads the
 * spiral's template; with a file name it draws the outline as SVG, and without one it makes the
 * boxes and writes their places down as YAML.
 */
#include "events/tower_climb/tower/spiral_stairs.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/core/files.h"
#include "engine/core/templates.h"
#include "engine/picture/renderers.h"
#include "engine/script/developer_tool.h"

namespace talmo {

DESCRIBE(SpiralStairsGizmo)

SpiralStairsGizmo::Place SpiralStairsGizmo::StairAt(int index) const {
    // With 12 steps, stair 3 stands 90 degrees on from the start and a quarter of the whole height
    // up. An index equal to steps would lie straight above stair 0, one totalHeight higher. The
    // number of steps mustn't be 0, as both shares divide by it.
    const float angle = glm::radians(startAngle + 360.f / float(steps) * float(index));
    const Vec3 outwards(std::cos(angle), 0, std::sin(angle));
    // Turns the box's z axis outwards, so stepWidth reaches away from the middle and stepLength
    // runs along the round. At angle 0 outwards is the x axis, and the turn is 90 degrees.
    return {outwards * (radius + stepWidth) + Vec3(0, baseOffset + totalHeight * float(index) / float(steps), 0),
            glm::angleAxis(std::atan2(outwards.x, outwards.z), Vec3(0, 1, 0))};
}

void SpiralStairsGizmo::DrawCircleGizmo(std::vector<Line>& into, Vec3 center, float radius) const {
    const auto at = [=](int i) {
        const float angle = glm::radians(12.f * float(i));
        return center + Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
    };
    // Thirty pieces of 12 degrees make 360, so the last one ends where the first began.
    for (int i = 0; i < 30; ++i) into.push_back({at(i), at(i + 1), gizmoColor.WithAlpha(0.3f)});
}

void SpiralStairsGizmo::DrawCylinderGizmo(std::vector<Line>& into, Vec3 center, float height, float radius) const {
    const Vec3 half(0, height / 2, 0);
    DrawCircleGizmo(into, center + half, radius);
    DrawCircleGizmo(into, center - half, radius);
    for (int i = 0; i < 20; ++i) {
        const float angle = glm::radians(18.f * float(i));
        const Vec3 side = center + Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
        into.push_back({side - half, side + half, gizmoColor.WithAlpha(0.3f)});
    }
}

void SpiralStairsGizmo::DrawStepGizmo(std::vector<Line>& into, int index) const {
    const auto [position, rotation] = StairAt(index);
    // The bits of the number choose the side along x, y and z. Corner 5 has bits 1 and 4 set, so
    // it lies at plus x, minus y and plus z.
    const auto corner = [&, position = position, rotation = rotation](int bits) {
        const Vec3 side(bits & 1 ? 0.5f : -0.5f, bits & 2 ? 0.5f : -0.5f, bits & 4 ? 0.5f : -0.5f);
        return position + rotation * (side * Vec3(stepLength, stepHeight, stepWidth));
    };
    // Two corners share an edge if they differ in one bit. Drawing only from the corner where the
    // bit is clear gives each of the 12 edges once.
    for (int from = 0; from < 8; ++from)
        for (int bit : {1, 2, 4})
            if (!(from & bit)) into.push_back({corner(from), corner(from | bit), gizmoColor});
}

std::vector<SpiralStairsGizmo::Line> SpiralStairsGizmo::Outline() const {
    std::vector<Line> lines;
    // The cylinder is placed by its middle, hence the half height. It reaches from baseOffset up
    // to baseOffset + totalHeight, the range in which StairAt sets the stairs.
    DrawCylinderGizmo(lines, {0, totalHeight / 2 + baseOffset, 0}, totalHeight, radius);
    for (int i = 0; i < steps; ++i) {
        DrawStepGizmo(lines, i);
        if (drawConnectingLines && i > 0) lines.push_back({StairAt(i - 1).position, StairAt(i).position, gizmoColor});
    }
    return lines;
}

void SpiralStairsGizmo::Generate3DSteps() {
    // The parent of an earlier call is used again and emptied first, so a second call doesn't
    // double the stairs. The loop counts the children, so each has to be gone at once.
    if (!stepsParent) stepsParent = GameObject::Create("GeneratedSteps", &Owner());
    while (stepsParent->ChildCount() > 0) DestroyNow(stepsParent->Child(0));
    for (int i = 0; i < steps; ++i) {
        GameObject& stair = *GameObject::Create("Step_" + std::to_string(i), stepsParent);
        const auto [position, rotation] = StairAt(i);
        // StairAt counts from this object, so its position is added to get a place in the world.
        stair.SetPosition(Owner().Position() + position);
        stair.SetRotation(rotation);
        stair.SetLocalScale({stepLength, stepHeight, stepWidth});
        auto& renderer = *stair.AddComponent<MeshRenderer>();
        renderer.mesh = Mesh::Get("box");
        if (stepMaterial) renderer.material = stepMaterial;
    }
}

namespace {

std::string Text(Vec3 numbers) {
    char text[96];
    std::snprintf(text, sizeof text, "[%.4f, %.4f, %.4f]", numbers.x, numbers.y, numbers.z);
    return text;
}

// As the level editor's designer sees it: from the side and a little from above.
std::string Drawing(const SpiralStairsGizmo& spiral) {
    // SVG counts y downwards, so height is taken off 1150, at 180 pixels a unit. The point (0, 1,
    // 0) lands at (300, 970). Depth shifts a point by 0.3 of its size: (0, 0, 1) lands at (300,
    // 1204), lower and so seemingly nearer.
    const auto point = [](Vec3 at) { return std::pair(300 + at.x * 180, 1150 - (at.y - at.z * 0.3f) * 180); };
    std::string svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"600\" height=\"1250\" style=\"background:#141a2a\">\n";
    char line[160];
    for (const auto& [from, to, color] : spiral.Outline()) {
        const auto [x1, y1] = point(from);
        const auto [x2, y2] = point(to);
        std::snprintf(line, sizeof line, "<path d=\"M%.1f %.1fL%.1f %.1f\" stroke=\"rgb(%.0f,%.0f,%.0f)\" opacity=\"%.1f\"/>\n", x1, y1, x2, y2,
                      color.r * 255, color.g * 255, color.b * 255, color.a);
        svg += line;
    }
    return svg + "</svg>\n";
}

ToolReport Write(const std::vector<std::string>& arguments) {
    auto& spiral = *Templates::Create<SpiralStairsGizmo>("events/tower_climb/spiral");
    // With a file name only the drawing is made; the stairs' template stays as it is.
    if (!arguments.empty()) {
        Files::Replace(arguments[0], Drawing(spiral), false);
        return {"Drawn into " + arguments[0]};
    }
    spiral.Generate3DSteps();
    // The text is built from the boxes just made, with places and turns taken against their
    // parent, because the file lists them as children again.
    std::string text = "# A turn of the tower's stairs. ./play --tool SpiralStairs writes them as spiral.yaml says.\nchildren:\n";
    for (const GameObject* stair : spiral.stepsParent->Children())
        text += "    - " + stair->name + ": {position: " + Text(stair->LocalPosition()) + ", rotation: " + Text(stair->LocalEuler()) +
                ", scale: " + Text(stair->LocalScale()) + ", MeshRenderer: {mesh: box, material: " + spiral.stepMaterial.Name() + "}}\n";
    const auto file = Files::ContentFolder() / "templates/events/tower_climb/stairs.yaml";
    Files::Replace(file, text, false);
    return {std::to_string(spiral.stepsParent->ChildCount()) + " stairs written"};
}

const DeveloperTool tool("SpiralStairs", "[FILE.svg]", "writes the tower's stairs anew, or draws their outline", &Write);

}  // namespace
}  // namespace talmo
