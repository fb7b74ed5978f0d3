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

#ifdef VERTEX
void main() {
    // They have drifted away from the ground.
    float turn = _CloudsGlossLightTexPlace.z * 2.0 * 3.14159265;
    beyond = vec3(cos(turn) * Position.x + sin(turn) * Position.z, Position.y,
                  cos(turn) * Position.z - sin(turn) * Position.x);
    face = Uv;
    own = Position;
    gl_Position = mvp1_global_cloud * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    Sight s = Look();
    float pixel = length(fwidth(s.place));
    if (s.cover < 1.0) discard;  // the globe has a smoother edge
    // The map is a coarse one: from near by, edges are torn and middles billow.
    float map = Smoothly(_CloudsTex, _CloudsTexPlace, face).r;
    if (map < 0.008) discard;  // clear sky
    Day day = DayAt(s);
    vec3 aside;
    vec4 rough = Rough(normalize(own), 0.016, pixel, aside);
    float billows = rough.w * 5.0 * map * (1.0 - map);
    map += billows;
    float clouds = Cover(clamp(map, 0.0, 1.0), s.place) * smoothstep(0.01, 0.08, dot(s.normal, s.toEye));
    // Some of the cities' light shines through.
    vec3 light = White(s, day, Clouds(s, day, vec3(0.0)) + 0.5 * billows);
    light += 0.25 * Cities(day, MapAt(_CloudsGlossLightTex, day.spot, vec2(0.0)).b);
    Result = Show(ThroughAir(s, day, light).rgb * clouds, clouds);
}
#endif
