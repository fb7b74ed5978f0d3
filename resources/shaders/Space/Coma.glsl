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
VARYING float light;      // what is left of it where it is no more than a point

const float kReach = 6.0;

#ifdef VERTEX
void main() {
    radius = 0.5 * _Scale * _TargetArea.w / _Point;
    light = _Light * min(radius * radius / 64.0, 1.0);
    radius = max(radius, 1.0);
    fromMiddle = sign(Position.xy) * kReach;
    gl_Position = mvp1 * vec4(0.0, 0.0, 0.0, 1.0);
    gl_Position.z = 0.0;
    gl_Position.xy += fromMiddle * radius * _Point * 2.0 / _TargetArea.zw * gl_Position.w;
}
#else
void main() {
    float away = length(fromMiddle);
    vec3 mist = vec3(0.6, 1.0, 0.8) * _Color.rgb * (0.05 / (0.1 + away) + 0.6 * exp(-4.0 * away)) * pow(max(1.0 - away / kReach, 0.0), 2.0);
    float inPoints = away * radius / min(0.5 + 0.1 * radius, 1.7);
    float nucleus = 3.0 * exp(-0.5 * inPoints * inPoints);
    Result = vec4((mist + nucleus) * light * _Color.a, 1.0);
}
#endif
