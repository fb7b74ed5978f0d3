// How solid ground and thick clouds take the Sun's light.
#include "Space/Globe"
#pragma default _Exposure 1.3 1.3 1.3 0
#pragma default _Softness 0.004
#pragma default _Law 1 1 0 0

uniform sampler2D _MainTex;
uniform sampler2D _BumpTex;  // heights, brighter is higher
uniform vec4 _Exposure;
uniform float _Softness;
uniform vec4 _Law;  // dust or not, the powers of both cosines
uniform float _Relief;

#ifdef FRAGMENT
float HeightAt(vec2 at) {
    vec4 pixel = Map(_BumpTex, at);
    return pixel.r * pixel.a;  // a map of one channel has it as coverage
}

// The normal on a slope of the map of heights.
vec3 Slope(Sight s) {
    if (_Relief <= 0.0) return s.normal;
    vec2 at = OnMap(s.place);
    vec2 texel = 1.0 / vec2(textureSize(_BumpTex, 0));
    float across = max(length(s.place.xz), 0.05);
    float east = HeightAt(at + vec2(texel.x, 0.0)) - HeightAt(at - vec2(texel.x, 0.0));
    float north = HeightAt(at + vec2(0.0, texel.y)) - HeightAt(at - vec2(0.0, texel.y));
    vec2 rise = vec2(east / (texel.x * 4.0 * kPi * across), north / (texel.y * 2.0 * kPi)) * _Relief;
    vec3 toEast = vec3(-s.place.z, 0.0, s.place.x) / max(length(s.place.xz), 1e-4);
    vec3 toNorth = cross(toEast, s.place);
    return normalize(s.normal - rise.x * toEast - rise.y * toNorth);
}

// What a white surface sends to the eye, 1 under the Sun. The line between day and night is so wide, and moved so far.
// Dust follows the law of Lommel and Seeliger; all else that of Minnaert (1941), but with both powers free.
float Sunlit(vec3 normal, Sight s, float width, float shift) {
    float sun = dot(normal, SUN) + shift;
    // Beyond the line between day and night only slopes are lit, and not far.
    float day = smoothstep(-0.045, 0.0, dot(s.normal, SUN));
    float light = max(Soft(sun, width) - 0.25 * width, 0.0) * day;
    float eye = max(dot(normal, s.toEye), 0.02);
    if (_Law.x > 0.5) return 2.0 * light / (light + eye);
    return pow(light, _Law.y) * pow(eye, _Law.z);
}
#endif
