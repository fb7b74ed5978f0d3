// A picture, tinted by the vertices. A picture of one channel is white where it covers, so this draws text as well.
#include "SpriteVertices"
#pragma solid on

uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main() {
#ifdef PLAIN
    Result = tint;
#else
    Result = texture(_MainTex, uv) * tint;
#endif
    Result.a *= EdgeFade();
}
#endif
