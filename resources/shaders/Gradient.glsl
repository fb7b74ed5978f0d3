// Colours that flow from vertex to vertex, without bands on dark grounds.
#include "SpriteVertices"
#pragma solid on

#ifdef FRAGMENT
void main() {
    Result = tint;
    Result.rgb += Noise() / 255.0;
    Result.a *= EdgeFade();
}
#endif
