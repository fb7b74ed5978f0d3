// What of a star's disc is in sight, in white: whatever stands before it is black.
#ifdef EDGE
#define RING  // what tiles draw of a globe hides as much
#undef EDGE
#endif
#include "Space/Globe"
#pragma replaces STAR GLOBE MODEL
#pragma cull none

VARYING float size;  // of its radius, in halves of the screen

#ifdef VERTEX
void main() {
#ifdef RING
    beyond = Around(0.0, 1.02);
#elif defined(MODEL)
    beyond = Position;
#else
    beyond = Position * 1.02;
#endif
    gl_Position = ToScreen(beyond);
    gl_Position.z = 0.0;
    size = length(vec3(mvp1[0].y, mvp1[1].y, mvp1[2].y)) / mvp1[3].w;
}
#else
void main() {
#ifdef MODEL
    float cover = 1.0;
#else
    float cover = Look().cover;
#endif
#ifdef STAR
    float light = smoothstep(0.3, 0.04, size);  // one that fills the picture does not blind
#else
    float light = 0.0;
#endif
    Result = vec4(vec3(light * cover), cover) * _Color.a;
}
#endif
