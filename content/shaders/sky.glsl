uniform vec4 top;
uniform vec4 bottom;
between float height;
#ifdef VERTEX
layout(location = 0) in vec2 corner;
void main() {
    height = corner.y * 0.5 + 0.5;
    gl_Position = vec4(corner, 1, 1);
}
#else
out vec4 result;
void main() { result = vec4(mix(bottom.rgb, top.rgb, clamp(height, 0.0, 1.0)), 1); }
#endif
