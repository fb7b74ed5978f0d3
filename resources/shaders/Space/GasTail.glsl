// Gas that the wind of the Sun blows straight away: threads that waver and drift apart.
#include "Space/Tail"

#ifdef FRAGMENT
void main() {
    float across = 2.0 * uv.x - 1.0;
    float along = uv.y;
    float aside = across / (0.16 + 0.9 * along);
    float light = 0.3 * exp(-aside * aside) * (0.6 + 0.8 * Clouds(vec2(along * 17.0, 0.5)));
    for (int i = 0; i < 5; ++i) {
        float thread = float(i);
        float sway = 0.3 * sin(along * 37.0 + 0.5 * thread) + 0.15 * sin(along * (71.0 + 4.0 * thread) + 2.1 * thread);
        float place = ((thread - 1.8) * 0.3 + sway) * smoothstep(0.0, 0.5, along);
        float width = 0.06 + 0.3 * along;
        float knots = 0.35 + 1.1 * Clouds(vec2(along * 26.0, thread * 7.0));
        float beside = (across - place) / width;
        light += knots * exp(-beside * beside) * 0.016 / width;
    }
    light *= Ends(along) * exp(-2.2 * along) * smoothstep(1.0, 0.6, abs(across));
    Result = vec4(_Color.rgb * light * _Color.a, 1.0);
}
#endif
