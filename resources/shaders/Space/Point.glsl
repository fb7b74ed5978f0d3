// A body too small to show more than its light, from which alone comes how large it looks.
#include "Space/Lens"
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform float _Light;
uniform float _Point;  // pixels of one point
uniform float _Scale;  // of the body itself, its width as a part of the screen's height

VARYING vec2 fromMiddle;  // in points
VARYING float radius;     // of the body
VARYING float reach;      // of all that is drawn

#ifdef VERTEX
void main() {
    radius = min(0.5 * _Scale * _TargetArea.w / _Point, 2.0);
    reach = clamp(Reach(_Light), 4.0, 60.0) + radius;
    fromMiddle = sign(Position.xy) * reach;
    gl_Position = mvp1 * vec4(0.0, 0.0, 0.0, 1.0);
    gl_Position.z = 0.0;
    gl_Position.xy += fromMiddle * _Point * 2.0 / _TargetArea.zw * gl_Position.w;
}
#else
void main() {
    float away = max(length(fromMiddle) - radius, 0.0);
    float skirt = smoothstep(reach, 0.5 * reach, length(fromMiddle));
    Result = vec4(_Light * _Color.a * Spread(_Color.rgb, away, CoreWidth(_Light), skirt), 1.0);
}
#endif
