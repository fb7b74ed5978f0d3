// Shows the light that was drawn into a texture.
#include "Space/Sheet"

uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main() {
    Result = texture(_MainTex, uv) * vec4(_Color.rgb, 1.0) * _Color.a;
}
#endif
