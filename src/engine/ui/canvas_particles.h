#pragma once
// Draws the Particles of its object on a canvas. They add it themselves.
#include "engine/ui/graphic.h"

namespace talmo {

class CanvasParticles final : public Graphic {
    COMPONENT(CanvasParticles, Graphic);
    void Draw(Painter& painter) override;

protected:
    void OnEnable() override;
};

}  // namespace talmo
