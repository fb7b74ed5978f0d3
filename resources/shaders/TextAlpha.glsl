// Glyphs whose vertices have colours of their own, which know nothing of how far the whole text has faded.
#include "SpriteVertices"
#pragma default _Alpha 1

uniform sampler2D _MainTex;
uniform float _Alpha;

#ifdef FRAGMENT
void main() {
    Result = texture(_MainTex, uv) * vec4(tint.rgb, min(tint.a, _Alpha));
    Result.a *= EdgeFade();
}
#endif
