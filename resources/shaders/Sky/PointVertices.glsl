// A square of pixels around the object's place.
#include "Sky/Sphere"

VARYING vec2 pixel;  // from the middle
VARYING vec3 world;

#ifdef VERTEX
void PlaceSquare(float reach) {
    world = ToWorld(vec3(0.0)).xyz;
    vec4 middle = _ViewProjection * vec4(world, 1.0);
    pixel = (Uv * 2.0 - 1.0) * reach;
    gl_Position = middle.w < kNearest ? kNowhere : FromPixels(ToPixels(middle) + pixel, middle.z / middle.w);
}
#endif
