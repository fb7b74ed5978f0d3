// The name of a side of the world. On the ground it turns over so that one can always read it.
#pragma blend alpha
#include "Sky/Sphere"
#pragma default _Color 1 1 1 1
#pragma default _Scale 1

uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _Scale;  // on the ground

VARYING vec2 uv;
VARYING vec4 tint;

#ifdef VERTEX
void main() {
    vec4 middle = ToScreen(vec3(0.0));
    vec4 upper = ToScreen(vec3(0.0, 1e-3, 0.0));
    bool isUpsideDown = !IsInside() && ToPixels(upper).y < ToPixels(middle).y;
    float scale = IsInside() ? kNearSide : isUpsideDown ? -_Scale : _Scale;
    gl_Position = middle.w < kNearest ? kNowhere : ToScreen(Position * scale);
    uv = Uv;
    tint = Color * _Color;
}
#else
void main() {
    Result = texture(_MainTex, uv) * tint;
}
#endif
