// A picture that shows as far as a second one covers it, which has texture coordinates of its own.
#include "SpriteVertices"

uniform sampler2D _MainTex;
uniform sampler2D _MaskTex;

#ifdef FRAGMENT
void main() {
    Result = texture(_MainTex, uv) * tint;
    Result.a *= texture(_MaskTex, uv2).a * EdgeFade();
}
#endif
