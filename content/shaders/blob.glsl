// A soft dark spot on the ground.
#include "scene.glsl"
between vec2 from;
between vec3 world;
between float strength;
#ifdef VERTEX
void main() {
    from = place * 2.0 - 1.0;
    strength = tinted.a;
    world = ToWorld(vec4(position, 1));
    gl_Position = viewProjection * vec4(world + vec3(0, 0.004, 0), 1);
}
#else
uniform vec4 color;
out vec4 result;
void main() {
    CutHole(world);
    float away = length(from);
    float dark = smoothstep(1.0, 0.45, away) * strength * color.a;
    result = vec4(color.rgb * dark, dark);
}
#endif
