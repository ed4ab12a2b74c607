// One colour runs down over another.
#include "collar.glsl"
uniform vec4 second;
uniform float edge;
uniform float drip;
uniform float flow;   // rounds a second
#ifndef VERTEX
vec3 Own(float around, float across) {
    float turn = (around + seconds * flow) * 6.2831853;
    float border = edge + drip * (0.6 * sin(turn * 7.0) + 0.4 * sin(turn * 11.0 + 1.7));
    float soft = max(fwidth(across), 0.01);
    vec3 dough = second.rgb * (0.82 + 0.18 * smoothstep(border, border + 0.12, across));
    return mix(color.rgb, dough, smoothstep(border - soft, border + soft, across));
}
#endif
