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
// The map at a place that lies so far aside; never beyond the edge of the tile's picture.
vec3 MapAside(vec3 way, vec3 place) {
    vec3 right = dFdx(place);
    vec3 up = dFdy(place);
    float rr = dot(right, right);
    float ru = dot(right, up);
    float uu = dot(up, up);
    vec2 pixels = vec2(uu * dot(way, right) - ru * dot(way, up), rr * dot(way, up) - ru * dot(way, right));
    pixels /= max(rr * uu - ru * ru, 1e-30);
    vec2 toEdge = 0.5 - abs(face * _MainTexPlace.xy + _MainTexPlace.zw - 0.5);
    float free = clamp(min(toEdge.x, toEdge.y) * 60.0, 0.0, 1.0);
    return Smoothly(_MainTex, _MainTexPlace, face + free * (dFdx(face) * pixels.x + dFdy(face) * pixels.y)).rgb;
}

// The ground of each world in its light. It slopes so, as far as its map knows; a pixel is so large.
#ifdef CLOUDED
vec3 Seen(Sight s, vec3 slope, float pixel) {
    Day day = DayAt(s);
    vec3 aside;
    bool isOpenSea = textureLod(_CloudsGlossLightTex, day.spot.at, 3.0).g > 0.99;
    float fine = 1.4 * sqrt(length(dFdx(s.place)) * length(dFdy(s.place)));  // also where one looks along the ground
    vec4 rough = Rough(s.place, isOpenSea ? 0.0 : 0.006, fine, aside);
    aside *= 0.2;
    vec3 other = MapAt(_CloudsGlossLightTex, day.spot, Aside(s.place, aside)).rgb;
    // Coasts are as sharp as one sees them.
    float water = mix(other.g, smoothstep(0.35, 0.65, other.g), clamp(0.003 / pixel - 1.0, 0.0, 1.0));
    float land = 1.0 - water;
    Sight hill = s;
    hill.normal = normalize(s.normal - land * (slope + 0.0003 * rough.xyz));
    vec3 map = MapAside(aside, s.place) * (1.0 + 0.35 * land * rough.w);
    float lights = other.b * clamp(0.72 + 2.5 * rough.w, 0.0, 1.1);  // streets, and the dark between them
    Day lit = DayAt(hill);
    return ThroughAir(s, day, Ground(s, lit, map, water, Sunward(s, lit, 0.0)) + Cities(day, lights)).rgb;
}
#elif defined(MOON)
vec3 Seen(Sight s, vec3 slope, float pixel) {
    vec3 map = OnTile(_MainTex, _MainTexPlace, face).rgb;
    // Its colours are coarser than its light.
    map = mix(map, map.g * vec3(1.02, 1.0, 0.97), 0.8 * clamp(0.0015 / pixel - 1.0, 0.0, 1.0));
    vec3 ground = ToLinear(map);
    slope += Cratered(s.place, pixel, smoothstep(0.02, 0.3, ground.g) * 0.8 + 0.1);  // fewer in the dark seas
    return Light(s, ground, normalize(s.normal - slope));
}
#else
vec3 Seen(Sight s, vec3 slope, float pixel) {
    vec3 aside;
    vec4 rough = Rough(s.place, 0.01, pixel, aside);
    vec3 ground = ToLinear(MapAside(0.12 * aside, s.place)) * (1.0 + 0.08 * rough.w);
    slope += 0.00012 * rough.xyz + 0.35 * Cratered(s.place, pixel, 0.12);
    return Light(s, ground, normalize(s.normal - slope));
}
#endif

void main() {
    Sight s = Look();
    float pixel = length(fwidth(s.place));
    if (s.cover < 1.0) discard;  // the globe has a smoother edge
    Result = Show(Seen(s, Rise(OnTile(_BumpTex, _BumpTexPlace, face)), pixel), 1.0);
}
#endif
