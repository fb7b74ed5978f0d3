// The stars of a constellation that stands in space. Each lights up when its turn comes (Normal.z, seconds).
#include "Space/Lens"
#pragma default _Color 1 1 1 1

uniform vec4 _Color;
uniform float _BaseScale;      // pixels
uniform float _SelectedScale;  // of one whose turn has come
uniform float _MinStar;        // how much the others show
uniform float _AnimationTime;  // 0 while nothing is selected

VARYING vec2 cell;
VARYING vec2 fromMiddle;  // -1 to 1
VARYING float light;

#ifdef VERTEX
void main() {
    float turn = Normal.z;
    float chosen = max(smoothstep(turn - 0.15, turn, _AnimationTime), 1.0 - _MinStar);
    float flash = chosen * (1.0 - smoothstep(turn, turn + 0.5, _AnimationTime)) * _MinStar;
    cell = Uv * vec2(2.0, 4.0);
    fromMiddle = sign(Normal.xy);
    light = mix(1.0, 2.2, chosen) + 10.0 * flash;
    gl_Position = ToScreen(Position);
    gl_Position.z = 0.0;
    gl_Position.xy += Normal.xy * mix(_BaseScale, _SelectedScale, chosen) * 2.0 / _TargetArea.zw * gl_Position.w;
    if (gl_Position.w <= 0.0) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}
#else
// By the colour index, from blue to orange.
const vec3 kColors[8] = vec3[](vec3(0.67, 0.76, 1.0), vec3(0.92, 0.94, 1.0), vec3(1.0, 1.0, 0.99),
                               vec3(1.0, 0.92, 0.84), vec3(1.0, 0.85, 0.67), vec3(1.0, 0.78, 0.52),
                               vec3(1.0, 0.78, 0.57), vec3(1.0, 0.77, 0.62));

void main() {
    ivec2 at = ivec2(clamp(cell, vec2(0.0), vec2(1.99, 3.99)));
    vec3 color = pow(kColors[at.x * 4 + 3 - at.y], vec3(3.0));
    float away = length(fromMiddle);
    vec3 spread = Spread(color, 40.0 * away, 1.1, smoothstep(1.0, 0.3, away));
    // How strongly a star shows is the same for all colours.
    Result = vec4(light * spread * max(_Color.r, max(_Color.g, _Color.b)), 1.0);
}
#endif
