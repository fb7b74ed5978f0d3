// The picture as it is, in place of what was there.
#pragma depth_write off

uniform sampler2D _MainTex;

VARYING vec2 uv;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position);
    uv = Uv;
}
#else
void main() {
    Result = texture(_MainTex, uv);
}
#endif
