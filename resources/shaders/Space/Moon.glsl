// The Earth's Moon.
#include "Space/MoonLight"

uniform float _Landing;   // slopes don't show where they are larger than the screen: 0 on the ground
uniform float _AAFactor;  // how sharp the edge is

#ifdef VERTEX
void main() {
    Place(0.0);
}
#else
void main() {
    Sight s = Look();
    vec3 ground = ToLinear(Map(_MainTex, OnMap(s.place)).rgb);
    float cover = clamp((s.cover - 0.5) * _AAFactor / 3.0 + 0.5, 0.0, 1.0);
    Result = Show(Light(s, ground, mix(s.normal, Slope(s), _Landing)) * cover, cover);
}
#endif
