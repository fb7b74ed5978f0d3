// The Sun's globe with maps of its surface, which move against each other.
#include "Space/Globe"
#pragma render_type STAR
#pragma default _AAFactor 1
#pragma default _DetailLTexPlace 1 1 0 0
#pragma default _DetailRTexPlace 1 1 0 0

uniform sampler2D _LightTex;  // from the edge to the middle
uniform sampler2D _DetailLTex;
uniform sampler2D _DetailRTex;
uniform vec4 _DetailLTexPlace;
uniform vec4 _DetailRTexPlace;
uniform float _AAFactor;  // how sharp the edge is

#ifdef VERTEX
void main() {
    Place(0.0);
}
#else
void main() {
    Sight s = Look();
    vec2 at = OnMap(s.place);
    float detail = Map(_DetailLTex, at + _DetailLTexPlace.zw).r + Map(_DetailRTex, at + _DetailRTexPlace.zw).r;
    float height = clamp(dot(s.normal, s.toEye), 0.0, 1.0);
    vec3 light = ToLinear(texture(_LightTex, vec2(height, 0.5)).rgb) * pow(0.5 + 0.5 * detail, 3.0);
#ifdef OWN_COLOR
    // Another star, whose edge is darker and deeper in colour too.
    light = 1.6 * sqrt(light.g) * pow(0.5 + 0.5 * detail, 4.0) * pow(_Color.rgb, vec3(1.6 - height));
#endif
    float cover = clamp((s.cover - 0.5) * _AAFactor + 0.5, 0.0, 1.0);
    Result = Show(1.8 * light * cover, cover);
}
#endif
