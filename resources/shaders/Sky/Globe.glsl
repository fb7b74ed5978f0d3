// The glass globe that holds the light of the shown moment. Its far inner wall shows the sky; the ground is a dark disc
// that takes some of the Sun's light. The object is a square that faces the camera.
#pragma blend alpha
#include "Sky/Sphere"

uniform vec4 _SkyZenith;
uniform vec4 _SkyHorizon;
uniform vec4 _SkySunSide;     // at the horizon below the Sun
uniform vec4 _SunDirection;   // in the axes of the globe, which may be turned

VARYING vec3 world;

const float kReach = 1.5;  // of the square, with room for the glow around the glass

#ifdef VERTEX
void main() {
    vec3 toEye = normalize(_Eye.xyz);
    vec3 right = normalize(cross(toEye, vec3(0.0, 1.0, 0.0)) + vec3(1e-6, 0.0, 0.0));
    world = (right * (Uv.x * 2.0 - 1.0) + cross(right, toEye) * (Uv.y * 2.0 - 1.0)) * kReach;
    gl_Position = _ViewProjection * vec4(world, 1.0);
}
#else
// 1 below the Sun, 0 opposite to it.
float SunSide(vec2 way) {
    vec2 sun = (mat3(_ObjectToWorld) * _SunDirection.xyz).xz;
    return max(0.5 + 0.5 * dot(normalize(way + vec2(1e-5)), normalize(sun + vec2(1e-5))), 0.0);
}

vec3 Sky(vec3 way) {
    float side = SunSide(way.xz);
    float squared = side * side;
    vec3 low = mix(_SkyHorizon.rgb, _SkySunSide.rgb, squared * squared * side);
    float height = 1.0 - clamp(way.y, 0.0, 1.0);
    return mix(_SkyZenith.rgb, low, height * height * height);
}

void main() {
    vec3 eye = _Eye.xyz;
    vec3 ray = normalize(world - eye);
    float along = -dot(eye, ray);
    float nearest = length(eye + ray * along);  // to the middle
    float halfWay = sqrt(max(1.0 - nearest * nearest, 0.0));
    vec3 front = eye + ray * (along - halfWay);
    vec3 wall = eye + ray * (along + halfWay);
    vec3 ground = eye - ray * (eye.y / min(ray.y, -1e-4));
    // Where the eye looks along the ground, it runs away, and steps between pixels do not measure its edge any more.
    float fromCenter = min(length(ground.xz), 2.0);
    float pixel = fwidth(nearest);

    // The glass itself, thicker to the eye at its edge.
    vec3 outward = normalize(eye + ray * along);
    vec3 light = Sky(vec3(outward.x, max(outward.y, 0.0), outward.z));
    float isUp = smoothstep(-0.25, 0.15, outward.y);
    float edge = smoothstep(0.93, 1.0, nearest);
    vec3 rim = mix(vec3(0.10, 0.13, 0.20), light + vec3(0.10, 0.12, 0.16), isUp);

    float isAbove = smoothstep(-0.004, 0.004, wall.y);
    vec3 color = mix(kNight, Sky(wall), isAbove);

    float isGround = ray.y < 0.0 ? clamp((1.0 - fromCenter) / max(fwidth(fromCenter), 1e-4) + 0.5, 0.0, 1.0) : 0.0;
    vec3 disc = mix(vec3(0.067, 0.086, 0.129), vec3(0.118, 0.149, 0.216), fromCenter * fromCenter * fromCenter);
    float side = SunSide(ground.xz);
    float lit = side * side * side * fromCenter;
    disc += _SkySunSide.rgb * lit * lit * 0.35;
    color = mix(color, disc, 0.9 * isGround);
    color = mix(color, rim, edge * edge * 0.7);

    float glass = clamp((1.0 - nearest) / pixel + 0.5, 0.0, 1.0);
    if (_HalfSpace == 1) glass *= max(isGround, isAbove * step(0.0, front.y));
    float around = clamp((kReach - nearest) / (kReach - 1.0), 0.0, 1.0);
    float glow = around * around * around * 0.28 * (_HalfSpace == 1 ? isUp : 1.0);
    Result = Over(vec4(color, glass), vec4(mix(vec3(0.10, 0.14, 0.24), light, isUp), glow));
    Result.rgb += Noise() / 255.0;
    Result.a *= _Alpha;
}
#endif
