// One colour or picture, no light.
uniform mat4 place;
uniform vec4 color;
uniform sampler2D picture;

between vec2 at;

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texturePlace;
void main() {
    at = texturePlace;
    gl_Position = place * vec4(position, 1);
}
#else
out vec4 result;
void main() { result = texture(picture, at) * color; }
#endif
