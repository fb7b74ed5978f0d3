// The light of a star that a lens spreads over the picture.
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Size 0.15
#pragma default _CameraAspect 1

uniform sampler2D _MainTex;  // roots of light, in small steps where it is dim
uniform vec4 _SunPosition;   // on the picture, from -1 to 1
uniform float _CameraAspect;
uniform float _Angle;
uniform float _Opacity;
uniform float _Size;  // of the largest one, in halves of the picture's height

VARYING vec2 uv;
VARYING vec3 color;

#ifdef VERTEX
void main() {
    vec2 turn = vec2(cos(_Angle), sin(_Angle));
    vec2 corner = vec2(Normal.x * turn.x - Normal.y * turn.y, Normal.x * turn.y + Normal.y * turn.x);
    corner *= Position.x * _Size / vec2(_CameraAspect, 1.0);
    gl_Position = vec4(_SunPosition.xy * (1.0 - Position.y) + corner, 0.0, 1.0);
    uv = Uv;
    color = Color.rgb * Color.a;
}
#else
void main() {
    vec3 root = texture(_MainTex, uv).rgb;
    Result = vec4(root * root * color * _Opacity, 1.0);
}
#endif
