// What all things in the world share.
uniform mat4 viewProjection;
uniform vec3 eye;
uniform vec3 toSun;
uniform vec3 sunlight;
uniform float ambient;
uniform float seconds;

uniform float shade;
uniform float softness;
uniform mat4 toShadowMap;
uniform sampler2DShadow shadowMap;

uniform vec4 hole;  // x and z of its middle, radius

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 facing;
layout(location = 2) in vec2 place;
layout(location = 3) in vec4 worldX;
layout(location = 4) in vec4 worldY;
layout(location = 5) in vec4 worldZ;
layout(location = 6) in vec4 picturePart;
layout(location = 7) in vec4 tinted;
layout(location = 8) in vec4 changes;  // x: grey

vec3 ToWorld(vec4 local) { return vec3(dot(worldX, local), dot(worldY, local), dot(worldZ, local)); }
#else
void CutHole(vec3 world) {
    if (distance(world.xz, hole.xy) < hole.z * 1.02) discard;
}

// What falls into the hole sinks into its dark.
vec3 InHole(vec3 color, vec3 world) {
    float inside = step(distance(world.xz, hole.xy), hole.z * 1.1);
    return mix(color, vec3(0.03, 0.02, 0.08), inside * smoothstep(0.1, 2.2, -world.y));
}

// 1 in the light, less in the shadow of something.
float Lit(vec3 world) {
    if (shade <= 0.0) return 1.0;
    vec3 at = (toShadowMap * vec4(world, 1)).xyz;
    if (any(greaterThan(abs(at - 0.5), vec3(0.49)))) return 1.0;
    float light = 0.0;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x)
            light += texture(shadowMap, at + vec3(vec2(x, y) * softness, 0.0));
    return 1.0 - shade * (1.0 - light / 9.0);
}

vec3 Greyed(vec3 color, float share) { return mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), share); }
#endif
