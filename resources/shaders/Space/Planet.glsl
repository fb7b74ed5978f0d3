// A planet or moon.
#include "Space/PlanetLight"
#pragma default _Contrast 1

uniform float _Contrast;  // of the map: below 1 its bands get fainter, and what is small on it even more

#ifdef VERTEX
void main() {
    Place(0.0);
}
#else
// The map without what is small on it: the mean along a circle of latitude, and some of that of the whole.
vec3 Even(vec2 at) {
    float level = log2(float(textureSize(_MainTex, 0).y)) - 4.0;
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 8; ++i) sum += textureLod(_MainTex, vec2(float(i) / 8.0, at.y), level).rgb;
    return mix(textureLod(_MainTex, vec2(0.5), 20.0).rgb, sum / 8.0, sqrt(_Contrast));
}

void main() {
    Sight s = Look();
    vec2 at = OnMap(s.place);
    vec3 ground = Map(_MainTex, at).rgb;
    if (_Contrast < 1.0) ground = mix(Even(at), ground, _Contrast);
    Result = Show(Light(s, ToLinear(ground), Slope(s)) * s.cover, s.cover);
}
#endif
