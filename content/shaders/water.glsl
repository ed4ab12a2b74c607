// Calm water with drifting bands of light and a glitter now and then. place.x is the distance from the shore, below 0 on
// an islet.
#include "scene.glsl"
uniform vec4 color;
uniform vec4 light;
uniform vec4 shallow;
uniform vec4 beach;
uniform vec4 meadow;
between vec3 world;
between float shore;
#ifdef VERTEX
void main() {
    world = ToWorld(vec4(position, 1));
    shore = place.x;
    gl_Position = viewProjection * vec4(world, 1);
}
#else
out vec4 result;

float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5453); }

void main() {
    CutHole(world);
    vec2 at = world.xz * 0.9;
    vec2 bend = vec2(sin(at.y * 1.7 + seconds * 0.6), cos(at.x * 1.4 - seconds * 0.5)) * 0.45;
    float a = sin((at.x + bend.x) * 2.1 + seconds * 0.35) * sin((at.y + bend.y) * 2.6 - seconds * 0.3);
    float b = sin((at.x - at.y + bend.y) * 1.3 + seconds * 0.2);
    float band = smoothstep(0.90, 1.0, 1.0 - abs(a + b * 0.35));

    float uneven = 0.07 * sin(world.x * 2.3 + world.z * 1.1) + 0.05 * sin(world.z * 3.1 - world.x * 1.7);
    float far = shore + uneven;
    float deep = smoothstep(0.1, 3.6, far);
    vec3 water = mix(shallow.rgb, color.rgb, deep);
    water = mix(water, light.rgb, band * mix(0.22, 0.32, deep));

    // Foam lies along the shore; a fainter line runs up to it and is gone.
    float breath = 0.05 * sin(seconds * 0.9 + world.x * 0.7 + world.z * 0.5);
    float foam = 1.0 - smoothstep(0.04, 0.2, shore + 0.6 * uneven + breath);
    float way = fract(seconds * 0.11 + 0.08 * sin(world.x * 0.4 + world.z * 0.3));
    float wave = 1.0 - smoothstep(0.0, 0.09, abs(far - 1.5 * (1.0 - way)));
    foam = max(foam * 0.75, wave * 0.5 * way * (1.0 - smoothstep(0.92, 1.0, way)));
    water = mix(water, vec3(1.0), foam);

    // One spark in a few cells, each in its own time.
    vec2 cell = floor(world.xz * 1.6);
    float own = Chance(cell);
    vec2 off = fract(world.xz * 1.6) - 0.5 - (vec2(own, fract(own * 17.0)) - 0.5) * 0.6;
    float shine = pow(max(sin(seconds * (0.5 + own) + own * 40.0), 0.0), 12.0) * step(0.72, own);
    float star = max(1.0 - 9.0 * abs(off.x) - 40.0 * abs(off.y), 1.0 - 40.0 * abs(off.x) - 9.0 * abs(off.y));
    water += max(star, 0.0) * shine * smoothstep(0.4, 0.8, far);

    vec3 land = mix(beach.rgb, meadow.rgb, smoothstep(0.30, 0.36, -far));
    result = vec4(mix(land, water, smoothstep(-0.07, -0.02, shore)), 1);
}
#endif
