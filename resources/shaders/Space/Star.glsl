// A star's glowing surface: granules that seethe, threads, and dark spots among bright ground.
#include "Space/Globe"
#include "Space/Waves"
#pragma render_type STAR
#pragma default _Power 3
#pragma default _Density 10
#pragma default _DetailColor 14 4 0.8 0
#pragma default _ActivityColor 7 2 0.4 0

uniform float _Power;
uniform float _Density;
uniform vec4 _DetailColor;
uniform vec4 _Detail2Color;
uniform vec4 _ActivityColor;
uniform vec4 _AnimPhase;  // two times, and how much the later one shows
#ifdef FAKE_DISTANCE
uniform float _FakeDistance;
#endif

VARYING float size;  // of its radius, in halves of the screen

#ifdef VERTEX
void main() {
    Place(0.0);
    size = length(vec3(mvp1[0].y, mvp1[1].y, mvp1[2].y)) / mvp1[3].w;
}
#else
// How much of a pattern with so many waves in a radius is left when a pixel covers several of them.
float Visible(float waves, float pixel) {
    return smoothstep(0.7, 0.25, waves * pixel);
}

float Granules(vec3 place, vec3 flow, float phase) {
    return Waves((place + flow * phase * 0.012) * 150.0);
}

// From near by the granules show their true shape: bright cells with dark lanes between them.
float Cells(vec3 place) {
    vec3 corner = floor(place - 0.5);
    float first = 9.0;
    float second = 9.0;
    for (int i = 0; i < 8; ++i) {
        vec3 cell = corner + vec3(i & 1, i >> 1 & 1, i >> 2);
        uvec3 seed = uvec3(ivec3(cell)) * uvec3(1597334677u, 3812015801u, 2798796415u);
        uint all = (seed.x ^ seed.y ^ seed.z) * 747796405u;
        vec4 random = Lattice(uvec4(all, all ^ 0x9E3779B9u, all ^ 0x7F4A7C15u, 0u));
        vec3 way = cell + 0.5 + 0.9 * (random.xyz - 0.5) - place;
        float away = dot(way, way);
        second = min(second, max(first, away));
        first = min(first, away);
    }
    return smoothstep(0.0, 0.45, sqrt(second) - sqrt(first)) - 0.12 * first;
}

float Most(vec3 color) {
    return max(max(color.r, color.g), color.b);
}

// A star has the colour of what is active on it. Quiet ground adds to that where it is much brighter, and blue light is
// never deep.
vec3 Hue() {
    float activity = Most(_ActivityColor.rgb);
    float quiet = clamp(Most(_DetailColor.rgb) / activity / 4.0 - 1.0, 0.0, 1.0);
    vec3 color = (_ActivityColor.rgb + 3.0 * min(_Detail2Color.rgb, 1.0)) / activity +
                 quiet * _DetailColor.rgb / Most(_DetailColor.rgb);
    color /= Most(color);
    return mix(color, vec3(1.0), 0.5 * color.b);
}

// The dark middle and the bright ground around it.
vec2 Spots(vec3 place) {
    const vec3 kGroups[6] = vec3[](vec3(0.85, 0.28, 0.44), vec3(0.55, -0.22, 0.80), vec3(-0.35, 0.30, 0.88),
                                   vec3(-0.92, -0.2, 0.33), vec3(-0.45, 0.24, -0.86), vec3(0.62, -0.3, -0.72));
    const vec4 kSpots[5] = vec4[](vec4(0.0, 0.0, 0.024, 0.0), vec4(0.068, -0.012, 0.016, 0.0),
                                  vec4(0.050, 0.012, 0.007, 0.0), vec4(0.024, -0.018, 0.006, 0.0),
                                  vec4(0.036, 0.018, 0.004, 0.0));
    vec2 result = vec2(0.0);
    for (int i = 0; i < 6; ++i) {
        vec3 middle = normalize(kGroups[i]);
        vec3 away = place - middle;
        if (dot(away, away) > 0.09) continue;
        float size = 0.8 + 0.25 * float((i * 5) % 4);
        vec3 east = normalize(cross(vec3(0.0, 1.0, 0.0), middle));
        vec2 there = vec2(dot(away, east), dot(away, cross(middle, east))) / size;
        there += Waves3(place * 55.0).xy * 0.014 + Waves3(place * 160.0).xy * 0.006;  // ragged
        for (int k = 0; k < 5; ++k) {
            float r = length(there - kSpots[k].xy) / kSpots[k].z;
            result.x = max(result.x, 0.55 * smoothstep(1.25, 0.85, r) + 0.45 * smoothstep(0.75, 0.45, r));
        }
        vec2 beside = there - vec2(0.03, 0.0);
        result.y += exp(-dot(beside, beside) / 0.004);
    }
    return result;
}

void main() {
    Sight s = Look();
    s.place = Turned(s.place);
    float height = max(dot(s.normal, s.toEye), 0.0);
    float pixel = s.pixel / max(height, 0.15);

    vec3 slow = Waves3(s.place * 5.0);
    vec3 flow = Waves3(s.place * 12.0 + slow * 3.0);
    vec3 along = s.place * 9.0 + slow * 4.0 + flow * 2.6;
    float threads = Ridges(along * 2.0) + 0.7 * Ridges(along * 4.3 + 5.0) * Visible(60.0, pixel);
    float wide = Waves(s.place * 4.0 + flow) - 0.5;
    float granules = mix(Granules(s.place, flow, _AnimPhase.x), Granules(s.place, flow, _AnimPhase.y), _AnimPhase.z);
    vec2 spots = Spots(s.place);

    float tone = 1.02 + 0.14 * wide - 0.20 * (threads - 0.9) + 0.16 * (granules - 0.5) * Visible(150.0, pixel);
    float near = Visible(420.0, pixel);
    if (near > 0.0) {
        vec3 drift = s.place * 420.0 + flow * 1.5;
        tone += 0.20 * near * (Cells(drift) - 0.62) * (1.0 - spots.x);
    }
    tone += 0.30 * spots.y * (1.3 - 0.6 * threads);
    // Darker towards the edge, by a curve of our own.
    tone *= (0.68 + 0.36 * pow(height, 0.62)) * (1.0 - 0.72 * spots.x);

    // Hot ground is brighter, and its colour is less deep.
    vec3 color = Hue();
    vec3 light = pow(max(tone, 0.0), _Power) * (pow(color, vec3(mix(1.9, 1.6, smoothstep(0.9, 1.4, tone)))) + 0.012);
    // On its way to a point it gets as white and bright as that.
    float small = smoothstep(0.035, 0.012, size);
    light = mix(light, vec3(1.0), small) * pow(80.0, small);
#ifdef FAKE_DISTANCE
    light *= _FakeDistance;
#endif
    float cover = s.cover * min(_Density * 0.1, 1.0);
    Result = Show(1.25 * light * cover, cover);
}
#endif
