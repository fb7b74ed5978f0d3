// Labels on a drum that turns about its x axis, seen from the front: bright in the middle band, fading to the edges.
#pragma blend alpha
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _Central 20

uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _Central;  // half the band's height in pixels

VARYING vec2 uv;
VARYING float height;
VARYING float front;

#ifdef VERTEX
void main() {
    vec4 place = ToWorld(Position);
    vec4 axis = ToWorld(vec3(0.0));
    height = place.y - axis.y;
    front = (axis.z - place.z) / max(length(Position.yz), 1.0);
    // Flat, so that the drum stands in no other control's way.
    gl_Position = _ViewProjection * vec4(place.xy, axis.z, 1.0);
    uv = Uv;
}
#else
void main() {
    float outside = 0.65 * pow(max(front, 0.0), 1.5);
    float central = 1.0 - smoothstep(_Central - 1.0, _Central + 1.0, abs(height));
    Result = texture(_MainTex, uv) * _Color;
    Result.a *= mix(outside, 1.0, central) * EdgeFade();
}
#endif
