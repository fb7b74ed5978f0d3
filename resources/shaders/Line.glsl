// A curve of constant width on the screen. Each sample is one square of four vertices at the same place, which know the
// samples before (Normal) and after (Tangent.xyz), the sample's index (Tangent.w) and their own corner (Uv).
//
// Up to the present place the curve is a line: each square reaches from the middle towards the sample before to the
// middle towards the next one, where both neighbours have the same edge. Beyond, each sample is a round dot; where they
// would touch, only every second, fourth, ... one shows, and those between shrink as they come closer.
//
// With the keyword TAIL the line begins out of nothing and has soft edges.
#pragma blend alpha
#pragma depth_write off
#pragma batches off
#pragma default _LineWidth 2
#pragma default _DotWidth 2
#pragma default _LineColor 1 1 1 0
#pragma default _DotColor 1 1 1 0

uniform float _LineWidth;  // pixels
uniform float _DotWidth;
uniform vec4 _LineColor;
uniform vec4 _DotColor;
uniform int _From;  // the sample at the present place
uniform int _FirstVisible;
uniform int _LastVisible;
uniform vec4 _FromPoint;  // exactly the present place

VARYING vec2 corner;  // of a dot
VARYING float across;  // in half widths, from one edge of a line to the other
VARYING vec4 color;
VARYING float halfWidth;

#ifdef VERTEX
const float kNearest = 1e-4;

// The end of a piece, brought before the camera when it lies behind.
vec4 Before(vec4 end, vec4 other) {
    if (end.w >= kNearest || other.w <= kNearest) return end;
    return mix(end, other, (kNearest - end.w) / (other.w - end.w));
}

vec2 ToPixels(vec4 place) {
    return place.xy / place.w * 0.5 * _TargetArea.zw;
}

// A unit vector in pixels, or zero.
vec2 Direction(vec4 from, vec4 to) {
    if (max(from.w, to.w) < kNearest) return vec2(0.0);
    vec2 way = ToPixels(Before(to, from)) - ToPixels(Before(from, to));
    float reach = length(way);
    return reach < 1e-6 ? vec2(0.0) : way / reach;
}

void main() {
    gl_Position = vec4(0.0, 0.0, -2.0, 1.0);  // nowhere, unless something below shows
    corner = vec2(0.0);
    across = Uv.y;
    color = _LineColor;
    halfWidth = _LineWidth * 0.5;

    int index = int(floor(Tangent.w + 0.5));
    if (index < _FirstVisible || index > _LastVisible) return;

    bool isBegin = Uv.x < 0.0;
    vec4 place = ToScreen(Position);
    if (index <= _From) {
        vec4 before = ToScreen(Normal);
        vec4 after = ToScreen(Tangent.xyz);
        vec4 begin = index == _FirstVisible ? place : (before + place) * 0.5;
        vec4 end = index == _From          ? ToScreen(_FromPoint.xyz)
                   : index == _LastVisible ? place
                                           : (place + after) * 0.5;
        if (max(begin.w, end.w) < kNearest) return;
        vec2 along = isBegin ? Direction(before, place) : Direction(place, after);
        if (along == vec2(0.0)) along = Direction(begin, end);
        gl_Position = isBegin ? Before(begin, end) : Before(end, begin);
#ifdef TAIL
        color.a *= max((float(index) + 0.5 * Uv.x) / float(_From), 0.0);
#endif
        vec2 side = vec2(-along.y, along.x) * (halfWidth + 0.5) * Uv.y;
        gl_Position.xy += side * 2.0 / _TargetArea.zw * gl_Position.w;
    } else {
        vec4 next = ToScreen(Tangent.xyz);
        if (min(place.w, next.w) < kNearest) return;
        float spacing = max(length(ToPixels(next) - ToPixels(place)), 1e-3);
        float crowding = max(log2(2.0 * _DotWidth / spacing), 0.0);
        float every = exp2(ceil(crowding));
        float size = mod(Tangent.w, every) == 0.0 ? 1.0 : ceil(crowding) - crowding;
        if (mod(Tangent.w, max(every * 0.5, 1.0)) != 0.0) return;
        halfWidth = _DotWidth * 0.5 * size;
        corner = Uv;
        across = 0.0;
        color = _DotColor;
        color.a *= size;
        gl_Position = place;
        gl_Position.xy += Uv * (halfWidth + 0.5) * 2.0 / _TargetArea.zw * place.w;
    }
}
#else
void main() {
    // The square is half a pixel wider on each side than what it shows, for a smooth edge.
    float fromMiddle = max(length(corner), abs(across)) * (halfWidth + 0.5);
    Result = color;
    Result.a *= clamp(halfWidth + 0.5 - fromMiddle, 0.0, 1.0) * EdgeFade();
#ifdef TAIL
    Result.a *= (1.0 - across * across) * (1.0 - across * across);
#endif
}
#endif
