// A picture that stands in space.
#pragma blend premultiplied
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;

VARYING vec2 uv;

#ifdef VERTEX
void main() {
    uv = Uv;
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#endif
