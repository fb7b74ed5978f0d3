// A body with a shape of its own, under the Sun and nothing else. Its parts cover each other by depth.
#pragma render_type MODEL
#pragma blend premultiplied
#pragma cull back
#pragma batches off
#pragma passes 2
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
#if PASS == 0
    // A pixel larger, behind all that follows: half of it shows around the outline, which makes that smooth.
    vec2 sideways = (mvp1 * vec4(Normal, 0.0)).xy * _TargetArea.zw;
    gl_Position.xy += sideways / max(length(sideways), 1e-9) * 2.0 / _TargetArea.zw * gl_Position.w;
    gl_Position.z = 0.9999 * gl_Position.w;
#endif
}
#else
void main() {
    vec3 normal = normalize(outward);
    float eye = max(dot(normal, normalize(_LocalEye.xyz - place)), 0.1);
    // Hills in the night get no light, or their tops would float there.
    float day = smoothstep(0.0, 0.2, dot(normalize(place), _LightDir.xyz));
    float sun = max(dot(normal, _LightDir.xyz), 0.0) * day;
    // Rough ground shades itself where the Sun only brushes it.
    sun *= smoothstep(0.0, 0.15, sun);
    vec3 ground = pow(texture(_MainTex, uv).rgb, vec3(2.2));
    vec3 light = _Exposure.rgb * ground * 2.0 * sun / (sun + eye);
    float cover = PASS == 0 ? 0.5 : 1.0;
    Result = vec4(light * _Color.rgb * cover, cover) * _Color.a;
}
#endif
