// Marks on the horizon's ring, each a square from its place inwards. Tangent.xyz is where the longest end, Tangent.w
// the kind: north, another quarter, an eighth, any other.
#pragma blend alpha
#include "Sky/Sphere"
#pragma default _Width1 2.5
#pragma default _Width2 1

uniform float _Width1;  // pixels: of the eight sides, and of all others
uniform float _Width2;

VARYING float across;
VARYING float halfWidth;
VARYING float strength;

#ifdef VERTEX
void main() {
    float reach = Tangent.w < 1.5 ? 0.9 : Tangent.w < 2.5 ? 0.7 : 0.45;
    vec4 begin = ToScreen(Position);
    vec4 end = ToScreen(mix(Position, Tangent.xyz, reach));
    vec4 own = Uv.x < 0.0 ? begin : end;
    vec2 along = normalize(ToPixels(end) - ToPixels(begin) + vec2(1e-5, 0.0));
    halfWidth = (Tangent.w < 2.5 ? _Width1 : _Width2) * 0.5;
    strength = Tangent.w < 1.5 ? 1.0 : Tangent.w < 2.5 ? 0.7 : 0.5;
    across = Uv.y * (halfWidth + 1.0);
    gl_Position = min(begin.w, end.w) < kNearest
                      ? kNowhere
                      : FromPixels(ToPixels(own) + vec2(-along.y, along.x) * across, own.z / own.w);
}
#else
void main() {
    Result = vec4(kInk, strength * _Alpha * clamp(halfWidth + 0.5 - abs(across), 0.0, 1.0));
}
#endif
