// A soft light about the edge of a star, on a flat object whose middle half the star fills.
#pragma blend add
#pragma depth_write off
#pragma default _Color 1 1 1 1

uniform vec4 _Color;

VARYING vec2 away;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position);
    gl_Position.z = 0.0;
    away = (Uv * 2.0 - 1.0) * 2.0;
}
#else
void main() {
    float height = length(away) - 1.0;
    float light = height > 0.0 ? exp(-height / 0.09) * smoothstep(1.0, 0.5, height) : exp(height / 0.05);
    Result = vec4(0.12 * light * vec3(1.0, 0.5, 0.18) * _Color.rgb * _Color.a, 1.0);
}
#endif
