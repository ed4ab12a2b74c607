// The inside of the hole: bright at its mouth, black below.
#include "scene.glsl"
uniform vec4 color;
uniform vec4 deep;
between float depth;
between vec3 normal;
between vec3 tint;
#ifdef VERTEX
void main() {
    depth = place.y;
    tint = tinted.rgb;
    normal = ToWorld(vec4(facing, 0));
    gl_Position = viewProjection * vec4(ToWorld(vec4(position, 1)), 1);
}
#else
out vec4 result;
void main() {
    float light = 0.85 + 0.3 * dot(normalize(normal), toSun);
    result = vec4(mix(color.rgb * tint * light, deep.rgb, smoothstep(0.0, 0.85, depth)), 1);
}
#endif
