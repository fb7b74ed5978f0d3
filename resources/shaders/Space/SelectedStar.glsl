// The marker around a star: a thin ring that closes in on it.
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;
uniform vec4 _Color;
uniform float _Alpha;
uniform float _Scale;
uniform float _MaxRadius;  // pixels; 20 points
uniform float _AnimationTime;

VARYING vec2 fromMiddle;  // in points
VARYING float radius;

#ifdef VERTEX
void main() {
    float point = _MaxRadius / 20.0;
    float reach = clamp(abs(Uv2.x) * _Scale / point, 10.0, 20.0);
    radius = reach * mix(0.9, 0.55, smoothstep(0.0, 0.35, _AnimationTime));
    fromMiddle = sign(Uv2) * reach;
    gl_Position = mvp1 * vec4(Position, 1.0);
    gl_Position.z = 0.0;
    gl_Position.xy += fromMiddle * point * 2.0 / _TargetArea.zw * gl_Position.w;
}
#else
void main() {
    float pixel = 20.0 / _MaxRadius;
    float away = abs(length(fromMiddle) - radius);
    float ring = clamp((0.4 - away) / pixel + 0.5, 0.0, 1.0);
    float strength = smoothstep(0.0, 0.2, _AnimationTime) * _Alpha;
    Result = vec4(0.13 * ring * strength * _Color.rgb, 1.0);
}
#endif
