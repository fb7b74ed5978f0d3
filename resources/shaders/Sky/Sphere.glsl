// What everything on the sphere around the observer has in common. The ground is the disc y = 0 inside it.
#pragma depth_write off
#pragma batches off
#pragma default _Alpha 1

uniform int _HalfSpace;  // 1 leaves out what is below the ground
uniform float _Alpha;

const vec3 kNight = vec3(0.035, 0.047, 0.075);
const vec3 kInk = vec3(0.914, 0.933, 0.965);

bool IsInside() {
    return dot(_Eye.xyz, _Eye.xyz) < 1.0;
}

// 1 above the ground, 0 below.
float Above(vec3 place) {
    return smoothstep(-0.012, -0.003, place.y);
}

// How strongly something shows at its place: weaker on the far side, much weaker below the ground, and hardly through it.
float Presence(vec3 place) {
    float above = Above(place);
    float full = _HalfSpace == 1 ? 0.0 : 1.0;
    if (IsInside()) return mix(0.5 * full, 1.0, above);
    vec3 way = _Eye.xyz - place;
    float near = smoothstep(-0.2, 0.2, dot(place, normalize(way)));
    vec3 ground = place - way * (place.y / max(way.y, 1e-4));
    float through = 1.0 - smoothstep(0.99, 1.0, length(ground.xz));
    return mix(mix(0.5, 0.17, through) * full, mix(0.82, 1.0, near), above);
}

// The same for bodies and names, which hide what lies behind them and can be read through the ground.
float SolidPresence(vec3 place) {
    return mix(_HalfSpace == 1 ? 0.0 : 0.5, 1.0, Above(place));
}

// One colour above another, neither premultiplied.
vec4 Over(vec4 top, vec4 below) {
    float rest = below.a * (1.0 - top.a);
    float alpha = top.a + rest;
    return vec4((top.rgb * top.a + below.rgb * rest) / max(alpha, 1e-4), alpha);
}

vec2 ToPixels(vec4 place) {
    return place.xy / place.w * 0.5 * _TargetArea.zw;
}

vec4 FromPixels(vec2 pixels, float depth) {
    return vec4(pixels * 2.0 / _TargetArea.zw, depth, 1.0);
}

// Names of the sides are smaller around the observer, where they are near.
const float kNearSide = 0.65;

const vec4 kNowhere = vec4(0.0, 0.0, -2.0, 1.0);
const float kNearest = 0.01;  // in front of the camera
