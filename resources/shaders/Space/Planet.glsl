// A planet or moon.
#include "Space/PlanetLight"

#ifdef VERTEX
void main() {
    Place(0.0);
}
#else
void main() {
    Sight s = Look();
    vec3 ground = ToLinear(Map(_MainTex, OnMap(s.place)).rgb);
    Result = Show(Light(s, ground, Slope(s)) * s.cover, s.cover);
}
#endif
