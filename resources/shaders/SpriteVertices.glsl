// What all flat pictures have in common: their vertices.
#pragma blend alpha
#pragma depth_write off
#pragma tinted on

VARYING vec2 uv;
VARYING vec2 uv2;
VARYING vec4 tint;
VARYING vec4 world;

#ifdef VERTEX
void main() {
    world = ToWorld(Position);
    gl_Position = _ViewProjection * world;
    uv = Uv;
    uv2 = Uv2;
    tint = Color;
}
#endif
