/*
 * Paints the particles held by the Particles component beside it, each as a turned, coloured
 * picture; without particles or sprites it paints nothing.
 */
#include "engine/ui/canvas_particles.h"

#include "engine/picture/particles.h"
#include "engine/ui/painter.h"

namespace talmo {

DESCRIBE(CanvasParticles)

void CanvasParticles::OnEnable() {
    Graphic::OnEnable();
    // Set on each enabling, whatever the field held before, so that touches pass through.
    touchable = false;
}

void CanvasParticles::Draw(Painter& painter) {
    auto* particles = GetComponent<Particles>();
    if (!particles || particles->All().empty() || particles->Look().sprites.empty()) return;
    for (const Particle& particle : particles->All()) {
        const float angle = glm::radians(particle.angle);
        // Half the size, since the corners lie half a width and half a height from the middle.
        const Vec2 size = particles->SizeOf(particle) * 0.5f;
        const Vec3 right = Vec3(std::cos(angle), std::sin(angle), 0) * size.x, up = Vec3(-std::sin(angle), std::cos(angle), 0) * size.y;
        const Vec3& at = particle.position;
        const Sprite::Place picture = particles->SpriteOf(particle).Locate();
        painter.Picture(*picture.texture, picture.part, {at - right - up, at - right + up, at + right + up, at + right - up},
                        {.color = particles->ColorOf(particle), .grey = particles->grey, .glowing = particles->Look().glowing});
    }
}

}  // namespace talmo
