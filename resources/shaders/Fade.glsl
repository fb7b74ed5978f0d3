// A picture that fades out at its edges, each over a fraction of its size.
#include "SpriteVertices"

uniform sampler2D _MainTex;
uniform float _FadeLeft;
uniform float _FadeRight;
uniform float _FadeBottom;
uniform float _FadeTop;

#ifdef FRAGMENT
void main() {
    vec4 fade = max(vec4(_FadeLeft, _FadeBottom, _FadeRight, _FadeTop), 1e-5);
    vec4 inside = clamp(vec4(uv, 1.0 - uv) / fade, 0.0, 1.0);
    Result = texture(_MainTex, uv) * tint;
    Result.a *= inside.x * inside.y * inside.z * inside.w;
}
#endif
