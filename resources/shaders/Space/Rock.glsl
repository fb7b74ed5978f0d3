// A body with a shape of its own, under the Sun and nothing else.
#pragma render_type MODEL
#pragma blend premultiplied
#pragma depth_write off
#pragma cull back
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _Exposure 1.3 1.3 1.3 0

uniform mat4 mvp1;
uniform vec4 _LocalEye;
uniform vec4 _LightDir;
uniform vec4 _Color;
uniform sampler2D _MainTex;
uniform vec4 _Exposure;

VARYING vec3 place;
VARYING vec3 outward;
VARYING vec2 uv;

#ifdef VERTEX
void main() {
    place = Position;
    outward = Normal;
    uv = Uv;
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    vec3 normal = normalize(outward);
    float eye = dot(normal, normalize(_LocalEye.xyz - place));
    float sun = max(dot(normal, _LightDir.xyz), 0.0);
    vec3 ground = pow(texture(_MainTex, uv).rgb, vec3(2.2));
    float cover = clamp(eye / max(fwidth(eye), 1e-5), 0.0, 1.0);  // a smooth edge
    vec3 light = _Exposure.rgb * ground * 2.0 * sun / (sun + max(eye, 0.02));
    Result = vec4(light * _Color.rgb * cover, cover) * _Color.a;
}
#endif
