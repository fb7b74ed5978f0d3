// What is too small for the maps of a world, from near by. Everything has its place on the unit globe, and fades where
// it gets smaller than a pixel.
#ifdef FRAGMENT
// How much each of four pixels in a row counts, so far after the second one. Beyond the first and the last pixel of a
// picture it goes on as it came: on an edge only those count that lie there, and neighbours share them.
vec4 Parts(float f, bool isFirst, bool isLast) {
    float g = 1.0 - f;
    vec4 parts = vec4(g * g * g, 4.0 + f * f * (3.0 * f - 6.0), 4.0 + g * g * (3.0 * g - 6.0), f * f * f) / 6.0;
    if (isFirst) parts = vec4(0.0, parts.y + 2.0 * parts.x, parts.z - parts.x, parts.w);
    if (isLast) parts = vec4(parts.x, parts.y - parts.w, parts.z + 2.0 * parts.w, 0.0);
    return parts;
}

vec4 RoundedRow(sampler2D picture, ivec2 first, vec4 parts) {
    int last = textureSize(picture, 0).x - 1;
    return parts.x * texelFetch(picture, ivec2(max(first.x, 0), first.y), 0) +
           parts.y * texelFetch(picture, ivec2(first.x + 1, first.y), 0) +
           parts.z * texelFetch(picture, ivec2(min(first.x + 2, last), first.y), 0) +
           parts.w * texelFetch(picture, ivec2(min(first.x + 3, last), first.y), 0);
}

// The picture without the corners that large pixels have from near by. `at` counts them from the lower left one, and
// they are mixed here, because some devices do that in steps that one would see.
vec4 Rounded(sampler2D picture, vec2 at) {
    ivec2 last = textureSize(picture, 0) - 1;
    ivec2 second = clamp(ivec2(floor(at)), ivec2(0), last - 1);
    ivec2 first = second - 1;
    vec2 after = at - vec2(second);
    vec4 across = Parts(after.x, second.x == 0, second.x == last.x - 1);
    vec4 upward = Parts(after.y, second.y == 0, second.y == last.y - 1);
    return upward.x * RoundedRow(picture, ivec2(first.x, max(first.y, 0)), across) +
           upward.y * RoundedRow(picture, ivec2(first.x, first.y + 1), across) +
           upward.z * RoundedRow(picture, ivec2(first.x, first.y + 2), across) +
           upward.w * RoundedRow(picture, ivec2(first.x, min(first.y + 3, last.y)), across);
}

// The picture of a tile, rounded from near by.
vec4 Smoothly(sampler2D picture, vec4 place, vec2 face) {
    vec2 size = vec2(textureSize(picture, 0));
    vec2 at = (face * place.xy + place.zw) * (size - 1.0);
    float near = clamp(2.0 - 4.0 * max(length(dFdx(at)), length(dFdy(at))), 0.0, 1.0);
    vec4 plain = texture(picture, (at + 0.5) / size);
    return near > 0.0 ? mix(plain, Rounded(picture, at), near) : plain;
}

// Three numbers from 0 to 1, others for each cell. After Jarzynski and Olano (2020).
vec3 Hash(ivec3 cell) {
    uvec3 v = uvec3(cell) * 1664525u + 1013904223u;
    v += v.yzx * v.zxy;
    v ^= v >> 16u;
    v += v.yzx * v.zxy;
    return vec3(v >> 8u) / 16777216.0;
}

// Smooth noise between -1 and 1 (w), and how it changes in each direction.
vec4 Hills(vec3 at) {
    ivec3 cell = ivec3(floor(at));
    vec3 f = at - vec3(cell);
    vec3 u = f * f * f * (f * (f * 6.0 - 15.0) + 10.0);
    vec3 du = 30.0 * f * f * (f * (f - 2.0) + 1.0);
    float n[8];
    for (int i = 0; i < 8; ++i) n[i] = Hash(cell + ivec3(i & 1, i >> 1 & 1, i >> 2)).x * 2.0 - 1.0;
    vec4 x0 = vec4(n[0], n[2], n[4], n[6]);
    vec4 x1 = vec4(n[1], n[3], n[5], n[7]);
    vec4 x = mix(x0, x1, u.x);
    vec2 y = mix(x.xz, x.yw, u.y);
    vec4 dx = (x1 - x0) * du.x;
    vec2 dxy = mix(dx.xz, dx.yw, u.y);
    vec2 dy = (x.yw - x.xz) * du.y;
    return vec4(mix(dxy.x, dxy.y, u.z), mix(dy.x, dy.y, u.z), (y.y - y.x) * du.z, mix(y.x, y.y, u.z));
}

// The same in many sizes, from this one on. `aside` is a way along the ground, to somewhere near: borders on a coarse
// map get ragged when it is read there.
vec4 Rough(vec3 place, float size, float pixel, out vec3 aside) {
    vec4 sum = vec4(0.0);
    aside = vec3(0.0);
    float strength = 0.5;
    for (int i = 0; i < 6; ++i) {
        float shown = strength * clamp(size * 0.4 / pixel - 0.6, 0.0, 1.0);
        if (shown <= 0.0) break;
        vec4 hills = Hills(place / size + 7.3 * float(i));
        sum += shown * vec4(hills.xyz / size, hills.w);
        aside += shown * size * hills.xyz;
        size *= 0.47;
        strength *= 0.56;
    }
    aside -= place * dot(aside, place);
    return sum;
}

// Invented craters, each within its own cell of a grid in space. `many` is the part of all that is there.
vec3 Craters(vec3 place, float cell, vec3 shift, float many) {
    vec3 at = place / cell + shift;
    ivec3 own = ivec3(floor(at));
    vec3 random = Hash(own);
    vec3 other = fract(random.yzx * 37.0 + random.zxy * 11.0);
    float reach = mix(0.2, 0.49, other.y);  // of what it has thrown out
    vec3 middle = (vec3(own) + mix(vec3(reach), vec3(1.0 - reach), random) - shift) * cell;
    float depth = length(middle) - 1.0;
    float radius = reach * reach * cell * cell - depth * depth;
    if (radius <= 0.0) return vec3(0.0);
    radius = sqrt(radius) / 1.7;
    vec3 way = place - normalize(middle);
    float away = length(way) / radius;
    away *= 1.0 + 0.05 * sin(dot(way, 9.0 * other - 4.0) / radius + 20.0 * random.x) +
            0.04 * sin(dot(way, 17.0 * random - 8.0) / radius);  // none is quite round
    if (away >= 1.7) return vec3(0.0);

    float fresh = other.z * other.z;  // old ones are worn
    float wall = smoothstep(0.1, 1.0, away);
    float outside = (1.7 - away) / 0.7;
    float slope = mix(wall, -0.3 * outside * outside, smoothstep(0.65 + 0.2 * fresh, 1.12, away));
    float there = clamp((many - other.x) * 5.0, 0.0, 1.0);
    return way / max(length(way), 1e-9) * slope * mix(0.1, 0.65, fresh * fresh) * there;
}

// How much the ground rises in each direction, with craters of all sizes.
vec3 Cratered(vec3 place, float pixel, float many) {
    const vec3 kShifts[3] = vec3[3](vec3(0.13, 0.71, 0.37), vec3(0.59, 0.23, 0.83), vec3(0.91, 0.47, 0.11));
    vec3 slope = vec3(0.0);
    float cell = 0.02;
    for (int i = 0; i < 6; ++i) {
        float shown = clamp(cell * 0.12 / pixel - 0.6, 0.0, 1.0);
        if (shown <= 0.0) break;
        for (int k = 0; k < 3; ++k) slope += shown * Craters(place, cell * (1.0 + 0.17 * float(k)), kShifts[k], many);
        cell *= 0.5;
        many = mix(many, 1.0, 0.15);
    }
    return slope;
}
#endif
