#include "scene.glsl"
uniform vec4 color;
uniform sampler2D picture;
uniform float gloss;

between vec3 world;
between vec3 normal;
between vec2 at;
between vec4 tint;
between float grey;

#ifdef VERTEX
void main() {
    world = ToWorld(vec4(position, 1));
    normal = ToWorld(vec4(facing, 0));
    at = picturePart.xy + place * picturePart.zw;
    tint = tinted * color;
    grey = changes.x;
    gl_Position = viewProjection * vec4(world, 1);
}
#else
out vec4 result;
void main() {
    vec3 n = normalize(normal);
    vec3 toEye = normalize(eye - world);
    float light = dot(n, toSun);
    vec3 own = texture(picture, at).rgb * tint.rgb;
    vec3 shown = own * (ambient + sunlight * light);
    // A soft shine as of glazed clay, and light from the sky along the rim.
    float shine = pow(max(dot(n, normalize(toSun + toEye)), 0.0), 28.0);
    float rim = pow(1.0 - max(dot(n, toEye), 0.0), 3.0) * max(n.y, 0.0);
    shown += gloss * (shine * 0.35 + rim * 0.12);
    result = vec4(InHole(Greyed(shown, grey), world), 1) * tint.a;
}
#endif
