// The picture of a corona, face on: streamers and thin rays, warm below and like pearl above.
#include "Space/Waves"
#include "PictureVertices"
#pragma default _Reach 4

uniform vec4 _Color;
uniform float _Reach;  // of the picture, in radii of the star

#ifdef FRAGMENT
void main() {
    vec2 place = (uv * 2.0 - 1.0) * _Reach;
    float away = length(place);
    float height = max(away - 1.0, 0.0);
    vec2 way = place / max(away, 1e-3);
    float streamers = smoothstep(0.2, 0.8, Waves(vec3(way * 3.3, 5.5 + 0.12 * height)));
    float rays = Waves(vec3(way * 9.0, 3.0 + 0.2 * height)) * 0.6 + Waves(vec3(way * 28.0, 7.0 + 0.3 * height)) * 0.4;
    float light = 0.016 * exp(-height / 0.14) + 0.024 * exp(-height / 0.40) * (0.45 + 1.5 * streamers);
    light *= 0.45 + 1.1 * rays;
    vec3 color = mix(vec3(0.82, 0.90, 1.0), _Color.rgb, 0.6 * exp(-height / 0.08));
    Result = vec4(sqrt(color * light * 8.0), 1.0);  // in small steps where it is dim
}
#endif
