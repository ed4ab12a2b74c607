// A picture that stands in the world without light of its own.
#include "scene.glsl"
uniform vec4 color;
uniform sampler2D picture;
between vec2 at;
between vec4 tint;
between float grey;
#ifdef VERTEX
void main() {
    at = picturePart.xy + place * picturePart.zw;
    tint = tinted * color;
    grey = changes.x;
    gl_Position = viewProjection * vec4(ToWorld(vec4(position, 1)), 1);
}
#else
out vec4 result;
void main() {
    vec4 own = texture(picture, at);
    result = vec4(Greyed(own.rgb, grey) * tint.rgb, own.a) * tint.a;
}
#endif
