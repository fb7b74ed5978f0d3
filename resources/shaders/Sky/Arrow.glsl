// Points from the middle of the screen to something out of sight. Lengths count half of the screen's longer side.
#pragma blend alpha
#include "Sky/Sphere"
#pragma default _Color 1 1 1 1
#pragma default _Size 0.02

uniform vec4 _Color;
uniform float _Size;
uniform float _Shift;  // from the middle
uniform float _Angle;  // radians, clockwise from above

VARYING vec2 corner;

#ifdef VERTEX
void main() {
    corner = Uv * 2.0 - 1.0;
    float unit = max(_TargetArea.z, _TargetArea.w) * 0.5;
    vec2 up = vec2(sin(_Angle), cos(_Angle));
    vec2 place = (up * (_Shift + corner.y * _Size) + vec2(up.y, -up.x) * corner.x * _Size) * unit;
    gl_Position = FromPixels(place, 0.0);
}
#else
// To the edge of a triangle's side; negative inside.
float Side(vec2 place, vec2 from, vec2 to) {
    vec2 way = normalize(to - from);
    return dot(place - from, vec2(-way.y, way.x));
}

void main() {
    const vec2 kTip = vec2(0.0, 0.85);
    const vec2 kWing = vec2(0.68, -0.72);
    const vec2 kNotch = vec2(0.0, -0.32);
    const float kRound = 0.07;
    vec2 place = vec2(abs(corner.x), corner.y);
    float distance = max(Side(place, kTip, kWing), Side(place, kWing, kNotch)) - kRound;
    float pixel = fwidth(distance);
    Result = Over(vec4(_Color.rgb, clamp(0.5 - distance / pixel, 0.0, 1.0)),
                  vec4(kNight, 0.6 * clamp(0.5 - (distance - 0.12) / pixel, 0.0, 1.0)));
    Result.a *= _Color.a * _Alpha;
}
#endif
