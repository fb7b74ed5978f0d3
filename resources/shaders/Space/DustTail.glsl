// Dust that the light of the Sun drives away slowly, so that it lags behind: sharp on the side where the comet goes.
#include "Space/Tail"

uniform float _Side;  // where it stays behind: 1 to the right, -1 to the left; between them one looks along its way
uniform vec4 _Shape;  // the length of the strip, how wide it ends, and how far to the side

#ifdef FRAGMENT
void main() {
    float along = clamp(place.y / _Shape.x, 0.0, 1.0);
    float across = place.x * (_Side < 0.0 ? -1.0 : 1.0);
    float middle = abs(_Shape.z) * along * along;
    float reach = 0.5 * mix(1.0, _Shape.y, along);

    // It comes out of the middle of the coma; no dust goes ahead of the comet.
    float last = middle + reach * smoothstep(-0.02, 0.12, along);
    float ahead = max(0.3 * middle - 0.08 - 0.5 * along, middle - reach);
    float first = mix(2.0 * middle - last, ahead, abs(_Side));
    float behind = (across - first) / (last - first);
    float lagging = smoothstep(0.0, 0.25, behind) * pow(clamp(1.0 - behind, 0.0, 1.0), 1.4) * 1.7;
    float fromMiddle = (behind - 0.5) / 0.2;
    float even = exp(-fromMiddle * fromMiddle);

    float light = 0.6 * mix(even, lagging, abs(_Side)) * exp(-5.5 * along) / (0.12 + 12.0 * along * along);
    vec2 grain = vec2(behind * (1.0 + 9.0 * along), place.y);
    light *= 0.8 + 0.25 * Clouds(grain * 1.7) + 0.2 * Clouds(grain * 5.3);
    Result = vec4(_Color.rgb * light * Ends(uv.y) * _Color.a, 1.0);
}
#endif
