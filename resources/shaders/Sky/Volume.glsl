// A body that gives light: a disc, and its glow while it is above the ground.
#pragma blend premultiplied
#include "Sky/PointVertices"
#pragma default _Width 16
#pragma default _Color 1 1 1 1

uniform float _Width;  // pixels
uniform vec4 _Color;
uniform vec4 _VolumeColor;

const float kReach = 3.5;  // of the glow, in widths

#ifdef VERTEX
void main() {
    PlaceSquare(_Width * kReach);
}
#else
void main() {
    float fromMiddle = length(pixel);
    float radius = _Width * 0.5;
    float disc = clamp(radius + 0.5 - fromMiddle, 0.0, 1.0);
    float beyond = max(fromMiddle - radius, 0.0) / (_Width * kReach - radius);
    float fade = max(1.0 - beyond, 0.0);
    float glow = (0.75 * exp(-9.0 * beyond) + 0.25 * fade) * fade * _VolumeColor.a * Above(world);
    vec3 face = mix(_Color.rgb, vec3(1.0), 0.4 * Above(world));
    Result = vec4(face * disc + _VolumeColor.rgb * glow * (1.0 - disc), disc) * SolidPresence(world) * _Alpha;
}
#endif
