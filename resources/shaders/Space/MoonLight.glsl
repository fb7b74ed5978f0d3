// The light on the Earth's Moon: hard, on dust; the Earth's by night; and its shadow in an eclipse.
#include "Space/Solid"
#pragma default _FakeSize 1

uniform sampler2D _ShadowTex;    // the colours of an eclipse, from the middle of the shadow to its edge
uniform vec4 _EarthShadowPoint;  // its middle, where the Moon is
uniform float _Umbra;
uniform float _UmbraK;
uniform float _PenumbraK;
uniform float _Penumbra;
uniform float _FakeSize;
uniform vec4 _Earthlight;        // towards the Earth, and how strong it is
uniform float _PhaseAlpha;       // light of the night that nobody sends
uniform float _SoftShadow;       // of a small disc the line between day and night is softer, from 1 to 2
uniform float _ShiftShadow;      // where on that line half of the light is left; 0.5 is its middle
uniform float _Brightness;
uniform float _BumpIntensity;    // slopes show on a large disc only

#ifdef FRAGMENT
vec3 Eclipse(vec3 place) {
    vec3 sun = normalize(mat3(_ObjectToWorld) * SUN);
    vec3 way = _ObjectToWorld[3].xyz - _EarthShadowPoint.xyz + mat3(_ObjectToWorld) * place / _FakeSize;
    float away = length(way - sun * dot(way, sun));
    if (away >= _Penumbra || dot(way, way) > 100.0) return vec3(1.0);
    float at = away < _Umbra ? away * _UmbraK : 0.6 + (away - _Umbra) * _PenumbraK;
    return ToLinear(texture(_ShadowTex, vec2(at, 0.5)).rgb);
}

// What the ground sends to the eye, where it slopes so.
vec3 Light(Sight s, vec3 ground, vec3 slope) {
    vec3 normal = normalize(mix(s.normal, slope, mix(0.4, 1.0, _BumpIntensity)));
    float line = 0.004 * _SoftShadow;
    float day = Sunlit(normal, s, line, line * (0.5 - _ShiftShadow)) + 0.02 * _PhaseAlpha;
    vec3 light = _Brightness * day * Eclipse(s.place);
    float dazzled = 1.0 - 0.65 * smoothstep(6e-4, 1e-4, 1.0 + dot(s.toEye, SUN));  // by the corona around it
    light += vec3(0.78, 0.95, 1.25) * dazzled * _Earthlight.w * sqrt(max(dot(normal, _Earthlight.xyz), 0.0));
    // Whoever comes near exposes for the ground below, which fills the picture.
    float near = smoothstep(0.0012, 0.0002, s.pixel);
    return _Exposure.rgb * ground * light * mix(1.0, 0.32, near);
}
#endif
