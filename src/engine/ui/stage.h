#pragma once
// 3D parts on a canvas: shows the meshes below its object, lit by the sun, inside its rectangle.
// They count in canvas units, so a mesh 1 wide wants a scale of some hundreds:
//
//     - Prize:
//         Rect: {size: [400, 400]}
//         Stage: {}
//         children:
//           - Coin: {scale: [300, 300, 300], rotation: [-60, 0, 0], MeshRenderer: {mesh: coin}}
#include <memory>

#include "engine/ui/graphic.h"

namespace talmo {

class RenderTarget;

class Stage final : public Graphic {
    COMPONENT(Stage, Graphic);
    FIELD(bool, still) = false;  // drawn once, then shown as it was

    Stage();
    ~Stage() override;
    void Draw(Painter& painter) override;
    void Renew();  // a still one shows what has changed

private:
    void DrawStage(const RectArea& area);
    std::unique_ptr<RenderTarget> target_;
};

}  // namespace talmo
