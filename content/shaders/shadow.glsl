#include "scene.glsl"
#ifdef VERTEX
void main() { gl_Position = viewProjection * vec4(ToWorld(vec4(position, 1)), 1); }
#else
void main() {}
#endif
