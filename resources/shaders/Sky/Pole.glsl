// The zenith or the nadir: a small ring.
#pragma blend alpha
#include "Sky/PointVertices"
#pragma default _Color 1 1 1 1
#pragma default _Width 10
#pragma default _Edge 1

uniform vec4 _Color;
uniform float _Width;  // pixels
uniform float _Edge;

#ifdef VERTEX
void main() {
    PlaceSquare(_Width * 0.5 + 3.0 * _Edge);
}
#else
void main() {
    float fromRing = abs(length(pixel) - _Width * 0.5);
    Result = Over(vec4(kInk, clamp(_Edge * 0.75 + 0.5 - fromRing, 0.0, 1.0)),
                  vec4(kNight, 0.5 * clamp(_Edge * 2.0 + 0.5 - fromRing, 0.0, 1.0)));
    Result.a *= 0.6 * _Color.a;
}
#endif
