// The picture as it is, in place of what was there.
#include "PictureVertices"

uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main() {
    Result = texture(_MainTex, uv);
}
#endif
