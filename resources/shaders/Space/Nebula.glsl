// A picture of light, and one of what covers the sky behind it.
#pragma blend premultiplied
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform sampler2D _MainTex;   // up to a light of 2, in shades as an eye tells them apart
uniform sampler2D _AlphaTex;

VARYING vec2 uv;

#ifdef VERTEX
void main() {
    uv = Uv;
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    vec3 light = 2.0 * pow(texture(_MainTex, uv).rgb, vec3(2.2));
    Result = vec4(light * _Color.rgb, texture(_AlphaTex, uv).r) * _Color.a;
}
#endif
