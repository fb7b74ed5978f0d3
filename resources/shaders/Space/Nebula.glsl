// A picture of light, and one of what covers the sky behind it.
#include "Space/Sheet"

uniform sampler2D _MainTex;   // up to a light of 2, in shades as an eye tells them apart
uniform sampler2D _AlphaTex;
uniform vec4 _NightSky;  // its own light comes from the air, before all dust

#ifdef FRAGMENT
void main() {
    vec3 light = 2.0 * pow(texture(_MainTex, uv).rgb, vec3(2.2));
    float cover = texture(_AlphaTex, uv).r;
    Result = vec4(light * _Color.rgb + cover * _NightSky.rgb, cover) * _Color.a;
}
#endif
