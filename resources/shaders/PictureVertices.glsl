// What shaders that make one picture of another have in common: their vertices.
#pragma depth_write off

VARYING vec2 uv;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position);
    uv = Uv;
}
#endif
