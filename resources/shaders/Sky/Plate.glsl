// Dark glass behind the name of a side.
#pragma blend alpha
#include "Sky/Sphere"
#pragma default _Color 1 1 1 1

uniform vec4 _Color;

VARYING vec2 corner;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position * kNearSide);
    corner = Uv * 2.0 - 1.0;
}
#else
void main() {
    const vec2 kSize = vec2(1.6, 1.0);
    const float kRadius = 0.45;
    vec2 fromCorner = max(abs(corner) * kSize - kSize + kRadius, 0.0);
    float distance = length(fromCorner) - kRadius;
    Result = vec4(kNight, 0.82 * _Color.a * clamp(0.5 - distance / fwidth(distance), 0.0, 1.0));
}
#endif
