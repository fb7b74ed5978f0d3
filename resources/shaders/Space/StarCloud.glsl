// A galaxy or a cluster in space, four vertices for each of its parts: stars, and glowing or dark clouds.
//   Color   of the light; its alpha says how flat a cloud lies in the plane across the y axis
//   Uv      how wide a cloud is, 0 for a star; its light, or below 0 how much a dark one covers
#include "Space/Lens"
#pragma blend premultiplied
#pragma default _Color 1 1 1 1
#pragma default _Width 1

uniform mat4 mvp1;
uniform mat4 _Rotation;  // to the eye's axes
uniform vec4 _Color;
uniform float _Width;     // of the whole, for a mesh that is 1 wide
uniform float _Scale;     // pixels, how large a star may get
uniform float _MinScale;  // four points

VARYING vec2 fromMiddle;  // of a cloud in its own radii, of a star in points
VARYING vec3 color;
VARYING vec2 light;  // and cover
VARYING float core;  // of a star, 0 for a cloud

#ifdef VERTEX
void main() {
    float point = _MinScale / 4.0;
    vec4 place = mvp1 * vec4(Position * _Width, 1.0);
    vec4 middle = mvp1 * vec4(0.0, 0.0, 0.0, 1.0);
    vec3 up = vec3(mvp1[0].y, mvp1[1].y, mvp1[2].y);
    float across = length(up) / middle.w * 0.5 * _TargetArea.w * _Width;  // pixels of the whole

    vec2 corner = vec2(gl_VertexID & 1, (gl_VertexID >> 1) & 1) * 2.0 - 1.0;
    vec2 offset;
    color = Color.rgb;
    core = 0.0;
    if (Uv.x == 0.0) {
        float shown = Uv.y * across / point;  // a longer lens gathers more light
        light = vec2(shown, 0.0);
        core = CoreWidth(shown);
        fromMiddle = corner * clamp(Reach(shown), 3.0 * core, max(_Scale / point, 3.0 * core));
        offset = fromMiddle * point;
        if (shown < 0.002) place.w = -1.0;
    } else {
        light = vec2(abs(Uv.y), max(-Uv.y, 0.0));
        vec3 pole = (_Rotation * vec4(0.0, 1.0, 0.0, 0.0)).xyz;
        vec2 minor = length(pole.xy) > 1e-3 ? normalize(pole.xy) : vec2(1.0, 0.0);
        float squeezed = 1.0 - mix(1.0, max(abs(pole.z), 0.2), Color.a);
        fromMiddle = corner;
        offset = (corner - minor * dot(corner, minor) * squeezed) * 0.5 * Uv.x * across;
    }
    gl_Position = place;
    gl_Position.z = 0.0;
    gl_Position.xy += offset * 2.0 / _TargetArea.zw * place.w;
    if (place.w <= 0.0) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}
#else
void main() {
    float away = length(fromMiddle);
    if (core > 0.0) {
        Result = vec4(light.x * Spread(color, away, core, smoothstep(9.0, 3.0, away)) * _Color.rgb * _Color.a, 0.0);
    } else {
        float soft = exp(-2.5 * away * away) * smoothstep(1.0, 0.6, away) * _Color.a;
        Result = vec4(light.x * color * _Color.rgb, light.y) * soft;
    }
}
#endif
