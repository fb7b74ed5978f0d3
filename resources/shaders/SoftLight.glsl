// A picture that fades so slowly that its steps would show on a dark ground: noise hides them.
#include "SpriteVertices"

uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main() {
    Result = texture(_MainTex, uv) * tint;
    Result.a = max(Result.a + Noise() * min(0.006, Result.a), 0.0) * EdgeFade();
}
#endif
