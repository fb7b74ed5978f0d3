// What the eye sees behind the stars of a dark place: the sky's own faint light, and the Milky Way in it.
#include "Space/Sight"
#pragma blend add

uniform sampler2D _MainTex;  // the Milky Way as it goes around the sky, with the centre of the galaxy at both ends
uniform vec4 _GalaxyCenter;
uniform vec4 _GalaxyPole;
uniform vec4 _Color;  // of the sky
uniform float _Galaxy;

#ifdef FRAGMENT
const float kReach = 35.0 / 180.0 * kPi;  // of the picture, to each side of the galaxy's plane

void main() {
    vec3 way = normalize(ray);
    vec3 east = cross(_GalaxyCenter.xyz, _GalaxyPole.xyz);  // which is on the left
    float right = -atan(dot(way, east), dot(way, _GalaxyCenter.xyz)) / (2.0 * kPi);
    float height = asin(clamp(dot(way, _GalaxyPole.xyz), -1.0, 1.0)) / kReach;
    vec3 galaxy = textureLod(_MainTex, vec2(fract(right), 0.5 + 0.5 * height), 0.0).rgb;
    galaxy = pow(galaxy, vec3(1.1)) * smoothstep(1.0, 0.9, abs(height));
    Result = vec4(_Color.rgb + _Galaxy * galaxy, 1.0);
}
#endif
