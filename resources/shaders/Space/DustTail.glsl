// Dust that the light of the Sun drives away slowly, so that it lags behind: sharp on the side where the comet goes.
#include "Space/Tail"

uniform float _Side;  // 1 where that is the left one, -1 for the right one; between them one looks along the tail

#ifdef FRAGMENT
void main() {
    float along = uv.y;
    // The strip is as wide as the coma where the dust comes out of its middle.
    float spread = mix(0.16, 1.0, smoothstep(0.03, 0.4, along));
    float across = (uv.x - 0.5) / spread + 0.5;
    float behind = _Side < 0.0 ? 1.0 - across : across;
    float lagging = smoothstep(0.0, 0.22, behind) * pow(clamp(1.0 - behind, 0.0, 1.0), 1.6) * 1.6;
    float even = exp(-pow((across - 0.5) / 0.2, 2.0));
    float light = mix(even, lagging, abs(_Side)) / (0.25 + 7.0 * along);
    light *= 0.85 + 0.3 * Clouds(vec2(behind * 26.0, along * 9.0)) * Clouds(vec2(behind * 60.0, along * 70.0));
    Result = vec4(_Color.rgb * light * Ends(along) * _Color.a, 1.0);
}
#endif
