// The light close around a star.
#include "Space/AroundStar"

#ifdef VERTEX
void main() {
    Stand();
}
#else
void main() {
    float height = max(Miss(ToPlace()) - 1.0, 0.0) / _FakeDistance;
    vec3 warm = 0.45 * exp(-height / 0.016) * _Color.rgb + 0.14 * exp(-height / 0.05) * _Color.rgb;
    vec3 pearl = 0.025 * exp(-height / 0.14) * mix(_Color.rgb, vec3(0.9, 0.95, 1.0), 0.7);
    Result = Glow((warm + pearl) * _Color.a);
}
#endif
