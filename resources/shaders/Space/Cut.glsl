// The face where a globe is cut.
#include "Space/Inside"

#ifdef FRAGMENT
void main() {
    vec3 ray = normalize(place - _LocalEye.xyz);
    float radius = length(place);
    float height = asin(clamp(place.y / max(radius, 1e-4), -1.0, 1.0)) / 3.14159265 + 0.5;
    float cover = clamp((1.0 - radius) / fwidth(radius) + 0.5, 0.0, 1.0) * step(dot(ray, normal), 0.0);
    cover *= InOpening(place) * IsOpen(ray);
    vec3 color = textureGrad(_MainTex, vec2(radius, height), vec2(dFdx(radius), 0.0), vec2(dFdy(radius), 0.0)).rgb;
    // Less light gets into the corner.
    float corner = 0.72 + 0.28 * smoothstep(0.0, 0.5, length(place.xz));
    Result = vec4(Lit(color, normal) * corner * _Color.rgb, 1.0) * cover * _Color.a;
}
#endif
