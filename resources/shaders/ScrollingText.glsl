// One line of text that runs through its control, which begins at the object's place. It rests with its first letter
// behind the left border, and fades out across both borders.
#pragma blend alpha
#pragma depth_write off
#pragma batches off

uniform sampler2D _MainTex;
uniform float _Shift;
uniform float _NeedFade;
uniform float _LeftFadeBorder;
uniform float _RightFadeBorder;
uniform float _Width;  // between the borders

VARYING vec2 uv;
VARYING vec4 tint;
VARYING float along;

#ifdef VERTEX
void main() {
    vec3 place = Position;
    if (_NeedFade > 0.5) place.x += _LeftFadeBorder - _Shift;
    gl_Position = ToScreen(place);
    uv = Uv;
    tint = Color;
    along = place.x;
}
#else
void main() {
    Result = texture(_MainTex, uv) * tint;
    Result.a *= EdgeFade();
    if (_NeedFade > 0.5) {
        float fromRight = _LeftFadeBorder + _Width + _RightFadeBorder - along;
        Result.a *= clamp(along / max(_LeftFadeBorder, 1.0), 0.0, 1.0);
        Result.a *= clamp(fromRight / max(_RightFadeBorder, 1.0), 0.0, 1.0);
    }
}
#endif
