// The name of a side of the world. On the ground it turns over so that one can always read it.
#pragma blend alpha
#include "Sky/Sphere"
#include "TextEdge"
#pragma default _Color 1 1 1 1
#pragma default _Scale 1

uniform vec4 _Color;
uniform float _Scale;  // on the ground

VARYING vec4 tint;

#ifdef VERTEX
void main() {
    vec4 middle = ToScreen(vec3(0.0));
    vec4 upper = ToScreen(vec3(0.0, 1e-3, 0.0));
    bool isUpsideDown = !IsInside() && ToPixels(upper).y < ToPixels(middle).y;
    float scale = IsInside() ? kNearSide : isUpsideDown ? -_Scale : _Scale;
    gl_Position = middle.w < kNearest ? kNowhere : ToScreen(Position * scale);
    uv = Uv;
    part = Tangent;
    tint = Color * _Color;
}
#else
void main() {
    Result = Over(vec4(tint.rgb, Glyph(uv)), vec4(kNight, 0.85 * Edge()));
    Result.a *= tint.a;
}
#endif
