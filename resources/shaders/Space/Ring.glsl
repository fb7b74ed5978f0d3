// Rings of ice and dust around a globe: lit on one side, shining through on the other, and cut by the globe's shadow.
// Places count in radii of the globe.
#include "Space/RingDepth"
#pragma blend premultiplied
#pragma depth_write off
#pragma cull none
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _GlobePolar 1
#pragma default _Exposure 1.4 1.4 1.4 0
#pragma default _Edges 1.2345 2.3296 0 0

uniform mat4 mvp1;
uniform vec4 _LocalEye;
uniform vec4 _LightDir;
uniform vec4 _Color;
uniform sampler2D _MainTex;  // colour and what it hides, from the inner edge to the outer one
uniform vec4 _Edges;
uniform float _GlobePolar;
uniform vec4 _Exposure;

VARYING vec3 place;

#ifdef VERTEX
void main() {
    place = Position;
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
}
#else
// How near a line comes to the middle of the globe, whose edge is at 1. It begins in the ring.
float Miss(vec3 from, vec3 way) {
    vec3 shape = vec3(1.0, 1.0 / _GlobePolar, 1.0);
    from *= shape;
    way = normalize(way * shape);
    return length(from + way * max(-dot(from, way), 0.0));
}

void main() {
    float outward = length(place.xz);
    float at = (outward - _Edges.x) / (_Edges.y - _Edges.x);
    float texel = max(fwidth(at), 1e-6);
    vec4 ring = textureGrad(_MainTex, vec2(at, 0.5), vec2(texel, 0.0), vec2(0.0));
    float inside = clamp(min(at, 1.0 - at) / texel + 0.5, 0.0, 1.0);

    vec3 toEye = normalize(_LocalEye.xyz - place);
    float hides = 1.0 - RingLight(ring.a, abs(toEye.y));

    // Ice is bright where it lies dense. Seen from its dark side it shows what light comes through, by a
    // measure of our own.
    vec3 ice = mix(vec3(0.434, 0.352, 0.254), vec3(0.839, 0.658, 0.434), smoothstep(0.25, 0.9, ring.a));
    float brightness = dot(ring.rgb, vec3(0.3, 0.6, 0.1));
    ice *= 0.16 + 0.42 * brightness;
    float through = RingLight(ring.a, abs(_LightDir.y));
    float lit = toEye.y * _LightDir.y > 0.0 ? 1.0 : 1.6 * through * (1.0 - through) + 0.015;
    float height = smoothstep(0.0, 0.02, abs(_LightDir.y));

    float shadow = Miss(place, _LightDir.xyz);
    float blur = max(0.0035, fwidth(shadow));
    float shade = smoothstep(1.0 - blur, 1.0 + blur, shadow);
    float miss = Miss(place, toEye);
    float before = clamp((miss - 1.0) / max(fwidth(miss), 1e-6) + 0.5, 0.0, 1.0);

    float cover = hides * inside * before;
    Result = vec4(_Exposure.rgb * ice * lit * height * shade * cover * _Color.rgb, cover) * _Color.a;
}
#endif
