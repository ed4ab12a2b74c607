#include "collar.glsl"
uniform vec4 second;
uniform vec4 rind;    // along the outside
uniform float count;
uniform float share;  // of the second colour
uniform float slant;
uniform float spin;   // rounds a second
uniform float peel;   // how broad the rind is
#ifndef VERTEX
vec3 Own(float around, float across) {
    float place = (around + seconds * spin) * count + across * slant;
    float way = abs(fract(place) - 0.5) * 2.0;
    float soft = min(fwidth(place) * 2.0, 0.5);
    vec3 own = mix(color.rgb, second.rgb, smoothstep(1.0 - share - soft, 1.0 - share + soft, way));
    return mix(own, rind.rgb, Near(1.0 - across, peel));
}
#endif
