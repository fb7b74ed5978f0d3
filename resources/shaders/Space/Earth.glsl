// The Earth with its air, clouds and cities. A white surface under the Sun is 2.9.
#include "Space/Globe"
#include "Space/Shadows"

uniform sampler2D _MainTex;             // the ground
uniform sampler2D _CloudsGlossLightTex;  // clouds, water and the lights of the night
uniform vec4 _CloudsTexPlace;           // scale, and how far the clouds have drifted

#ifdef VERTEX
void main() {
    Place(0.03);
}
#else
const float kExposure = 2.9;
const float kHeight = 0.0036;                      // over which the air thins out, three times the real one
const vec3 kDepth = vec3(0.05, 0.12, 0.29);        // of the air overhead
const vec3 kCityLight = vec3(1.0, 0.70, 0.40);

// How much more air a slanting ray meets than an upright one.
float AirMass(float cosine) {
    float c = max(cosine, 0.0) / kHeight;
    return sqrt(c * c + 2.0 / kHeight + 1.0) - c;
}

vec3 Sunlight(float height) {
    return exp(-kDepth * AirMass(height));
}

float Clouds(vec3 place) {
    float pole = 1.0 - smoothstep(0.985, 0.997, abs(place.y));  // where the map is drawn out to rays
    float clouds = Map(_CloudsGlossLightTex, OnMap(place) + vec2(_CloudsTexPlace.z, 0.0)).r;
    return pole * pow(max(clouds - 0.05, 0.0) / 0.95, 0.75);
}

// A rough mirror: how many of its waves show the Sun.
float Waves(float tangent2, float variance) {
    return exp(-tangent2 / variance) / (kPi * variance);
}

void main() {
    Sight s = Look();
    vec3 sun = _LightDir.xyz;
    float height = dot(s.normal, sun);
    float facing = max(dot(s.normal, s.toEye), 0.0);

    vec3 other = Map(_CloudsGlossLightTex, OnMap(s.place)).rgb;
    vec3 ground = 0.62 * ToLinear(Map(_MainTex, OnMap(s.place)).rgb);
    ground = mix(ground, vec3(0.012, 0.030, 0.066), 0.7 * other.g);  // water is darker than its map
    float clouds = Clouds(s.place);

    // Clouds stand high: their side towards the Sun is bright, and the ground behind them dark.
    vec3 sunward = (sun - s.normal * height) * 0.004;
    float relief = clouds - Clouds(normalize(s.place + sunward));
    float shade = 1.0 - 0.6 * Clouds(normalize(s.place + sunward * min(0.6 / max(height, 0.08), 4.0)));

    vec3 eclipse = Shadows(s.place);
    vec3 direct = Sunlight(height) * Soft(height, 0.012) * eclipse;
    vec3 sky = vec3(0.10, 0.16, 0.27) * Soft(height, 0.07) * eclipse + 0.0012;
    vec3 light = ground * (direct * shade + sky);

    // The Sun in the water.
    vec3 middle = normalize(sun + s.toEye);
    float upright = max(dot(middle, s.normal), 1e-3);
    float slope = max(1.0 - upright * upright, 0.0) / (upright * upright);
    float mirror = 0.02 + 0.98 * pow(1.0 - clamp(dot(middle, sun), 0.0, 1.0), 5.0);
    float waves = 0.75 * Waves(slope, 0.03) + 0.13 * Waves(slope, 0.011) + 0.12 * Waves(slope, 0.10);
    light += other.g * shade * mirror * waves * kPi / (4.0 * max(facing, 0.15)) * step(0.0, height) *
             vec3(1.0, 0.93, 0.82) * direct / max(height, 0.05);

    vec3 white = vec3(0.86) * (direct * clamp(1.0 + 1.6 * relief / max(height + 0.15, 0.15), 0.35, 1.5) + sky);
    light = mix(light, white, clouds);
    float night = 1.0 - smoothstep(-0.12, -0.02, height);
    light += kCityLight * 1.4 * pow(other.b, 3.6) * (1.0 - 0.75 * clouds) * night;

    // The air before the ground, or beside the globe.
    float above = max(s.miss - 1.0, 0.0);
    float mass = mix(41.8 * exp(-above / kHeight), AirMass(facing), s.cover);
    vec3 through = exp(-kDepth * mass);
    float around = dot(normalize(s.place), sun);
    float back = dot(s.toEye, sun);
    float scattering = 0.75 * (1.0 + back * back);
    vec3 air = (1.0 - through) * 0.16 * scattering * Soft(around, 0.07) * exp(-kDepth * AirMass(around) * 0.25) * eclipse;

    float cover = mix(1.0 - through.g, 1.0, s.cover);
    Result = Show(kExposure * (light * through * s.cover + air), cover);
}
#endif
