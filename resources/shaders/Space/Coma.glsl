// The mist about a comet's nucleus, in which one sees no more of that than a bright point.
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform float _Light;
uniform float _Point;  // pixels of one point
uniform float _Scale;  // its width as a part of the screen's height

VARYING vec2 fromMiddle;  // in radii of the coma
VARYING float radius;     // in points

const float kReach = 6.0;

#ifdef VERTEX
void main() {
    radius = max(0.5 * _Scale * _TargetArea.w / _Point, 1.0);
    fromMiddle = sign(Position.xy) * kReach;
    gl_Position = mvp1 * vec4(0.0, 0.0, 0.0, 1.0);
    gl_Position.z = 0.0;
    gl_Position.xy += fromMiddle * radius * _Point * 2.0 / _TargetArea.zw * gl_Position.w;
}
#else
void main() {
    float away = length(fromMiddle);
    vec3 mist = vec3(0.6, 1.0, 0.8) * _Color.rgb * (0.16 / (0.12 + away) + 0.5 * exp(-5.0 * away)) * pow(max(1.0 - away / kReach, 0.0), 2.0);
    float nucleus = 3.0 * exp(-away * away * radius * radius / 6.0);
    Result = vec4((mist + nucleus) * _Light * _Color.a, 1.0);
}
#endif
