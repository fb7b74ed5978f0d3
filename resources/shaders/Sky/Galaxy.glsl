// The picture of the Milky Way on its band. From outside it lies on the far wall of the globe.
#pragma blend premultiplied
#include "Sky/Sphere"

uniform sampler2D _MainTex;
uniform float _Daylight;  // 0 at night

VARYING vec2 uv;
VARYING vec3 world;

#ifdef VERTEX
void main() {
    world = ToWorld(Position).xyz;
    gl_Position = _ViewProjection * vec4(world, 1.0);
    uv = Uv;
}
#else
void main() {
    float strength = mix(1.0, 0.3, _Daylight) * _Alpha * smoothstep(-0.001, 0.002, world.y);
    if (!IsInside()) strength *= smoothstep(0.0, 0.3, dot(world, normalize(world - _Eye.xyz)));
    vec3 light = texture(_MainTex, uv).rgb;
    Result = vec4(light, max(light.r, max(light.g, light.b)) * 0.6) * strength;
}
#endif
