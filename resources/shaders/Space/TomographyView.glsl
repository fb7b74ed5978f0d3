// Shows the light that was drawn into a texture.
#pragma blend premultiplied
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform sampler2D _MainTex;

VARYING vec2 uv;

#ifdef VERTEX
void main() {
    uv = Uv;
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    Result = texture(_MainTex, uv) * vec4(_Color.rgb, 1.0) * _Color.a;
}
#endif
