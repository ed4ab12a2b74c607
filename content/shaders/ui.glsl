// All of the user interface: pictures, rounded boxes and letters, one instance a quad.
uniform mat4 viewProjection;
uniform vec4 clip;        // left, bottom, right, top in pixels of the picture
uniform float clipRadius;
uniform vec4 hole;        // left out when its width is 0
uniform float holeRadius;
uniform sampler2D picture0, picture1, picture2, picture3, picture4, picture5, picture6, picture7;

between vec2 corner;      // 0 to 1 over the quad
between vec2 texturePlace;
flat between vec4 shape;  // width, height, kind, texture
flat between vec4 tint;
flat between vec4 top;
flat between vec4 bottom;
flat between vec4 rim;
flat between vec4 lip;
flat between vec4 light;
flat between vec4 shade;
flat between vec4 sizes;
flat between vec4 more;

#ifdef VERTEX
layout(location = 0) in vec2 unit;
layout(location = 1) in vec4 corners0;
layout(location = 2) in vec4 corners1;
layout(location = 3) in vec4 corners2;
layout(location = 4) in vec4 inPart;
layout(location = 5) in vec4 inShape;
layout(location = 6) in vec4 inTint;
layout(location = 7) in vec4 inTop;
layout(location = 8) in vec4 inBottom;
layout(location = 9) in vec4 inRim;
layout(location = 10) in vec4 inLip;
layout(location = 11) in vec4 inLight;
layout(location = 12) in vec4 inShade;
layout(location = 13) in vec4 inSizes;
layout(location = 14) in vec4 inMore;

void main() {
    vec3 bottomLeft = corners0.xyz, topLeft = vec3(corners0.w, corners1.xy);
    vec3 topRight = vec3(corners1.zw, corners2.x), bottomRight = corners2.yzw;
    vec3 place = mix(mix(bottomLeft, bottomRight, unit.x), mix(topLeft, topRight, unit.x), unit.y);
    corner = unit;
    texturePlace = vec2(mix(inPart.x, inPart.z, unit.x), mix(inPart.w, inPart.y, unit.y));
    shape = inShape;
    tint = inTint;
    top = inTop;
    bottom = inBottom;
    rim = inRim;
    lip = inLip;
    light = inLight;
    shade = inShade;
    sizes = inSizes;
    more = inMore;
    gl_Position = viewProjection * vec4(place, 1);
}
#else
out vec4 result;

const float kPi = 3.14159265;

vec4 Read(vec2 dx, vec2 dy) {
    int slot = int(shape.w + 0.5);
    if (slot == 0) return textureGrad(picture0, texturePlace, dx, dy);
    if (slot == 1) return textureGrad(picture1, texturePlace, dx, dy);
    if (slot == 2) return textureGrad(picture2, texturePlace, dx, dy);
    if (slot == 3) return textureGrad(picture3, texturePlace, dx, dy);
    if (slot == 4) return textureGrad(picture4, texturePlace, dx, dy);
    if (slot == 5) return textureGrad(picture5, texturePlace, dx, dy);
    if (slot == 6) return textureGrad(picture6, texturePlace, dx, dy);
    return textureGrad(picture7, texturePlace, dx, dy);
}

// Distance of a point from a rounded box around the origin, negative inside.
float Rounded(vec2 point, vec2 halfSize, float radius) {
    radius = min(radius, min(halfSize.x, halfSize.y));
    vec2 past = abs(point) - halfSize + radius;
    return length(max(past, 0.0)) + min(max(past.x, past.y), 0.0) - radius;
}

float Inside(float distance, float pixel) { return clamp(0.5 - distance / pixel, 0.0, 1.0); }

vec4 Grey(vec4 color, float amount) {
    return vec4(mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), amount), color.a);
}

vec4 Over(vec4 below, vec4 color, float amount) {
    float alpha = color.a * amount;
    return vec4(mix(below.rgb, color.rgb, alpha), below.a + alpha * (1.0 - below.a));
}

// sizes: radius, grey, shine, fill; more: amount, glowing
vec4 Picture(vec2 dx, vec2 dy, float pixel) {
    vec4 color = Read(dx, dy) * vec4(tint.rgb * tint.a, tint.a);
    if (sizes.x > 0.0) color *= Inside(Rounded((corner - 0.5) * shape.xy, shape.xy * 0.5, sizes.x), pixel);
    if (sizes.z >= 0.0) {
        float away = abs(corner.x + corner.y * 0.35 - mix(-0.2, 1.55, sizes.z));
        color.rgb += color.a * 0.75 * smoothstep(0.16, 0.0, away);
    }
    int fill = int(sizes.w + 0.5);
    vec2 soft = pixel / shape.xy;
    float shown = 1.0;
    if (fill == 1) shown = Inside(corner.x - more.x, soft.x);
    if (fill == 2) shown = Inside(1.0 - corner.x - more.x, soft.x);
    if (fill == 3) shown = Inside(corner.y - more.x, soft.y);
    if (fill == 4) shown = Inside(1.0 - corner.y - more.x, soft.y);
    if (fill >= 5) {
        vec2 from = (corner - 0.5) * shape.xy;
        float turn = atan(from.x, from.y) / (2.0 * kPi);  // clockwise from the top
        if (fill == 6) turn = -turn;
        turn = fract(turn);
        float around = pixel / (2.0 * kPi * max(length(from), 1.0));
        shown = more.x >= 1.0 ? 1.0 : more.x <= 0.0 ? 0.0 : Inside(turn - more.x, around);
    }
    color = Grey(color * shown, sizes.y);
    return vec4(color.rgb, more.y > 0.5 ? 0.0 : color.a);
}

// sizes: radius, rim, lip, light; more: shade drop, shade blur, sunk (units), grey. Room for the shade lies around.
vec4 Box(vec2 point, float pixel) {
    vec2 size = shape.xy;
    float lipHeight = sizes.z - more.z;
    vec2 body = vec2(size.x, size.y - more.z) * 0.5;  // face and lip
    vec2 face = vec2(body.x, body.y - lipHeight * 0.5);
    vec2 atBody = point + vec2(0, more.z * 0.5);
    vec2 atFace = atBody - vec2(0, lipHeight * 0.5);
    float radius = min(sizes.x, min(face.x, face.y));

    float inFace = Rounded(atFace, face, radius);
    float height = clamp(atFace.y / (2.0 * face.y) + 0.5, 0.0, 1.0);
    vec4 color = mix(bottom, top, height);
    if (sizes.w > 0.0) color = Over(color, light, 1.0 - Inside(Rounded(atFace + vec2(0, sizes.w), face, radius), pixel));
    if (sizes.y > 0.0) color = Over(color, rim, Inside(-sizes.y - inFace, pixel));

    float covered = Inside(inFace, pixel);
    vec4 all = vec4(color.rgb * color.a, color.a) * covered;
    if (lipHeight > 0.0) {
        float inBody = Inside(Rounded(atBody, body, radius), pixel) * (1.0 - covered);
        all += vec4(lip.rgb * lip.a, lip.a) * inBody;
    }
    if (shade.a > 0.0) {
        float away = Rounded(atBody + vec2(0, more.x), body, radius);
        float soft = max(more.y, pixel * 0.5);
        float amount = shade.a * smoothstep(soft, -soft, away) * (1.0 - all.a);
        all += vec4(shade.rgb * amount, amount);
    }
    return Grey(all * vec4(tint.rgb * tint.a, tint.a), more.w);
}

// sizes: growth and softness in texels, gradient place at the quad's bottom and top; more: texels of the reach, texture size, grey, shine
vec4 Letter(vec2 dx, vec2 dy) {
    float pixel = max(0.5 * (length(dx) + length(dy)) * more.y, 0.001);  // in texels
    float distance = (Read(dx, dy).r - 0.5) * 2.0 * more.x + sizes.x;
    float covered = clamp(distance / pixel + 0.5, 0.0, 1.0);
    if (sizes.y > 0.0) covered = smoothstep(-sizes.y, sizes.y, distance);
    // A faded letter must not show the outline that lies behind it.
    if (sizes.x > 0.0 && tint.a < 1.0) covered *= 1.0 - clamp((distance - sizes.x) / pixel + 0.5, 0.0, 1.0);
    vec4 color = mix(bottom, top, clamp(mix(sizes.z, sizes.w, corner.y), 0.0, 1.0)) * tint;
    float away = abs(corner.x * shape.x + corner.y * shape.y * 0.35 - more.w);  // in letter heights
    color.rgb += 0.9 * smoothstep(0.45, 0.0, away);
    return Grey(vec4(min(color.rgb, 1.0) * color.a, color.a) * covered, more.z);
}

void main() {
    vec2 dx = dFdx(texturePlace), dy = dFdy(texturePlace);
    vec2 point = (corner - 0.5) * shape.xy;
    float pixel = max(0.5 * (length(dFdx(point)) + length(dFdy(point))), 0.0001);

    int kind = int(shape.z + 0.5);
    if (kind == 0) {
        result = Picture(dx, dy, pixel);
    } else if (kind == 1) {
        // The quad is larger than the box by the room that its shade needs.
        vec2 room = vec2(max(more.y, 0.0) + 2.0, abs(more.x) + max(more.y, 0.0) + 2.0);
        vec2 whole = shape.xy + 2.0 * room;
        vec2 place = (corner - 0.5) * whole;
        result = Box(place, pixel * whole.x / shape.x);
    } else {
        result = Letter(dx, dy);
    }

    if (clipRadius > 0.0)
        result *= Inside(Rounded(gl_FragCoord.xy - 0.5 * (clip.xy + clip.zw), 0.5 * (clip.zw - clip.xy), clipRadius), 1.0);
    if (hole.z > hole.x)
        result *= 1.0 - Inside(Rounded(gl_FragCoord.xy - 0.5 * (hole.xy + hole.zw), 0.5 * (hole.zw - hole.xy), holeRadius), 1.0);
}
#endif
