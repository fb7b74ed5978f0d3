// The stars of the catalogue, four vertices each. How large one looks comes from its light alone.
#include "Space/Lens"
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform float _Alpha;
uniform float _MinRadius;  // four points
uniform float _MaxRadius;
uniform float _Limit;
uniform vec2 _Exposure;  // the light of magnitude 0, and how fast it falls
uniform float _IntTime;
uniform float _FracTime;

VARYING vec2 fromMiddle;  // in points
VARYING vec3 color;
VARYING float light;
VARYING float reach;  // of all that is drawn
VARYING float width;  // of the core

#ifdef VERTEX
float Flicker(float time) {
    return fract(43758.5453 * sin(dot(vec3(Position.xy, time), vec3(127.1, 311.7, 74.7))));
}

void main() {
    float point = _MinRadius / 4.0;
    float size = clamp(50.0 * pow(10.0, -0.2 * Uv.x), 2.0, 32.0);
    light = _Exposure.x * pow(10.0, -_Exposure.y * Uv.x) * _Alpha;
    light *= smoothstep(_Limit - 1.0, _Limit + 0.5, size);
#ifdef TWINKLE_ON
    light *= 0.75 + 0.5 * mix(Flicker(_IntTime), Flicker(_IntTime + 1.0), _FracTime);
#endif
    color = Color.rgb * _Color.rgb;
    // A screen with coarse pixels spreads the core, not its light.
    float core = CoreWidth(light);
    width = max(core, 0.5 / point);
    light *= core * core / (width * width);
    reach = clamp(Reach(light), 3.0 * width, 2.0 * _MaxRadius / point);
    vec2 corner = vec2(gl_VertexID & 1, (gl_VertexID >> 1) & 1) * 2.0 - 1.0;
    fromMiddle = corner * reach;
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
    gl_Position.xy += fromMiddle * point * 2.0 / _TargetArea.zw * gl_Position.w;
    // Behind the viewer, or too faint for the picture.
    if (gl_Position.w <= 0.0 || light < 0.004) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}
#else
void main() {
    float away = length(fromMiddle);
    Result = vec4(light * Spread(color, away, width, smoothstep(reach, 0.5 * reach, away)), 1.0);
}
#endif
