// Models with parts, such as spacecraft: metal, foil and paint under the Sun, softly lit by the body below.
//
// A vertex has the colour of its material, with the roughness as alpha: metal below 0.5, paint above it. Its first
// texture coordinate says how crumpled a foil is, the second one how much of the soft light gets there.
#include "Space/Model"
#pragma render_type MODEL
#pragma default _BelowColor 0.7 0.75 0.85 0

uniform vec4 _Below;       // towards the body below, and the part of the sky that it fills
uniform vec4 _BelowColor;  // of its light

VARYING vec4 material;
VARYING vec2 detail;

#ifdef VERTEX
void main() {
    Place();
    material = Color;
    detail = Uv;
}
#else
vec3 Random(vec3 cell) {
    vec3 p = vec3(dot(cell, vec3(127.1, 311.7, 74.7)), dot(cell, vec3(269.5, 183.3, 246.1)),
                  dot(cell, vec3(113.5, 271.9, 124.6)));
    return fract(sin(p) * 43758.5453) * 2.0 - 1.0;
}

// Small pieces, each of which looks another way.
vec3 Crumpled(vec3 normal, float strength) {
    vec3 at = place * 34.0;
    strength *= smoothstep(1.2, 0.4, length(fwidth(at)));
    if (strength <= 0.0) return normal;
    vec3 corner = floor(at - 0.5);  // of the eight nearest cells
    vec4 turn = vec4(0.0);
    for (int i = 0; i < 8; ++i) {
        vec3 cell = corner + vec3(i & 1, i >> 1 & 1, i >> 2);
        vec3 random = Random(cell);
        vec3 away = cell + 0.5 + 0.5 * random - at;
        turn += vec4(random.yzx, 1.0) * exp(-14.0 * dot(away, away));
    }
    return normalize(normal + strength * turn.xyz / turn.w);
}

// What comes from around, but for the Sun.
vec3 Around(vec3 direction, float width) {
    float below = smoothstep(-width, width, dot(direction, _Below.xyz) - 1.0 + 2.0 * _Below.w);
    return vec3(0.2, 0.22, 0.26) * _ShadowIntensity.x + _BelowColor.rgb * below * min(_Below.w * 2.0, 1.0);
}

// 0 where the body below hides the Sun.
float InTheSun() {
    float edge = 1.0 - 2.0 * _Below.w;
    return smoothstep(edge + 0.02, edge - 0.02, dot(_Below.xyz, _LightDir.xyz));
}

void main() {
    vec3 eye = normalize(toEye);
    vec3 normal = Crumpled(normalize(outward), detail.x);
    vec3 color = pow(material.rgb, vec3(2.2));
    float rough = max(material.a, 0.08);
    float metal = smoothstep(0.52, 0.48, material.a);
    float open = detail.y > 0.0 ? detail.y : 1.0;

    float sun = max(dot(normal, _LightDir.xyz), 0.0);
    float front = max(dot(normal, eye), 0.02);
    vec3 middle = normalize(eye + _LightDir.xyz);
    float spread = pow(rough, 4.0);
    float peak = dot(normal, middle) * dot(normal, middle) * (spread - 1.0) + 1.0;
    float gloss = spread / (peak * peak * 4.0 * mix(sun, 1.0, rough) * mix(front, 1.0, rough) + 1e-4);
    vec3 mirror = mix(vec3(0.04), color, metal);
    mirror += (1.0 - mirror) * pow(1.0 - clamp(dot(eye, middle), 0.0, 1.0), 5.0);

    vec3 matt = color * (1.0 - metal);
    vec3 light = (matt + mirror * min(gloss, 12.0)) * sun * InTheSun() * _ShadowIntensity.y * 1.25;
    // In the shadow of the body below an eye gets used to the dark: the glow of its rim, and stars.
    float night = 1.0 - InTheSun();
    vec3 rim = normalize(_Below.xyz + 1.2 * normalize(_LightDir.xyz + vec3(1e-3)));
    light += night * (matt + 0.6 * mirror) *
             (vec3(0.30, 0.36, 0.50) * (0.55 + 0.45 * dot(normal, eye)) + vec3(0.80, 0.45, 0.26) * max(dot(normal, rim), 0.0));
    light += open * (matt * Around(normal, 1.0) + mirror * Around(reflect(-eye, normal), rough));
    // It comes out of the dark, and at no time does one see through it.
    Result = vec4(_Exposure * light * _Color.rgb * _Color.a, min(8.0 * _Color.a, 1.0));
}
#endif
