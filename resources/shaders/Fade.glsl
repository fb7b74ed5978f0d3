// A colour that sets in from the top to the bottom, without bands on dark grounds. So much of it as _Full says is there
// from the beginning.
#include "SpriteVertices"

uniform float _Full;

#ifdef FRAGMENT
void main() {
    Result = tint;
    Result.rgb += Noise() / 255.0;
    Result.a *= mix(smoothstep(0.0, 1.0, 1.0 - uv.y), 1.0, _Full) * EdgeFade();
}
#endif
