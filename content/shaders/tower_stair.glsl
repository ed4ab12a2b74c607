// A block of the tower's stairs: light above, with a white edge at its front, and violet behind the tower.
#include "scene.glsl"
uniform vec4 above;
uniform vec4 front;
uniform vec4 beside;
uniform vec4 behind;

between vec3 local;
between vec3 scale;
between vec3 normal;
between float away;  // 1 in front of the tower, -1 behind it

#ifdef VERTEX
void main() {
    vec3 world = ToWorld(vec4(position, 1));
    local = position;
    scale = vec3(length(vec3(worldX.x, worldY.x, worldZ.x)), length(vec3(worldX.y, worldY.y, worldZ.y)), length(vec3(worldX.z, worldY.z, worldZ.z)));
    normal = facing;
    away = dot(normalize(world.xz), normalize(eye.xz));
    gl_Position = viewProjection * vec4(world, 1);
}
#else
out vec4 result;
void main() {
    vec3 own = normal.y > 0.5 ? above.rgb : abs(normal.z) > 0.5 ? front.rgb : beside.rgb;
    float pixel = max(fwidth(local.y * scale.y), 1e-4);
    if (normal.y < 0.5) {
        float depth = (0.5 - local.y) * scale.y;  // from the upper edge
        own = mix(own, vec3(1.0, 0.99, 0.96), clamp((0.035 - depth) / pixel + 0.5, 0.0, 1.0));
        own *= 1.0 - 0.16 * smoothstep(0.1, 1.0, depth / scale.y);
    } else {
        own *= 0.94 + 0.06 * smoothstep(-0.5, 0.5, local.z);
    }
    own = mix(own, own * behind.rgb, smoothstep(0.25, -0.5, away));
    result = vec4(own, 1);
}
#endif
