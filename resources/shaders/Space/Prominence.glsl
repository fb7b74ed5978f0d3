// A flare on a sheet that stands on a star: torn threads of gas along an arch, hot below and red above.
#include "Space/AroundStar"
#include "Space/Waves"

uniform float _DistanceFade;
uniform float _Seconds;

VARYING vec2 onSheet;
VARYING vec2 times;  // when it began, and how long it takes to change

#ifdef VERTEX
void main() {
    Stand();
    onSheet = Uv;
    times = Uv2;
}
#else
void main() {
    vec3 ray = ToPlace();
    float miss = Miss(ray);
    float beside = clamp((miss - 1.0) / fwidth(miss) + 0.5, 0.0, 1.0);
    float shown = dot(place, ray) < 0.0 ? max(beside, 0.04) : beside;

    // A sheet that turns its edge to the eye would be a thin line.
    vec3 normal = normalize(cross(dFdx(place), dFdy(place)));
    shown *= smoothstep(0.2, 0.6, abs(dot(normal, ray)));

    float seed = times.y * 37.0;
    float time = (_Seconds - times.x) / times.y;
    vec2 at = vec2(onSheet.x * 2.0 - 1.0, onSheet.y);
    vec3 torn = Waves3(vec3(at * 2.2, seed + 0.12 * time));
    vec3 fine = Waves3(vec3(at * 6.0 + torn.xy, seed + 0.2 * time));
    vec2 bent = at + 0.45 * torn.xy * (0.3 + at.y) + 0.10 * fine.xy;
    float arch = length(bent / vec2(0.58, 0.72)) - 1.0;
    float body = exp(-arch * arch * 22.0);
    float threads = pow(Ridges(vec3(bent * vec2(5.0, 5.0) + fine.yz * 1.5, seed + 9.0 + 0.1 * time)), 5.0);
    float gaps = smoothstep(0.30, 0.62, Waves(vec3(at * 2.6, seed + 4.0 + 0.15 * time)));
    float edge = smoothstep(1.0, 0.75, abs(at.x)) * smoothstep(1.0, 0.8, at.y);
    float gas = body * gaps * (0.18 + 1.3 * threads) * edge;

    vec3 color = _Color.rgb / max(max(max(_Color.r, _Color.g), _Color.b), 1e-4) + 0.04;
    float heat = exp(-(length(place) - 1.0) / 0.035);
    vec3 light = pow(color, vec3(mix(3.0, 1.1, heat))) * (0.55 + 0.7 * heat);
    Result = Glow(light * gas * shown * _DistanceFade * 8.0 * _Color.a);
}
#endif
