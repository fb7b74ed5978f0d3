// A solid surface that shines by itself.
#pragma default _Color 1 1 1 1

uniform sampler2D _MainTex;
uniform vec4 _Color;

VARYING vec2 uv;
VARYING vec4 tint;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position);
    uv = Uv;
    tint = Color;
}
#else
void main() {
    Result = texture(_MainTex, uv) * tint * _Color;
}
#endif
