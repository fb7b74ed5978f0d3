// The Earth's Moon: hard light on dust, the Earth's light by night, and its shadow in an eclipse.
#include "Space/Solid"
#pragma default _FakeSize 1

uniform sampler2D _ShadowTex;    // the colours of an eclipse, from the middle of the shadow to its edge
uniform vec4 _EarthShadowPoint;  // its middle, where the Moon is
uniform float _Umbra;
uniform float _UmbraK;
uniform float _PenumbraK;
uniform float _Penumbra;
uniform float _FakeSize;
uniform vec4 _Earthlight;  // towards the Earth, and how strong it is

#ifdef VERTEX
void main() {
    Place(0.0);
}
#else
vec3 Eclipse(vec3 place) {
    vec3 sun = normalize(mat3(_ObjectToWorld) * _LightDir.xyz);
    vec3 way = _ObjectToWorld[3].xyz - _EarthShadowPoint.xyz + mat3(_ObjectToWorld) * place / _FakeSize;
    float away = length(way - sun * dot(way, sun));
    if (away >= _Penumbra || dot(way, way) > 100.0) return vec3(1.0);
    float at = away < _Umbra ? away * _UmbraK : 0.6 + (away - _Umbra) * _PenumbraK;
    return ToLinear(texture(_ShadowTex, vec2(at, 0.5)).rgb);
}

void main() {
    Sight s = Look();
    vec3 ground = ToLinear(Map(_MainTex, OnMap(s.place)).rgb);
    vec3 normal = Slope(s);
    vec3 light = Sunlit(normal, s) * Eclipse(s.place);
    light += vec3(0.78, 0.95, 1.25) * _Earthlight.w * sqrt(max(dot(normal, _Earthlight.xyz), 0.0));
    Result = Show(_Exposure.rgb * ground * light * s.cover, s.cover);
}
#endif
