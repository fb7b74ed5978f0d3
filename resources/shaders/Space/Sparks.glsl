// Small lights, each with its own colour.
#include "Space/Lens"
#pragma default _Point 1

uniform float _Point;  // pixels of one point

VARYING vec2 fromMiddle;  // in points
VARYING vec4 color;

const float kReach = 5.0;

#ifdef VERTEX
void main() {
    fromMiddle = Uv * kReach;
    color = Color;
    gl_Position = ToScreen(Position);
    gl_Position.z = 0.0;
    gl_Position.xy += fromMiddle * _Point * 2.0 / _TargetArea.zw * gl_Position.w;
}
#else
void main() {
    float away = length(fromMiddle);
    Result = vec4(2.5 * color.a * Spread(color.rgb, away, 0.45, smoothstep(kReach, 0.5 * kReach, away)), 1.0);
}
#endif
