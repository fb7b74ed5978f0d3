// The stars of the catalogue as arcs around the pole. Each has one rectangle around its arc; every pixel finds how far
// away from that it is. Lengths are in points.
#include "Space/Lens"
#pragma cull none
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform vec4 _Pole;
uniform vec2 _Exposure;  // the light of magnitude 0, and how fast it falls
uniform float _MinRadius;  // four points
uniform float _Transparency;
uniform float _Rotation;   // of the arc's end about the pole, radians
uniform float _TanCamera;  // what two points cover in the middle of the picture
uniform float _Share;      // of the light that the trail has taken over from the star

VARYING vec3 ray;
VARYING vec3 middle;  // of the arc
VARYING vec3 color;
VARYING float light;
VARYING float reach;

#ifdef VERTEX
vec3 Turned(vec3 v, float angle) {
    return v * cos(angle) + cross(_Pole.xyz, v) * sin(angle) + _Pole.xyz * dot(_Pole.xyz, v) * (1.0 - cos(angle));
}

void main() {
    // Whatever passes quickly leaves little.
    float speed = length(cross(_Pole.xyz, Position)) * _Share;
    light = _Exposure.x * pow(10.0, -_Exposure.y * Uv.x) * _Transparency * _Share * 0.16 / (0.16 + speed);
    color = Color.rgb * _Color.rgb;
    reach = clamp(Reach(light), 2.0, 16.0);
    middle = Turned(Position, 0.5 * _Rotation);

    // Flat before the eye, as long as the arc and as wide as that is bent.
    vec3 north = normalize(_Pole.xyz - middle * dot(_Pole.xyz, middle));
    vec3 east = cross(north, middle);
    vec3 end = Turned(middle, 0.5 * _Rotation);
    vec2 bend = vec2(abs(dot(end, east)), dot(end, north)) / dot(end, middle);
    float margin = 0.5 * reach * abs(_TanCamera);
    vec2 corner = vec2(gl_VertexID & 1, (gl_VertexID >> 1) & 1);
    float x = mix(-bend.x - margin, bend.x + margin, corner.x);
    float y = mix(min(bend.y, 0.0) - margin, max(bend.y, 0.0) + margin, corner.y);
    ray = middle + east * x + north * y;
    gl_Position = mvp1 * vec4(ray, 1.0);
    gl_Position.z = 0.0;
    if (light < 0.004) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}
#else
void main() {
    float height = dot(middle, _Pole.xyz);
    vec3 outward = middle - _Pole.xyz * height;
    vec3 along = cross(_Pole.xyz, outward);
    float reachOfArc = 0.5 * abs(_Rotation);
    float angle = clamp(atan(dot(ray, along), dot(ray, outward)), -reachOfArc, reachOfArc);
    vec4 nearest = mvp1 * vec4(_Pole.xyz * height + outward * cos(angle) + along * sin(angle), 1.0);
    vec2 there = (nearest.xy / nearest.w * 0.5 + 0.5) * _TargetArea.zw + _TargetArea.xy;
    float point = _MinRadius / 4.0;
    float away = length(gl_FragCoord.xy - there) / point;
    float thin = 0.8 * CoreWidth(light);
    float width = max(thin, 0.5 / point);
    vec3 core = light * thin / width * exp(-away * away / (2.0 * width * width)) * color;
    vec3 skirt = light * Spread(color, max(away, 3.0 * width), width, smoothstep(reach, 0.5 * reach, away));
    Result = vec4(core + skirt, 1.0);
}
#endif
