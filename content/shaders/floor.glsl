// Chequered ground with soft joints between its tiles, cut open by the hole. Tile meshes mark their curb and sides.
#include "scene.glsl"
uniform vec4 light;
uniform vec4 dark;
uniform vec4 curb;
uniform vec4 side;
uniform float joint;  // how dark the joints are

between vec3 world;
between vec3 normal;
between float part;

#ifdef VERTEX
void main() {
    world = ToWorld(vec4(position, 1));
    normal = ToWorld(vec4(facing, 0));
    part = max(place.y - 1.0, 0.0);
    gl_Position = viewProjection * vec4(world, 1);
}
#else
out vec4 result;
void main() {
    CutHole(world);
    vec2 cell = world.xz + 0.5;
    vec2 width = max(fwidth(cell), vec2(1e-5));
    // The chequer's colours run into each other over a pixel, so that far tiles don't flicker.
    vec2 wave = abs(fract(cell * 0.5 + 0.25) - 0.5) * 2.0 - 0.5;
    vec2 halves = clamp(wave / width, -0.5, 0.5) * 2.0;
    float chequer = 0.5 + 0.5 * halves.x * halves.y;
    vec3 own = mix(dark.rgb, light.rgb, chequer);
    // Joints: a soft dark line with light on its far side, as between cushions.
    vec2 fromEdge = abs(fract(cell) - 0.5);
    vec2 near = smoothstep(vec2(0.455), vec2(0.5), fromEdge);
    float fade = clamp(0.08 / max(width.x, width.y), 0.0, 1.0);
    own *= 1.0 - joint * max(near.x, near.y) * fade;

    own = mix(own, curb.rgb, clamp(part, 0.0, 1.0));
    own = mix(own, side.rgb, clamp(part - 1.0, 0.0, 1.0));
    vec3 n = normalize(normal);
    float bright = ambient + sunlight.x * dot(n, toSun);
    float flat_ = ambient + sunlight.x * toSun.y;
    result = vec4(own * (bright / flat_) * Lit(world), 1);
}
#endif
