// Calm water with drifting bands of light.
#include "scene.glsl"
uniform vec4 color;
uniform vec4 light;
between vec3 world;
#ifdef VERTEX
void main() {
    world = ToWorld(vec4(position, 1));
    gl_Position = viewProjection * vec4(world, 1);
}
#else
out vec4 result;
void main() {
    CutHole(world);
    vec2 at = world.xz * 0.9;
    vec2 bend = vec2(sin(at.y * 1.7 + seconds * 0.6), cos(at.x * 1.4 - seconds * 0.5)) * 0.45;
    float a = sin((at.x + bend.x) * 2.1 + seconds * 0.35) * sin((at.y + bend.y) * 2.6 - seconds * 0.3);
    float b = sin((at.x - at.y + bend.y) * 1.3 + seconds * 0.2);
    float band = smoothstep(0.90, 1.0, 1.0 - abs(a + b * 0.35));
    result = vec4(mix(color.rgb, light.rgb, band * 0.35), 1);
}
#endif
