// The Moon as a ball that is lit from one side. The picture fills the object's square; +z points to the viewer.
#include "SpriteVertices"
#pragma default _Light 0 0 1 0

uniform sampler2D _MainTex;
uniform vec4 _Light;

#ifdef FRAGMENT
const vec3 kEarthshine = vec3(0.20, 0.23, 0.31);  // blue like the light from the Earth
const vec3 kRim = vec3(0.36, 0.41, 0.53);         // so that a new Moon is still a Moon

void main() {
    vec2 disc = uv * 2.0 - 1.0;
    float radius = length(disc);
    vec3 normal = vec3(disc, sqrt(max(1.0 - radius * radius, 0.0)));
    float light = smoothstep(-0.03, 0.12, dot(normal, normalize(_Light.xyz)));
    float edge = fwidth(radius);
    Result = texture(_MainTex, uv) * tint;
    Result.rgb *= mix(kEarthshine, vec3(1.0), light);
    // One and a half pixels wide, however large the Moon is.
    float rim = smoothstep(1.0 - 3.0 * edge, 1.0 - 1.5 * edge, radius);
    Result.rgb = max(Result.rgb, kRim * rim * tint.rgb);
    Result.a *= (1.0 - smoothstep(1.0 - edge, 1.0, radius)) * EdgeFade();
}
#endif
