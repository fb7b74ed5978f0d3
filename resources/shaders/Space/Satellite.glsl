// A satellite from afar: a point of light, always as large.
#include "Space/Lens"
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform float _Scale;  // how wide it is, as a part of the screen's height

VARYING vec4 middle;

#ifdef VERTEX
void main() {
    middle = mvp1 * vec4(0.0, 0.0, 0.0, 1.0);
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;  // who covers whom is a matter of order
}
#else
void main() {
    const float kReach = 4.0;
    vec2 pixel = _TargetArea.xy + (middle.xy / middle.w * 0.5 + 0.5) * _TargetArea.zw;
    float away = length(gl_FragCoord.xy - pixel) / (_Scale * _TargetArea.w) * 2.0 * kReach;
    float skirt = smoothstep(kReach, 0.5 * kReach, away);
    Result = vec4(_Color.rgb * _Color.a * Spread(vec3(1.0), away, 0.6, skirt), 1.0);
}
#endif
