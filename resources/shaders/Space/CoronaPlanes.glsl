// One of the planes that make up a corona, in the picture of all for "Space/Corona". It fades when it turns its edge to
// the eye, and towards its ends.
#pragma blend add
#pragma depth_write off
#pragma cull none
#pragma batches off
#pragma default _FadePower 2
#pragma default _ClipPower 2

uniform sampler2D _MainTex;
uniform float _FadePower;
uniform float _ClipPower;

VARYING vec2 onPlane;
VARYING float strength;

#ifdef VERTEX
void main() {
    gl_Position = vec4(ToScreen(Position).xy, 0.0, 1.0);
    onPlane = Uv * 2.0 - 1.0;
    vec3 normal = mat3(_ViewProjection) * Normal;
    strength = pow(abs(normalize(normal).z), _FadePower);
}
#else
void main() {
    vec3 root = texture(_MainTex, onPlane * 0.5 + 0.5).rgb;
    Result = vec4(root * root / 8.0 * strength * max(1.0 - pow(length(onPlane), _ClipPower), 0.0), 1.0);
}
#endif
