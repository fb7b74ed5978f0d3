// Blurs a picture by drawing it several times. _Parameter.x is the distance between the pixels that are mixed.
//   pass 0     the picture as it is, for a smaller target
//   pass 1, 2  vertical and horizontal, seven pixels wide
//   pass 3, 4  the same with five
//   pass 5     the four corners of a square
#include "PictureVertices"
#pragma default _Parameter 1 -1 0 0

uniform sampler2D _MainTex;
uniform vec4 _Parameter;

#ifdef FRAGMENT
vec4 Around(vec2 by) {
    return texture(_MainTex, uv + by) + texture(_MainTex, uv - by);
}

void main() {
    vec2 reach = _Parameter.x / vec2(textureSize(_MainTex, 0));
#if PASS == 1 || PASS == 3
    vec2 next = vec2(0.0, reach.y);
#else
    vec2 next = vec2(reach.x, 0.0);
#endif
#if PASS == 0
    Result = texture(_MainTex, uv);
#elif PASS <= 2
    Result = (20.0 * texture(_MainTex, uv) + 15.0 * Around(next) + 6.0 * Around(2.0 * next) + Around(3.0 * next)) / 64.0;
#elif PASS <= 4
    Result = (6.0 * texture(_MainTex, uv) + 4.0 * Around(next) + Around(2.0 * next)) / 16.0;
#else
    Result = (Around(reach) + Around(vec2(reach.x, -reach.y))) / 4.0;
#endif
}
#endif
