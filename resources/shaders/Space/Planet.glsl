// A planet or moon.
#include "Space/PlanetLight"
#pragma default _Contrast 1

uniform float _Contrast;  // of the map: what is small on it gets fainter below 1

#ifdef VERTEX
void main() {
    Place(0.0);
}
#else
// The map without what is small on it: the mean along a circle of latitude.
vec3 Even(vec2 at) {
    float level = log2(float(textureSize(_MainTex, 0).y)) - 4.0;
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 8; ++i) sum += textureLod(_MainTex, vec2(float(i) / 8.0, at.y), level).rgb;
    return sum / 8.0;
}

void main() {
    Sight s = Look();
    vec2 at = OnMap(s.place);
    vec3 ground = ToLinear(Map(_MainTex, at).rgb);
    if (_Contrast < 1.0) ground = mix(ToLinear(Even(at)), ground, _Contrast);
    Result = Show(Light(s, ground, Slope(s)) * s.cover, s.cover);
}
#endif
