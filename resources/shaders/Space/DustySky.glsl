// A sky full of fine dust, on the inside of a half sphere. The brightest things beyond shine through.
#include "Space/Model"
#include "Space/Dust"
#pragma depth_write off
#pragma cull none

#ifdef VERTEX
void main() {
    Place();
    gl_Position.z = 0.0;
}
#else
void main() {
    vec3 light = DustLight(-normalize(toEye), _LightDir.xyz);
    float cover = 0.985 * smoothstep(-0.15, 0.1, _LightDir.y);
    Result = vec4(_Exposure * light * _Color.rgb, cover) * min(4.0 * _Color.a, 1.0);
}
#endif
