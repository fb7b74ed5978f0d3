// The core of a globe that is cut open: a ball that stays whole. The mesh around it only says where to look.
#pragma cull front
#include "Space/Inside"
#include "Space/Waves"

#ifdef FRAGMENT
void main() {
    vec3 ray = normalize(place - _LocalEye.xyz);
    vec3 nearest = place - ray * dot(place, ray);
    float miss = length(nearest);
    float cover = clamp((core - miss) / fwidth(miss) + 0.5, 0.0, 1.0);
    vec3 at = nearest * min(core / miss, 1.0) - ray * sqrt(max(core * core - miss * miss, 0.0));
    vec3 upward = at / core;
    vec3 color = texture(_MainTex, vec2(core * 0.9, 0.5)).rgb;
    color *= (0.6 + 0.4 * max(dot(upward, -ray), 0.0)) * (0.95 + 0.1 * Waves(upward * 7.0));
    Result = vec4(Lit(color, upward) * _Color.rgb, 1.0) * cover * InOpening(at) * IsOpen(ray) * _Color.a;
}
#endif
