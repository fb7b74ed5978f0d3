// What all globes share. The mesh only says where to look: each pixel finds its own place on the ground, so that the
// edge is round and smooth at any size. Places count in radii of the equator, along the body's own axes.
#pragma render_type GLOBE
#pragma blend premultiplied
#pragma depth_write off
#pragma cull front
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _Polar 1

uniform mat4 mvp1;       // from the mesh to the screen
uniform vec4 _LocalEye;  // in the mesh's space
uniform vec4 _Color;
uniform float _Polar;  // how high the globe is for its width
#ifdef COLOR_POST_EFFECT_ON
uniform vec4 _FadeColor;
#endif
#ifndef SUN
uniform vec4 _LightDir;
#define SUN _LightDir.xyz  // where it stands
#endif

#ifdef HALF
uniform vec4 _MainTexPlace;  // scale, and how far the ground has turned against the half
VARYING vec3 outOfHalf;      // from where the globe is cut
#endif

VARYING vec3 beyond;  // a place behind the middle

#ifdef VERTEX
// For a flat ring: x and y are the way from its middle, z goes from 0 inside to 1 outside. It surrounds the line of
// sight to the middle of the globe, between two distances from there.
vec3 Around(float inside, float outside) {
    float away = length(_LocalEye.xyz);
    vec3 ahead = _LocalEye.xyz / away;
    vec3 right = normalize(cross(abs(ahead.y) < 0.9 ? vec3(0.0, 1.0, 0.0) : vec3(1.0, 0.0, 0.0), ahead));
    float sine = mix(inside, outside, Position.z) / away;
    float reach = sine * away * inversesqrt(max(1.0 - sine * sine, 1e-4));
    return (right * Position.x + cross(ahead, right) * Position.y) * reach;
}

// A coarse mesh stays outside the globe that it stands for, with so much around it.
void Place(float margin) {
#ifdef EDGE
    beyond = Around(0.99, 1.005 + margin);
#else
    beyond = Position * (1.02 + margin);
#endif
    gl_Position = mvp1 * vec4(beyond, 1.0);
    gl_Position.z = 0.0;  // who covers whom is a matter of order
#ifdef HALF
    outOfHalf = Normal;
#endif
}
#else
struct Sight {
    vec3 ray;      // from the eye
    vec3 place;    // on the unit globe; for a pixel beside it, on its edge
    vec3 normal;   // of the flattened globe
    vec3 toEye;
    vec3 nearest;  // where the ray comes nearest to the middle
    float miss;    // how near that is
    float pixel;   // the same for the next pixel
    float cover;   // the part of the pixel that the globe fills
};

// Where the ray reaches the ground.
void Meet(inout Sight s) {
    s.place = normalize(s.nearest / max(s.miss, 1.0) - s.ray * sqrt(max(1.0 - s.miss * s.miss, 0.0)));
    s.normal = normalize(s.place / vec3(1.0, _Polar, 1.0));
}

Sight Look() {
    Sight s;
    s.ray = normalize(beyond - _LocalEye.xyz);
    s.nearest = beyond - s.ray * dot(beyond, s.ray);
    s.miss = length(s.nearest);
    float size = length(dFdx(s.nearest));
    // Around the middle, pixels on both sides miss it by the same.
    s.pixel = s.miss < 2.0 * size ? size : max(length(vec2(dFdx(s.miss), dFdy(s.miss))), 1e-7);
    s.cover = clamp((1.0 - s.miss) / s.pixel + 0.5, 0.0, 1.0);
#ifdef EDGE
    if (s.miss < 0.998 - s.pixel) discard;  // tiles lie there
#endif
    Meet(s);
    s.toEye = -normalize(s.ray * vec3(1.0, _Polar, 1.0));
    return s;
}

const float kPi = 3.14159265;

// The ground below a place: a half of the globe may slide around under it.
vec3 Turned(vec3 place) {
#ifdef HALF
    float turn = 2.0 * kPi * _MainTexPlace.z;
    place.xz = vec2(cos(turn) * place.x - sin(turn) * place.z, sin(turn) * place.x + cos(turn) * place.z);
#endif
    return place;
}

// Where a place is on a map with longitude 0 in the middle.
vec2 OnMap(vec3 place) {
    place = Turned(place);
    return vec2(atan(place.z, place.x) / (2.0 * kPi) + 0.5, asin(clamp(place.y, -1.0, 1.0)) / kPi + 0.5);
}

// A place on the maps, and how far from there the next pixel is, in heights of a map.
struct Spot {
    vec2 at;
    float pixel;
};

// Maps join at their left and right edge, where neighbouring pixels are a whole map apart.
Spot SpotAt(vec2 at) {
    vec2 right = dFdx(at);
    vec2 up = dFdy(at);
    right.x -= round(right.x);
    up.x -= round(up.x);
    // Towards a pole all is drawn out along the map, and nothing small is left on it.
    vec2 shape = vec2(2.0 * cos((at.y - 0.5) * kPi), 1.0);
    right *= shape;
    up *= shape;
    return Spot(at, sqrt(max(dot(right, right), dot(up, up))));
}

// How far a short way from a place leads on a map.
vec2 Aside(vec3 place, vec3 way) {
    float across = max(1.0 - place.y * place.y, 1e-3);
    return vec2(0.5 * (place.x * way.z - place.z * way.x) / across, way.y * inversesqrt(across)) / kPi;
}

vec4 MapAt(sampler2D map, Spot spot, vec2 aside) {
    float height = float(textureSize(map, 0).y);
    vec2 at = spot.at + aside;
    float edge = 0.5 / height;
    return textureLod(map, vec2(at.x, clamp(at.y, edge, 1.0 - edge)), log2(height * spot.pixel));
}

vec4 Map(sampler2D map, vec2 at) {
    return MapAt(map, SpotAt(at), vec2(0.0));
}

// Light without a hard end: half of it where the Sun stands in the horizon, none some `width` below.
float Soft(float height, float width) {
    return 0.5 * (height + sqrt(height * height + width * width));
}

vec3 ToLinear(vec3 shown) {
    return pow(shown, vec3(2.2));
}

// The end of each picture: light that enters the exposure, over what lies behind.
vec4 Show(vec3 light, float cover) {
#ifdef HALF
    float inside = -dot(Look().place, outOfHalf);
    float part = clamp(inside / max(fwidth(inside), 1e-6) + 1.0, 0.0, 1.0);
    light *= part;
    cover *= part;
#endif
    if (any(isnan(light))) light = vec3(0.0);  // one such pixel would spread with the glow over all others
#ifdef COLOR_POST_EFFECT_ON
    light = mix(light, _FadeColor.rgb * cover, _FadeColor.a);
#endif
    return vec4(light * _Color.rgb, cover) * _Color.a;
}
#endif
