#include "collar.glsl"
#ifndef VERTEX
vec3 Own(float around, float across) { return color.rgb; }
#endif
