// Clouds in tiles, over the ground of "Surface/PlanetBump".
uniform vec4 _SunDirection;  // its colour says where the Sun stands
#define SUN ((_SunDirection.xyz * 2.0 - 1.0) * vec3(-1.0, -1.0, 1.0))
#define _Color _ColorHD
#include "Space/EarthLight"
#include "Surface/Tile"
#include "Surface/Detail"
#pragma cull back

uniform mat4 mvp1_global_cloud;
uniform sampler2D _CloudsTex;
uniform vec4 _CloudsTexPlace;

VARYING vec2 face;
VARYING vec3 own;  // among the clouds
VARYING vec3 sun;  // seen from there

#ifdef VERTEX
void main() {
    // They have drifted away from the ground.
    float turn = _CloudsGlossLightTexPlace.z * 2.0 * 3.14159265;
    beyond = vec3(cos(turn) * Position.x + sin(turn) * Position.z, Position.y,
                  cos(turn) * Position.z - sin(turn) * Position.x);
    face = Uv;
    own = Position;
    sun = vec3(cos(turn) * SUN.x - sin(turn) * SUN.z, SUN.y, cos(turn) * SUN.z + sin(turn) * SUN.x);
    gl_Position = mvp1_global_cloud * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    Sight s = Look();
    float pixel = 1.4 * sqrt(length(dFdx(s.place)) * length(dFdy(s.place)));  // also where one looks along the clouds
    if (s.cover < 1.0) discard;  // the globe has a smoother edge
    // The map is a coarse one: from near by, edges are torn and middles billow.
    float map = Smoothly(_CloudsTex, _CloudsTexPlace, face).r;
    if (map < 0.008) discard;  // clear sky
    Day day = DayAt(s);
    vec3 aside;
    vec4 rough = Rough(normalize(own), 0.006, pixel, aside);
    float billows = rough.w * map * (5.5 - 5.0 * map);
    map = clamp(map + billows, 0.0, 1.0);
    map = mix(map, smoothstep(0.12, 0.62, map), 0.8 * clamp(0.0006 / pixel - 1.0, 0.0, 1.0));
    float clouds = Cover(map, s.place) * smoothstep(0.01, 0.08, dot(s.normal, s.toEye));
    float relief = 0.5 * billows - 0.0007 * dot(rough.xyz, sun);
    // Some of the cities' light shines through.
    vec3 light = White(s, day, Clouds(s, day, vec3(0.0)) - Sunward(s, day, 1.0) + relief);
    light += 0.08 * Cities(day, MapAt(_CloudsGlossLightTex, day.spot, vec2(0.0)).b);
    Result = Show(ThroughAir(s, day, light).rgb * clouds, clouds);
}
#endif
