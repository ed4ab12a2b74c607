// Thin lines between the cells of the ground, fading out with their distance.
#include "scene.glsl"
uniform vec4 color;
uniform vec4 line;

between vec3 world;

#ifdef VERTEX
void main() {
    world = ToWorld(vec4(position, 1));
    gl_Position = viewProjection * vec4(world, 1);
}
#else
out vec4 result;
void main() {
    vec2 fromLine = abs(fract(world.xz) - 0.5) / max(fwidth(world.xz), vec2(1e-5));
    float drawn = 1.0 - clamp(min(fromLine.x, fromLine.y) - 0.2, 0.0, 1.0);
    result = vec4(mix(color.rgb, line.rgb, drawn * line.a), 1);
}
#endif
