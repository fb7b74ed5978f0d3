// Lines of constant width on the screen. Each point is one square of four vertices, which know the points before
// (Normal) and after (Tangent.xyz) and their own corner (Uv). The square reaches from the middle towards the point before
// to the middle towards the next one, where both neighbours have the same edge.
#pragma blend alpha
#include "Sky/Sphere"
#pragma default _LineWidth 2
#pragma default _LineColor 1 1 1 1

uniform float _LineWidth;  // pixels
uniform vec4 _LineColor;
uniform float _Edge;  // a dark one, which holds lines against the picture of the sky

VARYING float across;  // pixels from the middle of the line
VARYING vec3 world;
VARYING vec4 color;

#ifdef VERTEX
// How far an end must come towards the other one to lie before the camera.
float Cut(vec4 end, vec4 other) {
    return end.w >= kNearest || other.w <= kNearest ? 0.0 : (kNearest - end.w) / (other.w - end.w);
}

// A unit vector in pixels, or zero.
vec2 Direction(vec4 from, vec4 to) {
    if (max(from.w, to.w) < kNearest) return vec2(0.0);
    vec2 way = ToPixels(mix(to, from, Cut(to, from))) - ToPixels(mix(from, to, Cut(from, to)));
    float reach = length(way);
    return reach < 1e-5 ? vec2(0.0) : way / reach;
}

void main() {
    vec4 before = ToScreen(Normal);
    vec4 place = ToScreen(Position);
    vec4 after = ToScreen(Tangent.xyz);
    bool isBegin = Uv.x < 0.0;
    vec4 begin = (before + place) * 0.5;
    vec4 end = (place + after) * 0.5;
    vec2 along = isBegin ? Direction(before, place) : Direction(place, after);
    if (along == vec2(0.0)) along = Direction(begin, end);

    vec4 own = isBegin ? begin : end;
    vec4 other = isBegin ? end : begin;
    float cut = Cut(own, other);
    vec3 ownPlace = (Position + (isBegin ? Normal : Tangent.xyz)) * 0.5;
    vec3 otherPlace = (Position + (isBegin ? Tangent.xyz : Normal)) * 0.5;
    world = ToWorld(mix(ownPlace, otherPlace, cut)).xyz;
    own = mix(own, other, cut);

    float reach = _LineWidth * 0.5 + (IsInside() ? _Edge : 0.0) + 1.0;
    across = Uv.y * reach;
    color = Color * _LineColor;
    vec2 side = vec2(-along.y, along.x) * across;
    gl_Position = max(begin.w, end.w) < kNearest ? kNowhere : FromPixels(ToPixels(own) + side, own.z / own.w);
}
#else
void main() {
    float fromMiddle = abs(across);
    float halfWidth = _LineWidth * 0.5;
    Result = color;
    Result.a *= clamp(halfWidth + 0.5 - fromMiddle, 0.0, min(_LineWidth, 1.0));
    if (_Edge > 0.0 && IsInside()) {
        float edge = clamp((halfWidth + _Edge + 0.5 - fromMiddle) / max(_Edge, 1.0), 0.0, 1.0);
        Result = Over(Result, vec4(kNight, 0.5 * edge * color.a));
    }
    Result.a *= Presence(world) * _Alpha;
}
#endif
