// The ground of a world in tiles. It lies in the light of the globe that it stands for, whose material it follows.
#define _Color _ColorHD
#ifdef CLOUDED
#include "Space/EarthLight"
#elif defined(MOON)
#include "Space/MoonLight"
#else
#include "Space/PlanetLight"
#endif
#include "Surface/Tile"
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
#ifdef CLOUDED
    Day day = DayAt(s);
    vec3 other = Map(_CloudsGlossLightTex, OnMap(s.place)).rgb;
    vec3 light = ThroughAir(s, day, Ground(s, day, map, other.g) + Cities(day, other.b)).rgb;
#else
    vec3 light = Light(s, ToLinear(map), s.normal);
#endif
    Result = Show(light, 1.0);
}
#endif
