// The light on a planet or moon: under its air, if it has any, and in the shadows of others.
#include "Space/Solid"
#include "Space/Shadows"
#pragma default _Power 3
#pragma default _RimColor 0 0 0 0

uniform sampler2D _LightingLut;  // the colour of light, from sunset to noon
uniform vec4 _RimColor;          // of the air at the edge
uniform float _Power;
uniform float _Density;

#ifdef FRAGMENT
#ifdef RINGED
#include "Space/RingShadow"
#endif

// What the ground sends to the eye, where it slopes so.
vec3 Light(Sight s, vec3 ground, vec3 slope) {
    float height = dot(s.normal, SUN);
    vec3 light = Shadows(s.place) * texture(_LightingLut, vec2(0.5, clamp(height, 0.0, 1.0))).rgb;
#ifdef RINGED
    light *= ThroughRing(s);
#endif
    vec3 shown = ground * Sunlit(slope, s, _Softness, 0.0) * light;

    // The air adds its own light, most where one looks through much of it.
    float edge = pow(1.0 - clamp(dot(s.normal, s.toEye), 0.0, 1.0), _Power) * _RimColor.a * _Density * 0.1;
    return _Exposure.rgb * mix(shown, _RimColor.rgb * Soft(height, 0.1) * light, edge);
}
#endif
