#pragma once
// The water around a board: shallow along the shore, with foam that comes and goes, and a few islets farther out.
#include <vector>

#include "engine/core/component.h"
#include "engine/picture/mesh.h"

namespace talmo {

class MeshRenderer;

class Sea : public Component {
    COMPONENT(Sea, Component);
    FIELD(std::vector<Mesh>, onIslets);
    FIELD(std::vector<Mesh>, afloat);
    FIELD(int, most) = 18;  // islets and boats

    void Surround(const std::vector<Vec3>& tileCenters, float tileSize);

private:
    struct Islet {
        Vec2 middle{0};
        float radius = 0;
    };
    void Scatter(const std::vector<Vec2>& places);
    void Show(const Mesh& mesh, Vec2 place, float size, float turn);

    std::vector<Islet> islets_;
    std::vector<Ref<GameObject>> things_;
};

}  // namespace talmo
