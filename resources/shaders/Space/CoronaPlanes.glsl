// One of the planes that make up a corona. It fades when it turns its edge to the eye, and towards its ends.
#include "Space/AroundStar"
#pragma batches off
#pragma default _FadePower 2
#pragma default _ClipPower 2

uniform sampler2D _MainTex;
uniform float _FadePower;
uniform float _ClipPower;

VARYING vec2 onPlane;
VARYING vec3 normal;

#ifdef VERTEX
void main() {
    Stand();
    onPlane = Uv * 2.0 - 1.0;
    normal = mat3(_ObjectToWorld) * Normal;
}
#else
void main() {
    vec3 ray = ToPlace();
    float miss = Miss(ray);
    float beside = clamp((miss - 1.0) / fwidth(miss) + 0.5, 0.0, 1.0);
    float end = length(onPlane);
    // It begins at the edge of the star, however much too large the plane is.
    float away = max(length(place), 1e-3);
    vec2 at = onPlane * (1.0 + (away - 1.0) / _FakeDistance) * _FakeDistance / away;
    float strength = pow(abs(dot(normalize(normal), ray)), _FadePower) * max(1.0 - pow(end, _ClipPower), 0.0);
    vec3 root = texture(_MainTex, at * 0.5 + 0.5).rgb;
    Result = Glow(root * root / 8.0 * strength * beside * _Color.a);
}
#endif
