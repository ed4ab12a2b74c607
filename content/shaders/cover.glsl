// Hides what lies below the ground of a picture without ground; only the opening shows it.
#include "scene.glsl"
uniform vec4 color;
uniform float size;  // of the mesh, in radii of the opening
between vec2 at;
#ifdef VERTEX
void main() {
    at = (place - 0.5) * size;
    gl_Position = viewProjection * vec4(ToWorld(vec4(position, 1)), 1);
}
#else
out vec4 result;
void main() {
    if (length(at) < 1.02) discard;
    result = color;
}
#endif
