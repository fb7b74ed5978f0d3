// The ground of a world in tiles. It lies in the light of the globe that it stands for, whose material it follows.
uniform vec4 _SunDirection;  // its colour says where the Sun stands
#define SUN ((_SunDirection.xyz * 2.0 - 1.0) * vec3(-1.0, -1.0, 1.0))
#define _Color _ColorHD
#ifdef CLOUDED
#include "Space/EarthLight"
#elif defined(MOON)
#include "Space/MoonLight"
#else
#include "Space/PlanetLight"
#endif
#include "Surface/Tile"
#include "Surface/Detail"
#pragma cull back

#ifdef CLOUDED
uniform sampler2D _MainTex;
uniform sampler2D _BumpTex;
#endif
uniform vec4 _MainTexPlace;
uniform vec4 _BumpTexPlace;
uniform mat4 mvp1_global;

VARYING vec2 face;

#ifdef VERTEX
void main() {
    beyond = Position;
    face = Uv;
    gl_Position = mvp1_global * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    Sight s = LookAt(beyond);
    vec3 map = OnTile(_MainTex, _MainTexPlace, face).rgb;
    vec3 slope = Rise(OnTile(_BumpTex, _BumpTexPlace, face));
#ifdef MOON
    // Its colours are coarser than its light.
    map = mix(map, map.g * vec3(1.02, 1.0, 0.97), 0.8 * clamp(0.0015 / s.pixel - 1.0, 0.0, 1.0));
    vec3 ground = ToLinear(map);
    slope += Cratered(s.place, s.pixel, smoothstep(0.02, 0.3, ground.g) * 0.8 + 0.1);
    vec3 light = Light(s, ground, normalize(s.normal - slope));
#else
    vec4 rough = Rough(s.place, 0.01, s.pixel);
#ifdef CLOUDED
    vec3 other = Map(_CloudsGlossLightTex, OnMap(s.place)).rgb;
    float land = 1.0 - other.g;
    Sight hill = s;
    hill.normal = normalize(s.normal - land * (slope + 0.0008 * rough.xyz));
    Day day = DayAt(s);
    vec3 light = Ground(hill, DayAt(hill), map * (1.0 + 0.25 * land * rough.w), other.g) + Cities(day, other.b);
    light = ThroughAir(s, day, light).rgb;
#else
    vec3 ground = ToLinear(map) * (1.0 + 0.4 * rough.w);
    slope += 0.0008 * rough.xyz + 0.7 * Cratered(s.place, s.pixel, 0.35);
    vec3 light = Light(s, ground, normalize(s.normal - slope));
#endif
#endif
    Result = Show(light, 1.0);
}
#endif
