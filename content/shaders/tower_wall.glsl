// The round wall of the tower: bricks, a window at each half turn, and the shade of the stairs that wind around it.
// Parts meet without a seam, since all of it repeats with their height.
#include "scene.glsl"
uniform vec4 middle;
uniform vec4 edge;
uniform vec4 frame;
uniform vec4 glass;
uniform float stairs;  // of the part

between vec3 local;    // around the axis, from the part's foot up
between vec3 outwards;
between vec3 across;   // to the right, as the camera sees it

const float kPi = 3.14159265, kTurn = 5.0, kStair = 0.25, kThickness = 0.36;

#ifdef VERTEX
void main() {
    vec3 world = ToWorld(vec4(position, 1));
    vec3 axis = vec3(worldX.w, worldY.w, worldZ.w);
    float wide = length(vec3(worldX.x, worldY.x, worldZ.x)), high = length(vec3(worldX.y, worldY.y, worldZ.y));
    local = vec3(position.x * wide, (position.y + 0.5) * high, position.z * wide);
    outwards = ToWorld(vec4(facing, 0));
    across = normalize(cross(vec3(eye.x - axis.x, 0, eye.z - axis.z), vec3(0, 1, 0)));
    gl_Position = viewProjection * vec4(world, 1);
}
#else
out vec4 result;

float Box(vec2 from, vec2 halfSize, float radius) {
    vec2 past = abs(from) - halfSize + radius;
    return length(max(past, 0.0)) + min(max(past.x, past.y), 0.0) - radius;
}

void main() {
    float angle = atan(local.z, local.x), radius = length(local.xz);
    float pixel = max(fwidth(local.y), 1e-4) * 1.2;

    float side = dot(normalize(outwards), across);
    vec3 own = mix(middle.rgb, edge.rgb, smoothstep(0.15, 1.0, abs(side + 0.06)));

    // Bricks
    float row = floor(local.y / kTurn * 18.0);
    vec2 cell = vec2(fract(angle / (2.0 * kPi) * 16.0 + mod(row, 2.0) * 0.5), fract(local.y / kTurn * 18.0)) - 0.5;
    vec2 size = vec2(2.0 * kPi * radius / 16.0, kTurn / 18.0);
    float brick = Box(cell * size, size * 0.5 - 0.012, 0.045);
    float lower = Box((cell + vec2(0, -0.1)) * size, size * 0.5 - 0.012, 0.045);
    float inside = clamp(0.5 - brick / pixel, 0.0, 1.0);
    float tone = fract(sin(row * 12.9 + floor(angle / (2.0 * kPi) * 16.0 + mod(row, 2.0) * 0.5) * 78.2) * 437.5);
    own = mix(own * vec3(0.96, 0.92, 0.95), mix(own, vec3(1), 0.05 + 0.1 * step(0.55, tone)), inside);
    own *= 1.0 - 0.06 * inside * clamp(0.5 + lower / pixel, 0.0, 1.0);

    // A window opposite of the stairs
    float turned = angle / kPi;  // -1 to 1
    bool isFirst = turned > 0.0;
    vec2 from = vec2((angle - (isFirst ? 0.5 : -0.5) * kPi) * radius, local.y - (isFirst ? 0.75 : 0.25) * kTurn);
    float arch = min(length(from - vec2(0, 0.1)) - 0.2, Box(from + vec2(0, 0.1), vec2(0.2, 0.2), 0.03));
    float outer = arch - 0.055;
    own = mix(own, frame.rgb * (1.0 - 0.25 * abs(side)), clamp(0.5 - outer / pixel, 0.0, 1.0));
    vec3 light = mix(glass.rgb, vec3(1.0, 0.9, 0.62), smoothstep(-0.3, 0.3, from.y));
    light = mix(frame.rgb, light, clamp((abs(from.x) - 0.018) / pixel + 0.5, 0.0, 1.0));
    own = mix(own, light, clamp(0.5 - arch / pixel, 0.0, 1.0));

    // The shade below the stairs
    float stair = mod(floor(angle / (2.0 * kPi) * 20.0 + 0.5), 20.0);
    if (stair < stairs) {
        float below = mod(stair * kStair - kThickness - local.y, kTurn);
        own *= 1.0 - 0.3 * (1.0 - smoothstep(0.0, 0.42, below)) * vec3(0.6, 1.0, 0.7);
    }
    result = vec4(own, 1);
}
#endif
