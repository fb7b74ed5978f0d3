// A curve of constant width on the screen. Each sample is one square of four vertices at the same place, which know the
// samples before (Normal) and after (Tangent.xyz), the sample's index (Tangent.w) and their own corner (Uv).
//
// Up to the present place the curve is a line: each square reaches from the middle towards the sample before to the
// middle towards the next one, so that neighbours meet at the same angle. Beyond, each sample is a round dot; where they
// would touch, only every second, fourth, ... one shows.
#pragma blend alpha
#pragma depth_write off
#pragma batches off
#pragma default _LineWidth 2
#pragma default _DotWidth 2
#pragma default _LineColor 1 1 1 1
#pragma default _DotColor 1 1 1 1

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

void main() {
    gl_Position = vec4(0.0, 0.0, -2.0, 1.0);  // nowhere, unless something below shows
    corner = vec2(0.0);
    across = Uv.y;
    color = _LineColor;
    halfWidth = _LineWidth * 0.5;

    int index = int(Tangent.w + 0.5);
    if (index < _FirstVisible || index > _LastVisible) return;

    if (index <= _From) {
        vec3 begin = index == _FirstVisible ? Position : mix(Normal, Position, 0.5);
        vec3 end = index == _From ? _FromPoint.xyz : index == _LastVisible ? Position : mix(Position, Tangent.xyz, 0.5);
        vec4 a = ToScreen(begin);
        vec4 b = ToScreen(end);
        if (max(a.w, b.w) < kNearest) return;
        vec4 first = Before(a, b);
        vec4 last = Before(b, a);
        vec2 along = ToPixels(last) - ToPixels(first);
        float reach = length(along);
        if (reach < 1e-6) return;
        vec2 side = vec2(-along.y, along.x) / reach * (halfWidth + 0.5) * Uv.y;
        gl_Position = Uv.x < 0.0 ? first : last;
        gl_Position.xy += side * 2.0 / _TargetArea.zw * gl_Position.w;
    } else {
        vec4 place = ToScreen(Position);
        vec4 next = ToScreen(Tangent.xyz);
        if (min(place.w, next.w) < kNearest) return;
        float spacing = max(length(ToPixels(next) - ToPixels(place)), 1e-3);
        int every = int(exp2(ceil(max(log2(2.0 * _DotWidth / spacing), 0.0))));
        if (index % max(every, 1) != 0) return;
        halfWidth = _DotWidth * 0.5;
        corner = Uv;
        across = 0.0;
        color = _DotColor;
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
}
#endif
