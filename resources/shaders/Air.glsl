// The sky above a low horizon, 120 degrees wide with the Sun in the middle: what air and haze scatter towards the eye.
#include "SpriteVertices"
#pragma default _Mie 0 1 1 0

uniform float _SunAltitude;  // radians
uniform float _Rayleigh;     // how much air there is; 1 for that of the Earth
uniform vec4 _Mie;           // the haze: what Henyey and Greenstein (1941) take to the power of 1.5, and its strength
uniform vec4 _Radii;         // kilometres: of the ground, and from there to the end of the air along the horizon

#ifdef FRAGMENT
const int kSteps = 24;
const float kHeight = 8.0;                   // kilometres over which the air thins out
const vec3 kAir = vec3(0.046, 0.108, 0.26);  // what the air overhead takes from red, green and blue
const float kHaze = 0.012;
const vec3 kOzone = vec3(0.024, 0.036, 0.003);  // it takes red and green, so that the evening sky is blue overhead
const float kHorizonMass = 40.0;

// How much air a slanting ray meets, if an upright one meets 1. After Rozenberg (1966).
float AirMass(float cosine) {
    return 1.0 / (cosine + exp(-11.0 * cosine) / kHorizonMass);
}

// Ozone lies in a high layer, which light from below the horizon passes twice.
float OzoneMass(float cosine) {
    float above = max(cosine, 0.0);
    return (1.0 + smoothstep(0.0, -0.08, cosine)) / sqrt(above * above + 0.008);
}

// From a place to the Sun; the ground may stand between them.
float MassToSun(vec3 place, float height, vec3 sun) {
    float density = exp(-height / kHeight);
    float cosine = dot(normalize(place), sun);
    if (cosine >= 0.0) return density * AirMass(cosine);
    float lowest = length(place) * sqrt(1.0 - cosine * cosine) - _Radii.x;
    if (lowest < 0.0) return 1e3;
    return 2.0 * kHorizonMass * exp(-lowest / kHeight) - density * AirMass(-cosine);
}

void main() {
    float azimuth = radians(120.0) * (uv.x - 0.5);
    float altitude = radians(83.0 * uv.y - 6.0);
    float hills = 0.02 + 0.011 * sin(azimuth * 5.0 + 1.0) + 0.006 * sin(azimuth * 17.0);
    vec3 sight = vec3(sin(azimuth) * cos(altitude), sin(altitude), cos(azimuth) * cos(altitude));
    vec3 sun = vec3(0.0, sin(_SunAltitude), cos(_SunAltitude));
    float toSun = dot(sight, sun);

    vec3 taken = kAir * _Rayleigh + kHaze * _Mie.w;
    vec3 scattered = kAir * _Rayleigh * 0.75 * (1.0 + toSun * toSun) +
                     kHaze * _Mie.w * _Mie.y / pow(_Mie.z + _Mie.x * toSun, 1.5);
    float up = _Radii.x * max(sight.y, 0.0);
    float way = sqrt(up * up + _Radii.y * _Radii.y) - up;
    float passed = 0.0;
    vec3 light = vec3(0.0);
    for (int i = 0; i < kSteps; ++i) {
        float from = float(i) / float(kSteps);
        float to = float(i + 1) / float(kSteps);
        vec3 place = vec3(0.0, _Radii.x, 0.0) + sight * (way * (from * from + to * to) / 2.0);
        float height = max(length(place) - _Radii.x, 0.0);
        float air = exp(-height / kHeight) * way * (to * to - from * from) / kHeight;
        // Half of what is scattered on its way from the Sun still comes along.
        light += air * exp(-taken * (passed + air / 2.0 + 0.5 * MassToSun(place, height, sun)));
        passed += air;
    }
    light *= scattered * exp(-kOzone * _Rayleigh * OzoneMass(sun.y));
    float edge = fwidth(toSun);
    light += 4.0 * smoothstep(0.99985 - edge, 0.99985 + edge, toSun) * exp(-taken * AirMass(max(sun.y, 0.0)));

    // The eye opens at dusk.
    float exposure = 1.7 * mix(1.0, 9.0, smoothstep(0.03, -0.13, _SunAltitude));
    vec3 color = pow(1.0 - exp(-exposure * light), vec3(1.0 / 2.2));
    color = mix(color, vec3(0.035, 0.047, 0.075), smoothstep(0.0, 0.004, hills - altitude));
    Result = vec4(color, tint.a * EdgeFade());
}
#endif
