// A body too small to show more than its light. How large it looks comes from the light alone: a core, and the skirt
// that a lens spreads around it.
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform float _Light;
uniform float _Point;  // pixels of one point
uniform float _Scale;  // of the body itself, its width as a part of the screen's height

VARYING vec2 fromMiddle;  // in points
VARYING float radius;     // of the body
VARYING float reach;      // of all that is drawn

#ifdef VERTEX
void main() {
    radius = min(0.5 * _Scale * _TargetArea.w / _Point, 2.0);
    reach = clamp(sqrt(29.0 * pow(0.8 * _Light, 0.8)), 4.0, 60.0) + radius;
    fromMiddle = sign(Position.xy) * reach;
    gl_Position = mvp1 * vec4(0.0, 0.0, 0.0, 1.0);
    gl_Position.z = 0.0;
    gl_Position.xy += fromMiddle * _Point * 2.0 / _TargetArea.zw * gl_Position.w;
}
#else
void main() {
    float away = max(length(fromMiddle) - radius, 0.0);
    float r2 = away * away;
    float width = 0.31 * (1.0 + 0.17 * log(1.0 + 0.5 * _Light));
    float core = exp(-r2 / (2.0 * width * width));
    float skirt = 0.03 * pow(1.0 + r2 / 1.3, -1.5) + 0.0016 * pow(1.0 + r2 / 29.0, -1.25);
    skirt *= smoothstep(reach, 0.5 * reach, length(fromMiddle));
    vec3 light = _Light * (core * mix(_Color.rgb, vec3(1.0), 0.45) + skirt * _Color.rgb);
    Result = vec4(light * _Color.a, 1.0);
}
#endif
