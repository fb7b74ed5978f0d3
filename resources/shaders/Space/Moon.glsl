// The Earth's Moon.
#include "Space/MoonLight"

uniform float _Landing;   // slopes don't show where they are larger than the screen: 0 on the ground
uniform float _AAFactor;  // how sharp the edge is

#ifdef VERTEX
void main() {
#ifdef EDGE
    Place(0.0);
#else
    Place(0.1);  // room for pixels that a small disc fills in part
#endif
}
#else
// The lit edge of a small disc may be narrower than a pixel: the mean light from the inside out.
vec3 MeanLight(Sight s, vec3 ground, vec3 slope) {
    const int kParts = 8;
    vec3 light = vec3(0.0);
    float count = 0.0;
    for (int i = 0; i < kParts; ++i) {
        Sight part = s;
        part.miss += ((float(i) + 0.5) / float(kParts) - 0.5) * s.pixel;
        if (part.miss > 1.0 && i > 0) break;
        part.nearest *= part.miss / max(s.miss, 1e-7);
        Meet(part);
        light += Light(part, ground, part.normal + slope - s.normal);
        ++count;
    }
    return light / count;
}

void main() {
    Sight s = Look();
    vec3 ground = ToLinear(Map(_MainTex, OnMap(s.place)).rgb);
    float cover = clamp((s.cover - 0.5) * _AAFactor / 3.0 + 0.5, 0.0, 1.0);
    vec3 slope = mix(s.normal, Slope(s), _Landing);
    Result = Show((s.pixel > 0.01 ? MeanLight(s, ground, slope) : Light(s, ground, slope)) * cover, cover);
}
#endif
