#pragma once
// Pictures as soft as those of the package, made of a list of simple shapes. x points right, y up and z to the eye.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/picture/pixels.h"

namespace talmo {

struct Placement {
    glm::mat3 turn{1};  // may mirror
    float scale = 1;
    Vec3 at{0};

    Vec3 operator()(Vec3 point) const { return turn * point * scale + at; }
    Vec3 Undo(Vec3 point) const { return (point - at) * turn / scale; }
    Placement operator*(const Placement& inner) const { return {turn * inner.turn, scale * inner.scale, (*this)(inner.at)}; }
};
glm::mat3 Turned(Vec3 degrees);  // about x, then y, then z

struct Shape {
    std::function<float(Vec3)> distance;  // from its skin, negative inside
    std::function<float(Vec3)> along;     // 0 at its top or first point, 1 at its foot
    Vec3 middle{0};
    float reach = 1;  // nothing of it is farther from its middle
};
// `size` as docs/adding.md lists them; throws std::invalid_argument.
Shape MakeShape(const std::string& kind, const std::vector<float>& size, const std::vector<float>& at);

struct Body {
    enum class Work { Add, Cut, Dye };

    Shape shape;
    Placement place;
    std::vector<Vec3> colors;  // from its top to its foot
    Work work = Work::Add;
    float melt = 0, gloss = 0.25f, light = 0, foil = 0;

    Vec3 Middle() const { return place(shape.middle); }
    float Reach() const { return shape.reach * place.scale; }
    float Distance(Vec3 point) const { return shape.distance(place.Undo(point)) * place.scale; }
    Vec3 Color(Vec3 point) const;
};

struct Surface {
    Vec3 color{1};
    float gloss = 0, light = 0, foil = 0;
};

// The bodies of a list that can be met in some part of space.
class Bodies {
public:
    explicit Bodies(const std::vector<Body>& all);
    Bodies Near(Vec2 low, Vec2 high, float margin) const;  // a column before the eye
    bool IsEmpty() const { return entries_.empty(); }

    float Distance(Vec3 point) const;
    Surface At(Vec3 point) const;
    // Where a ray from the eye meets them: its z. None: it passes.
    std::optional<float> Meet(Vec2 ray) const;

private:
    struct Entry {
        const Body* body;
        Vec3 middle;
        float reach;
    };
    Bodies() = default;
    std::vector<Entry> entries_;
};

Vec3 Normal(const Bodies& bodies, Vec3 point);  // of their skin

struct Frame {
    Vec2 middle{0};
    float half = 1;
};
Frame FrameOf(const Bodies& bodies);  // what is visible fills it
Pixels DrawLit(const Bodies& bodies, int size, const Frame& frame);

}  // namespace talmo
