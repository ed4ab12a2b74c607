// The cushion around the hole. Who includes this paints it: Own gives the colour at a share of the way around, and at a
// share of the way from the opening outwards.
#include "scene.glsl"
uniform vec4 color;
uniform vec4 lip;     // next to the opening
uniform float gleam;  // of a light that runs around

between vec3 world;
between vec3 normal;
between vec2 at;
#ifdef VERTEX
void main() {
    world = ToWorld(vec4(position, 1));
    normal = ToWorld(vec4(facing, 0));
    at = place;
    gl_Position = viewProjection * vec4(world, 1);
}
#else
out vec4 result;
vec3 Own(float around, float across);

// 1 where `value` is within `reach` of 0, with an edge as soft as a pixel.
float Near(float value, float reach) {
    float soft = max(fwidth(value), 1e-4);
    return 1.0 - smoothstep(reach - soft, reach + soft, abs(value));
}

void main() {
    vec3 own = mix(Own(at.x, at.y), lip.rgb, Near(at.y, 0.17));
    vec3 n = normalize(normal), toEye = normalize(eye - world);
    vec3 shown = own * (ambient + sunlight * dot(n, toSun));
    float shine = pow(max(dot(n, normalize(toSun + toEye)), 0.0), 24.0);
    float run = abs(fract(at.x - seconds * 0.35) - 0.5);
    shown += shine * 0.35 + gleam * smoothstep(0.06, 0.0, run) * max(n.y, 0.0);
    result = vec4(shown, 1);
}
#endif
