// The picture of a corona, face on: streamers and thin rays, warm below and like pearl above.
#include "Space/Waves"
#include "PictureVertices"
#pragma default _Reach 4

uniform vec4 _Color;
uniform float _Reach;  // of the picture, in radii of the star

#ifdef FRAGMENT
// Where streamers stand, in radians, how bright they are, and how broad at their foot.
const vec3 kStreamers[5] = vec3[5](vec3(0.25, 1.0, 0.50), vec3(1.25, 0.35, 0.26), vec3(2.75, 0.8, 0.42),
                                   vec3(3.85, 0.9, 0.36), vec3(5.35, 0.5, 0.30));

// They are broad helmets below, and end in thin stalks.
float Streamers(vec2 way, float height) {
    float sum = 0.0;
    for (int i = 0; i < 5; ++i) {
        vec2 middle = vec2(cos(kStreamers[i].x), sin(kStreamers[i].x));
        vec2 aside = way - middle;
        float width = kStreamers[i].z * mix(0.22, 1.0, exp(-1.9 * height));
        sum += kStreamers[i].y * exp(-dot(aside, aside) / (width * width));
    }
    return sum;
}

void main() {
    vec2 place = (uv * 2.0 - 1.0) * _Reach;
    float away = length(place);
    float height = max(away - 1.0, 0.0);
    vec2 way = place / max(away, 1e-3);
    float rays = Waves(vec3(way * 9.0, 3.0 + 0.2 * height)) * 0.6 + Waves(vec3(way * 28.0, 7.0 + 0.3 * height)) * 0.4;
    float light = 0.018 * exp(-height / 0.12) + 0.010 * exp(-height / 0.30);
    light += 0.034 * exp(-height / 0.52) * Streamers(way, height);
    light *= 0.55 + 0.9 * rays;
    vec3 color = mix(vec3(0.90, 0.94, 1.0), _Color.rgb, 0.6 * exp(-height / 0.08));
    Result = vec4(sqrt(color * light * 8.0), 1.0);  // in small steps where it is dim
}
#endif
