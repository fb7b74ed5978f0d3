// Gas that the wind of the Sun blows straight away: threads that waver and drift apart.
#include "Space/Tail"

#ifdef FRAGMENT
void main() {
    float across = 2.0 * uv.x - 1.0;
    float along = uv.y;
    float light = 0.3 * exp(-pow(across / (0.12 + 0.5 * along), 2.0));
    for (int i = 0; i < 4; ++i) {
        float thread = float(i);
        float place = (thread - 1.4) * 0.3 * along + 0.16 * along * sin(along * (11.0 + 3.0 * thread) + 2.1 * thread);
        float width = 0.05 + 0.13 * along;
        float knots = 0.55 + 0.9 * Clouds(vec2(along * 14.0, thread * 7.0));
        light += (1.0 - 0.2 * thread) * knots * exp(-pow((across - place) / width, 2.0)) * 0.09 / width;
    }
    light *= Ends(along) * exp(-1.6 * along) * smoothstep(1.0, 0.7, abs(across));
    Result = vec4(_Color.rgb * light * _Color.a, 1.0);
}
#endif
