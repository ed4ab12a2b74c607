// Patches as on a cow, or one as a mask.
#include "collar.glsl"
uniform vec4 second;
uniform float count;
uniform float share;
uniform float turned;
uniform float uneven;
#ifndef VERTEX
vec3 Own(float around, float across) {
    float turn = (around + turned) * 6.2831853;
    float field = cos(turn * count) + 0.45 * cos(turn * (count + 2.0) + uneven) + 0.5 * cos((across - 0.55) * 4.0 + sin(turn * 3.0)) - 0.5;
    float soft = max(fwidth(field), 0.02);
    return mix(color.rgb, second.rgb, smoothstep(share - soft, share + soft, field));
}
#endif
