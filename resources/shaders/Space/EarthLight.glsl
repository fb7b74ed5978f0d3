// The light on the Earth and of its air, clouds and cities. A white surface under the Sun is 2.9.
#include "Space/Globe"
#include "Space/Shadows"

uniform sampler2D _CloudsGlossLightTex;    // clouds, water and the lights of the night
uniform vec4 _CloudsGlossLightTexPlace;  // scale, and how far the clouds have drifted

#ifdef FRAGMENT
const float kExposure = 2.9;
const float kHeight = 0.0036;                      // over which the air thins out, three times the real one
const vec3 kDepth = vec3(0.05, 0.12, 0.29);        // of the air overhead; blue meets most, after Rayleigh
const vec3 kCityLight = vec3(1.0, 0.70, 0.40);

// How much more air a slanting ray meets than an upright one, if it were equally dense up to its height.
float AirMass(float cosine) {
    float c = max(cosine, 0.0) / kHeight;
    return sqrt(c * c + 2.0 / kHeight + 1.0) - c;
}

vec3 Sunlight(float height) {
    return exp(-kDepth * AirMass(height));
}

// How much of the ground a cloud hides that the map has so bright.
float Cover(float clouds, vec3 place) {
    float pole = 1.0 - smoothstep(0.985, 0.997, abs(place.y));  // where the map is drawn out to rays
    return pole * pow(max(clouds - 0.05, 0.0) / 0.95, 0.75);
}

// What comes from the Sun and from the sky at a place.
struct Day {
    Spot spot;     // of the place
    float height;  // of the Sun
    vec3 eclipse;
    vec3 direct;
    vec3 sky;
};

Day DayAt(Sight s) {
    Day day;
    day.spot = SpotAt(OnMap(s.place));
    day.height = dot(s.normal, SUN);
    day.eclipse = Shadows(s.place);
    day.direct = Sunlight(day.height) * Soft(day.height, 0.012) * day.eclipse;
    day.sky = vec3(0.10, 0.16, 0.27) * Soft(day.height, 0.07) * day.eclipse + 0.0012;
    return day;
}

// So much of the ground is hidden a short way from the place.
float Clouds(Sight s, Day day, vec3 way) {
    vec2 aside = Aside(s.place, way) + vec2(_CloudsGlossLightTexPlace.z, 0.0);
    return Cover(MapAt(_CloudsGlossLightTex, day.spot, aside).r, s.place);
}

// A rough mirror: how many of its waves show the Sun. They slope as Cox and Munk (1954) saw it on the sea.
float Waves(float tangent2, float variance) {
    return exp(-tangent2 / variance) / (kPi * variance);
}

// Clouds stand high: their side towards the Sun is bright, and the ground behind them dark. What counts is how many are
// a little nearer to the Sun, for the ground further away than for the clouds themselves (`clouds` is 1).
float Sunward(Sight s, Day day, float clouds) {
    float far = min(0.6 / max(day.height, 0.08), 4.0);
    return Clouds(s, day, (SUN - s.normal * day.height) * 0.004 * mix(far, 1.0, clouds));
}

// The ground below the clouds. `water` is 1 on the sea.
vec3 Ground(Sight s, Day day, vec3 map, float water, float sunward) {
    vec3 sun = SUN;
    vec3 ground = mix(0.62 * ToLinear(map), vec3(0.012, 0.030, 0.066), 0.7 * water);  // water is darker than its map
    float shade = 1.0 - 0.6 * sunward;
    vec3 light = ground * (day.direct * shade + day.sky);

    // The Sun in the water.
    vec3 middle = normalize(sun + s.toEye);
    float upright = max(dot(middle, s.normal), 1e-3);
    float slope = max(1.0 - upright * upright, 0.0) / (upright * upright);
    // As much as water mirrors, after Schlick (1994).
    float mirror = 0.02 + 0.98 * pow(1.0 - clamp(dot(middle, sun), 0.0, 1.0), 5.0);
    float waves = 0.75 * Waves(slope, 0.03) + 0.13 * Waves(slope, 0.011) + 0.12 * Waves(slope, 0.10);
    float facing = max(dot(s.normal, s.toEye), 0.0);
    return light + water * shade * mirror * waves * kPi / (4.0 * max(facing, 0.15)) * step(0.0, day.height) *
                       vec3(1.0, 0.93, 0.82) * day.direct / max(day.height, 0.05);
}

vec3 White(Sight s, Day day, float relief) {
    return vec3(0.86) *
           (day.direct * clamp(1.0 + 1.6 * relief / max(day.height + 0.15, 0.15), 0.35, 1.5) + day.sky);
}

vec3 Cities(Day day, float lights) {
    return kCityLight * 1.4 * pow(lights, 3.6) * (1.0 - smoothstep(-0.12, -0.02, day.height));
}

// The air before such light, or beside the globe.
vec4 ThroughAir(Sight s, Day day, vec3 light) {
    vec3 sun = SUN;
    float above = max(s.miss - 1.0, 0.0);
    // A ray that grazes the ground meets 41.8 times the air overhead, after Chapman (1931).
    float mass = mix(41.8 * exp(-above / kHeight), AirMass(dot(s.normal, s.toEye)), s.cover);
    vec3 through = exp(-kDepth * mass);
    vec3 seen = exp(-0.3 * kDepth * mass);  // light that is scattered a little still comes along
    float around = dot(normalize(s.place), sun);
    float back = dot(s.toEye, sun);
    float scattering = 0.75 * (1.0 + back * back);  // after Rayleigh
    vec3 air =
        (1.0 - through) * mix(0.08, 0.24, smoothstep(2.0, 10.0, mass)) * scattering * Soft(around, 0.07) * exp(-kDepth * AirMass(around) * 0.25) * day.eclipse;
    // By night the air glows by itself, in a thin green layer over a faint red one.
    float layer = (above - 0.0145) / 0.0012;
    float below = (above - 0.0070) / 0.0045;
    float night = smoothstep(0.02, -0.15, around) * (1.0 - s.cover);
    air += night * mix(0.002, 0.022, smoothstep(0.0020, 0.0003, s.pixel)) *
           (vec3(0.42, 1.0, 0.34) * exp(-layer * layer) + vec3(0.34, 0.17, 0.07) * exp(-below * below));
    return vec4(kExposure * (light * seen * s.cover + air), mix(1.0 - through.g, 1.0, s.cover));
}
#endif
