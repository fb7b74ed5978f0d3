// The glare around the Sun, from what of its disc is in sight.
//   pass 0, 1  spread the light across and up: the red one little, the green one more, the blue one far
//   pass 2     adds the three to a picture
#include "PictureVertices"
#pragma blend premultiplied
#pragma default _Parameter 1 1 0 1

uniform sampler2D _MainTex;  // roots of light, in small steps where it is dim
uniform vec4 _Parameter;     // from pixel to pixel that are mixed; too small where the screen's edge cuts the picture

#ifdef FRAGMENT
const vec3 kReach = vec3(0.5, 1.2, 2.8);
const vec3 kGain = vec3(1.0, 1.12, 1.42);  // what is spread far gets dim

vec3 LightAt(vec2 by) {
    vec3 root = vec3(texture(_MainTex, uv + by * kReach.r).r, texture(_MainTex, uv + by * kReach.g).g,
                     texture(_MainTex, uv + by * kReach.b).b);
    return root * root;
}

void main() {
#if PASS == 2
    vec3 light = max(LightAt(vec2(0.0)) - 0.01, 0.0);  // ends before the picture does
    Result = vec4(mat3(7.0, 6.3, 5.2, 1.4, 1.12, 0.84, 0.34, 0.26, 0.19) * light, 0.0);
#else
    vec2 next = (PASS == 0 ? vec2(1.0, 0.0) : vec2(0.0, 1.0)) * max(_Parameter.x, _Parameter.y);
    next /= vec2(textureSize(_MainTex, 0));
    float shift = Noise();  // a thin crescent would show between the pixels that are mixed
    vec3 light = vec3(0.0);
    float all = 0.0;
    for (int i = -6; i <= 6; ++i) {
        float away = float(i) + shift;
        float weight = exp(-away * away / 12.0);
        light += weight * LightAt(away * next);
        all += weight;
    }
    Result = vec4(sqrt(light * kGain / all), 1.0);
#endif
}
#endif
