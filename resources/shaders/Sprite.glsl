// A picture, tinted by the vertices.
#pragma blend alpha
#pragma depth_write off

uniform sampler2D _MainTex;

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
    Result = texture(_MainTex, uv) * tint;
    Result.a *= EdgeFade();
}
#endif
