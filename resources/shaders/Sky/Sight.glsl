// A ring in four parts with a cross in its middle.
#pragma blend alpha
#include "Sky/PointVertices"
#pragma default _Color 1 1 1 1
#pragma default _Width 116
#pragma default _Edge 1

uniform vec4 _Color;
uniform float _Width;  // pixels across
uniform float _Edge;

#ifdef VERTEX
void main() {
    PlaceSquare(_Width * 0.5 + 4.0 * _Edge);
}
#else
void main() {
    float radius = _Width * 0.5;
    vec2 place = abs(pixel);
    float toAxis = min(place.x, place.y);
    float ring = max(abs(length(pixel) - radius), radius * 0.2 - toAxis);
    float reach = max(place.x, place.y);
    float cross = max(toAxis, abs(reach - radius * 0.14) - radius * 0.06);
    float distance = min(ring, cross) - _Edge;
    Result = Over(vec4(_Color.rgb, clamp(0.5 - distance, 0.0, 1.0)),
                  vec4(kNight, 0.5 * clamp(0.5 - distance + 1.5 * _Edge, 0.0, 1.0)));
    Result.a *= _Color.a * _Alpha;
}
#endif
