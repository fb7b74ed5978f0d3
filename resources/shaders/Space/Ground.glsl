// The ground about a place, with its sand and small stones. In the distance it fades into the globe below.
#include "Space/Model"
#pragma render_type MODEL

VARYING vec3 color;

#ifdef VERTEX
void main() {
    Place();
    color = Color.rgb;
}
#else
float Hash(vec2 cell) {
    return fract(43758.5453 * sin(dot(cell, vec2(127.1, 311.7))));
}

// Small dents and stones, as fine as the picture and no finer: how the ground slopes, and its height.
vec3 Grains(vec2 at) {
    vec2 right = dFdx(at);
    vec2 up = dFdy(at);
    float pixel = 0.5 * max(length(right), length(up));
    vec3 sum = vec3(0.0);
    float size = 0.16;
    for (int i = 0; i < 6; ++i) {
        vec2 cell = floor(at / size);
        vec2 part = at / size - cell;
        vec2 steep = 6.0 * part * (1.0 - part);
        part *= part * (3.0 - 2.0 * part);
        float corner = Hash(cell);
        float east = Hash(cell + vec2(1, 0)) - corner;
        float north = Hash(cell + vec2(0, 1)) - corner;
        float both = Hash(cell + 1.0) - corner - east - north;
        vec3 grain = vec3(steep * (vec2(east, north) + both * part.yx),
                          size * (corner + east * part.x + north * part.y + both * part.x * part.y - 0.5));
        sum += grain * smoothstep(0.6, 0.25, pixel / size);
        size *= 0.47;
    }
    return sum;
}

// The shadow of what stands in the middle, as if it were round.
float Shadow(vec3 sun) {
    vec3 shape = vec3(0.42, 0.26, 0.42);
    vec3 toMiddle = (vec3(0.0, -0.16, 0.0) - place) / shape;
    vec3 ray = normalize(sun / shape);
    float along = dot(toMiddle, ray);
    float miss = length(toMiddle - ray * along);
    return 1.0 - 0.85 * smoothstep(1.05, 0.55, miss) * smoothstep(-0.2, 0.3, along);
}

void main() {
    float away = length(place.xz);
    vec3 grains = 0.1 * Grains(place.xz);
    vec3 normal = normalize(outward);
    normal = normalize(normal - vec3(grains.x, 0.0, grains.y));

    float sun = max(dot(normal, _LightDir.xyz), 0.0) * Shadow(_LightDir.xyz) * smoothstep(-0.03, 0.03, _LightDir.y);
    vec3 ground = pow(max(color, 0.0), vec3(2.2)) * (1.0 + 4.0 * grains.z);
    vec3 light = ground * (1.25 * _ShadowIntensity.y * sun + 0.05 * _ShadowIntensity.x);
#ifdef DUSTY
    light += ground * 0.8 * DustLight(normal, _LightDir.xyz);
    vec3 horizon = -normalize(vec3(toEye.x, 0.0, toEye.z));
    light = mix(DustLight(horizon, _LightDir.xyz), light, exp(-away / 22.0));
#endif
    float cover = smoothstep(38.0, 24.0, away);
    Result = vec4(_Exposure * light * _Color.rgb * cover, cover) * min(4.0 * _Color.a, 1.0);
}
#endif
