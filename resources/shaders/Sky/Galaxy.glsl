// The picture of the Milky Way on its band. From outside it lies on the far wall of the globe.
#pragma blend premultiplied
#pragma cull back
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
    float strength = mix(1.0, 0.3, _Daylight) * _Alpha;
    vec3 light = texture(_MainTex, uv).rgb;
    float brightness = max(light.r, max(light.g, light.b));
    if (IsInside()) {
        // Over the picture of a bright sky the galaxy would look like clouds: it brings the darkness of its hour along.
        // Hills stay free.
        strength *= smoothstep(0.02, 0.1, world.y);
        float band = smoothstep(0.0, 0.45, min(uv.y, 1.0 - uv.y));
        vec3 tint = mix(vec3(0.62, 0.62, 0.95), vec3(1.0, 0.92, 0.86), smoothstep(0.35, 0.8, brightness));
        Result = vec4(light * tint * 0.62, 0.78 * band) * strength;
    } else {
        strength *= smoothstep(-0.001, 0.002, world.y) * smoothstep(0.0, 0.3, dot(world, normalize(world - _Eye.xyz)));
        Result = vec4(light, brightness * 0.6) * strength;
    }
}
#endif
