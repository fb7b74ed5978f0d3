// A solid, matt surface under one far light.
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _LightDirection -0.4 0.7 -0.6 0
#pragma default _Ambient 0.25

uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform vec4 _LightDirection;  // in the world, towards the light
uniform float _Ambient;

VARYING vec2 uv;
VARYING vec4 tint;
VARYING vec3 normal;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position);
    uv = Uv;
    tint = Color;
    // Right for any scale but a sheared one.
    mat3 place = mat3(_ObjectToWorld);
    vec3 squares = vec3(dot(place[0], place[0]), dot(place[1], place[1]), dot(place[2], place[2]));
    normal = place * (Normal / max(squares, 1e-12));
}
#else
void main() {
    float light = max(dot(normalize(normal), normalize(_LightDirection.xyz)), 0.0);
    Result = texture(_MainTex, uv) * tint * _Color;
    Result.rgb *= mix(_Ambient, 1.0, light);
}
#endif
