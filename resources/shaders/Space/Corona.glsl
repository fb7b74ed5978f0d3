// A star's corona, from the picture of all its planes that "Space/CoronaPlanes" makes for the eye.
#include "Space/AroundStar"
#pragma batches off

uniform sampler2D _MainTex;
uniform float _Reach;  // of the picture, in radii of the star

#ifdef VERTEX
void main() {
    Stand();
}
#else
void main() {
    vec3 ray = ToPlace();
    vec3 nearest = place - ray * dot(place, ray);
    float miss = length(nearest);
    float beside = clamp((miss - 1.0) / fwidth(miss) + 0.5, 0.0, 1.0);
    if (beside <= 0.0) discard;
    // It begins at the edge of the star, however much too large that is drawn.
    vec2 way = (nearest * mat3(_ObjectToWorld)).xy;
    vec2 at = normalize(way) * (1.0 + max(miss - 1.0, 0.0) / _FakeDistance) / _Reach;
    Result = Glow(texture(_MainTex, at * 0.5 + 0.5).rgb * beside * _Color.a);
}
#endif
