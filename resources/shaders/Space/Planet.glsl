// A planet or moon under its air, if it has any, and in the shadows of others.
#include "Space/Solid"
#include "Space/Shadows"
#pragma default _Power 3
#pragma default _RimColor 0 0 0 0

uniform sampler2D _LightingLut;  // the colour of light, from sunset to noon
uniform vec4 _RimColor;          // of the air at the edge
uniform float _Power;
uniform float _Density;

#ifdef VERTEX
void main() {
    Place(0.0);
}
#else
#ifdef RINGED
#include "Space/RingShadow"
#endif

void main() {
    Sight s = Look();
    vec3 ground = ToLinear(Map(_MainTex, OnMap(s.place)).rgb);
    float height = dot(s.normal, _LightDir.xyz);
    vec3 light = Shadows(s.place) * texture(_LightingLut, vec2(0.5, clamp(height, 0.0, 1.0))).rgb;
#ifdef RINGED
    light *= ThroughRing(s);
#endif
    vec3 shown = ground * Sunlit(Slope(s), s, _Softness, 0.0) * light;

    // The air adds its own light, most where one looks through much of it.
    float edge = pow(1.0 - clamp(dot(s.normal, s.toEye), 0.0, 1.0), _Power) * _RimColor.a * _Density * 0.1;
    shown = mix(shown, _RimColor.rgb * Soft(height, 0.1) * light, edge);
    Result = Show(_Exposure.rgb * shown * s.cover, s.cover);
}
#endif
