// Clouds in tiles, over the ground of "Surface/PlanetBump".
#define _Color _ColorHD
#include "Space/EarthLight"
#include "Surface/Tile"
#pragma cull back

uniform mat4 mvp1_global_cloud;
uniform sampler2D _CloudsTex;
uniform vec4 _CloudsTexPlace;

VARYING vec2 face;

#ifdef VERTEX
void main() {
    // They have drifted away from the ground.
    float turn = _CloudsGlossLightTexPlace.z * 2.0 * 3.14159265;
    beyond = vec3(cos(turn) * Position.x + sin(turn) * Position.z, Position.y,
                  cos(turn) * Position.z - sin(turn) * Position.x);
    face = Uv;
    gl_Position = mvp1_global_cloud * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
void main() {
    Sight s = LookAt(beyond);
    Day day = DayAt(s);
    float clouds = Cover(OnTile(_CloudsTex, _CloudsTexPlace, face).r, s.place);
    // Some of the cities' light shines through.
    vec3 light = White(s, day, clouds) + 0.25 * Cities(day, Map(_CloudsGlossLightTex, OnMap(s.place)).b);
    Result = Show(ThroughAir(s, day, light).rgb * clouds, clouds);
}
#endif
