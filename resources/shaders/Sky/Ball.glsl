// A soft light on the plane of the galaxy, as large as its object.
#pragma blend premultiplied
#include "Sky/Sphere"
#pragma default _Color 1 1 1 1

uniform vec4 _Color;

VARYING vec2 corner;
VARYING vec3 world;

#ifdef VERTEX
void main() {
    world = ToWorld(vec3(0.0)).xyz;
    vec4 middle = _ViewProjection * vec4(world, 1.0);
    corner = Uv * 2.0 - 1.0;
    float size = length(_ObjectToWorld[0].xyz) * (IsInside() ? 1.0 : 1.8);
    // What one unit across the view is on the screen.
    vec2 unit = vec2(length(vec3(_ViewProjection[0].x, _ViewProjection[1].x, _ViewProjection[2].x)),
                     length(vec3(_ViewProjection[0].y, _ViewProjection[1].y, _ViewProjection[2].y)));
    gl_Position = middle.w < kNearest ? kNowhere : middle + vec4(corner * size * unit, 0.0, 0.0);
}
#else
void main() {
    float fromMiddle = length(corner);
    float core = smoothstep(0.14, 0.08, fromMiddle);
    float fade = max(1.0 - fromMiddle, 0.0);
    vec3 light = mix(_Color.rgb, vec3(1.0), core * 0.7) * max(core, fade * fade * fade * 0.8);
    Result = vec4(light, core) * _Color.a * SolidPresence(world) * _Alpha;
}
#endif
