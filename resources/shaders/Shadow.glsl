// The soft shadow of a box with round corners. The picture fills the object's rectangle, which must stand upright.
#include "SpriteVertices"

uniform vec4 _Insets;  // from the edges of the picture to those of the box, in pixels: left, bottom, right, top
uniform vec4 _Shape;   // how soft it is, the radius of its corners, its strength

#ifdef FRAGMENT
void main() {
    vec2 size = 1.0 / vec2(abs(dFdx(uv.x)), abs(dFdy(uv.y)));
    vec2 low = _Insets.xy;
    vec2 high = size - _Insets.zw;
    vec2 half_size = max(high - low, 0.0) / 2.0;
    float soft = max(_Shape.x, 1e-3);
    float radius = min(_Shape.y + soft, min(half_size.x, half_size.y));
    vec2 corner = abs(uv * size - (low + high) / 2.0) - half_size + radius;
    float distance = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - radius;
    float cover = _Shape.z / (1.0 + exp(1.7 * distance / soft));
    Result = tint;
    // On dark grounds a step of the noise is about one of the screen's.
    Result.a *= max(cover + Noise() * min(0.04, cover), 0.0) * EdgeFade();
}
#endif
