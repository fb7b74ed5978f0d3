// A sky full of fine dust, on the inside of a half sphere. The brightest things beyond shine through.
#pragma blend premultiplied
#pragma depth_write off
#pragma cull none
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _Exposure 1.5
#include "Space/Dust"

uniform mat4 mvp1;
uniform vec4 _LightDir;  // towards the Sun
uniform vec4 _Color;
uniform float _Exposure;

VARYING vec3 ray;

#ifdef VERTEX
void main() {
    ray = (ToWorld(Position).xyz - _Eye.xyz) * mat3(_ObjectToWorld);
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    vec3 light = DustLight(normalize(ray), _LightDir.xyz);
    float cover = 0.985 * smoothstep(-0.15, 0.1, _LightDir.y);
    Result = vec4(_Exposure * light * _Color.rgb, cover) * _Color.a;
}
#endif
