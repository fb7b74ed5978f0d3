// Darkens the picture of the sky below the horizon, so that one sees what is still to rise.
#pragma blend alpha
#include "Sky/Sphere"

VARYING vec3 world;

#ifdef VERTEX
void main() {
    world = ToWorld(Position).xyz;
    gl_Position = _ViewProjection * vec4(world, 1.0);
}
#else
void main() {
    float depth = clamp(-normalize(world).y * 3.0, 0.0, 1.0);
    Result = vec4(kNight, (0.25 + 0.35 * depth) * step(world.y, 0.0) * _Alpha);
}
#endif
