// Stands before the text of every shader.
precision highp float;
precision highp int;
precision highp sampler2D;

uniform mat4 _ObjectToWorld;
uniform mat4 _ViewProjection;
uniform vec4 _Eye;         // where the camera stands in the world
uniform vec4 _TargetArea;  // the viewport: left, bottom, width, height in pixels
uniform vec4 _ClipEdges;   // left, bottom, right, top in pixels
uniform vec4 _ClipFade;    // how wide the picture fades at each of them

#ifdef VERTEX
#define VARYING out
layout(location = 0) in vec3 Position;
layout(location = 1) in vec4 Color;
layout(location = 2) in vec2 Uv;
layout(location = 3) in vec2 Uv2;
layout(location = 4) in vec3 Normal;
layout(location = 5) in vec4 Tangent;

vec4 ToWorld(vec3 place) {
    return _ObjectToWorld * vec4(place, 1.0);
}

vec4 ToScreen(vec3 place) {
    return _ViewProjection * ToWorld(place);
}
#else
#define VARYING in
out vec4 Result;

// Between -1/2 and 1/2, another one for each pixel, evenly spread: hides the steps of dark gradients. After
// Jimenez (2014).
float Noise() {
    return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
}

// 1 inside a clip area, down to 0 at the edges that fade.
float EdgeFade() {
#ifndef FADING
    return 1.0;
#endif
    vec4 inside = vec4(gl_FragCoord.xy - _ClipEdges.xy, _ClipEdges.zw - gl_FragCoord.xy);
    vec4 fade = mix(vec4(1.0), clamp(inside / max(_ClipFade, 1e-3), 0.0, 1.0), step(1e-3, _ClipFade));
    return fade.x * fade.y * fade.z * fade.w;
}
#endif
