// A picture in one colour for the whole of it.
#include "SpriteVertices"
#pragma default _Color 1 1 1 1

uniform sampler2D _MainTex;
uniform vec4 _Color;

#ifdef FRAGMENT
void main() {
    Result = texture(_MainTex, uv) * tint * _Color;
    Result.a *= EdgeFade();
}
#endif
