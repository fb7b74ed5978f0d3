// A drawing of strokes, whose breadth is the same at any size.
//   Normal   where a stroke leads, and how broad it is, in points
//   Uv       on which side of it, -1 or 1
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _Point 1

uniform vec4 _Color;
uniform float _Point;  // in pixels

VARYING float side;  // in pixels from the middle
VARYING float width;

#ifdef VERTEX
void main() {
    vec4 here = ToScreen(Position);
    vec4 there = ToScreen(Position + vec3(Normal.xy, 0.0) * 0.001);
    vec2 way = (there.xy / there.w - here.xy / here.w) * _TargetArea.zw;
    vec2 across = vec2(-way.y, way.x) / max(length(way), 1e-9);
    width = Normal.z * _Point;
    side = Uv.x * (0.5 * width + 1.0);
    gl_Position = here;
    gl_Position.z = 0.0;
    gl_Position.xy += across * side * 2.0 / _TargetArea.zw * here.w;
}
#else
void main() {
    float cover = clamp(0.5 * width + 0.5 - abs(side), 0.0, min(width, 1.0));
    Result = vec4(_Color.rgb * (_Color.a * cover), 1.0);
}
#endif
