// Lines between stars, four vertices each, which know both ends (Position and Normal). They leave the stars free.
#pragma blend add
#pragma depth_write off
#pragma batches off

uniform vec4 _Color;
uniform vec4 _ChosenColor;
uniform vec4 _Chosen;  // the figure that stands out, the one before, and how far that has changed
uniform float _Point;  // pixels of one point

VARYING float across;  // in pixels
VARYING vec3 light;

const float kWidth = 0.5;  // points

#ifdef VERTEX
const float kNearest = 0.02;

// The end of a line, brought before the camera when it lies behind.
vec4 Before(vec4 end, vec4 other) {
    return end.w >= kNearest ? end : mix(end, other, (kNearest - end.w) / (other.w - end.w));
}

vec2 ToPixels(vec4 place) {
    return place.xy / place.w * 0.5 * _TargetArea.zw;
}

void main() {
    gl_Position = vec4(2.0, 2.0, 2.0, 1.0);  // nowhere, unless something below shows
    float chosen = mix(float(Uv.x == _Chosen.y), float(Uv.x == _Chosen.x), _Chosen.z);
    light = mix(Uv.y > 0.5 ? vec3(0.0) : _Color.rgb, _ChosenColor.rgb, chosen);
    across = 0.0;
    vec4 begin = ToScreen(Position);
    vec4 end = ToScreen(Normal);
    if (max(begin.w, end.w) < kNearest || light == vec3(0.0)) return;
    bool isBegin = (gl_VertexID & 1) == 0;
    vec4 here = isBegin ? Before(begin, end) : Before(end, begin);
    vec2 way = ToPixels(isBegin ? Before(end, begin) : Before(begin, end)) - ToPixels(here);
    float reach = length(way);
    float gap = 5.0 * _Point;
    if (reach < 2.5 * gap) return;
    way /= reach;
    float side = ((gl_VertexID >> 1) & 1) == (isBegin ? 0 : 1) ? 1.0 : -1.0;
    across = side * (isBegin ? 1.0 : -1.0) * (0.5 * kWidth * _Point + 0.5);
    vec2 pixels = ToPixels(here) + way * gap + vec2(-way.y, way.x) * side * (0.5 * kWidth * _Point + 0.5);
    gl_Position = vec4(pixels * 2.0 / _TargetArea.zw, 0.0, 1.0);
}
#else
void main() {
    float halfWidth = 0.5 * kWidth * _Point;
    Result = vec4(light * clamp(halfWidth + 0.5 - abs(across), 0.0, 1.0), 1.0);
}
#endif
