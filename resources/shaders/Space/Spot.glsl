// What an eye sees of a galaxy or a nebula that is too small to show more: a soft spot of its light.
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform float _Light;

VARYING vec2 fromMiddle;

#ifdef VERTEX
void main() {
    fromMiddle = Position.xy;
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    float away = dot(fromMiddle, fromMiddle);
    Result = vec4(_Light * _Color.rgb * _Color.a * exp(-4.0 * away) * smoothstep(1.0, 0.5, away), 1.0);
}
#endif
