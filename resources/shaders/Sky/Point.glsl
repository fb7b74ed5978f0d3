// A dot with a dark edge. Small ones in the sky are beads: light, with a strong ring.
#pragma blend alpha
#include "Sky/PointVertices"
#pragma default _Width 8
#pragma default _Edge 1
#pragma default _Color 1 1 1 1

uniform float _Width;  // pixels
uniform float _Edge;
uniform vec4 _Color;
uniform float _OnlyAbove;  // 1: from outside nothing shows below the ground

#ifdef VERTEX
void main() {
    PlaceSquare(_Width * 0.5 + _Edge + 1.0);
}
#else
void main() {
    float fromMiddle = length(pixel);
    float radius = _Width * 0.5;
    bool isBead = _Width < 7.0 * _Edge && abs(world.y) > 1e-5;
    float fill = isBead ? radius * 0.6 : radius - _Edge * 0.4;
    vec3 color = isBead ? mix(_Color.rgb, vec3(1.0), 0.85) : _Color.rgb;
    float rim = isBead ? radius : radius + _Edge * 0.6;
    Result = Over(vec4(color, clamp(fill + 0.5 - fromMiddle, 0.0, 1.0)),
                  vec4(kNight, 0.9 * clamp(rim + 0.5 - fromMiddle, 0.0, 1.0)));
    float presence = Presence(world);
    Result.rgb = mix(kNight, Result.rgb, mix(1.0, presence, Above(world)));
    Result.a *= _Color.a * SolidPresence(world) * _Alpha;
    if (_OnlyAbove > 0.5 && !IsInside()) Result.a *= Above(world);
}
#endif
