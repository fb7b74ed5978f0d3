// The Earth with its air, clouds and cities.
#include "Space/EarthLight"

uniform sampler2D _MainTex;  // the ground

#ifdef VERTEX
void main() {
    Place(0.03);
}
#else
void main() {
    Sight s = Look();
    Day day = DayAt(s);
    vec3 other = MapAt(_CloudsGlossLightTex, day.spot, vec2(0.0)).rgb;
    float clouds = Clouds(s, day, vec3(0.0));
    vec3 ground = MapAt(_MainTex, day.spot, vec2(0.0)).rgb;
    float sunward = Sunward(s, day, clouds);
    vec3 light = mix(Ground(s, day, ground, other.g, sunward), White(s, day, clouds - sunward), clouds);
    light += Cities(day, other.b) * (1.0 - 0.75 * clouds);
    vec4 shown = ThroughAir(s, day, light);
    Result = Show(shown.rgb, shown.a);
}
#endif
