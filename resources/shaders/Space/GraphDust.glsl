// Faint stars around a constellation that stands in space. They show how deep it is when one goes around it.
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform vec4 _Color;
uniform float _Scale;

VARYING vec2 fromMiddle;

#ifdef VERTEX
void main() {
    fromMiddle = sign(Uv);
    gl_Position = ToScreen(Position);
    gl_Position.z = 0.0;
    gl_Position.xy += 0.16 * Uv * _Scale * 2.0 / _TargetArea.zw * gl_Position.w;
    if (gl_Position.w <= 0.0) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}
#else
void main() {
    float away = length(fromMiddle);
    Result = vec4(vec3(0.7 * _Color.g) * exp(-18.0 * away * away) * smoothstep(1.0, 0.5, away), 1.0);
}
#endif
