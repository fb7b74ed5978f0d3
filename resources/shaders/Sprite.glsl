// A picture, tinted by the vertices. A picture of one channel is white where it covers, so this draws text as well.
#include "SpriteVertices"

uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main() {
    Result = texture(_MainTex, uv) * tint;
    Result.a *= EdgeFade();
}
#endif
