// For what fills the whole picture: where each pixel looks.
#pragma depth_write off
#pragma batches off

uniform vec4 _Right;  // from the middle of the picture to its edges
uniform vec4 _Up;
uniform vec4 _Forward;

VARYING vec3 ray;

#ifdef VERTEX
void main() {
    gl_Position = vec4(Position.xy, 0.0, 1.0);
    ray = _Forward.xyz + Position.x * _Right.xyz + Position.y * _Up.xyz;
}
#else
const float kPi = 3.14159265;
#endif
