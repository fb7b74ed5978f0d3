// Two rows of hills around whoever looks at the sky, with trees on the nearer one, and the air above them.
#include "Space/Sight"
#pragma blend premultiplied

uniform vec4 _Zenith;
uniform vec4 _North;  // the pole
uniform vec4 _Color;  // of the air at the horizon
uniform vec4 _Above;  // and of all the sky above
uniform vec4 _Glow;   // on the side of the Sun; as much as it is opaque, in place of the others
uniform float _Depth;
uniform vec4 _Sun;    // where it is
uniform vec4 _Glare;  // and the light of its last bit
uniform vec4 _Moon;   // where it is, and how strong its halo

#ifdef FRAGMENT
float Row(float azimuth, vec4 waves, vec4 heights, float shift) {
    return dot(heights, 0.5 + 0.5 * sin(azimuth * waves + shift * vec4(1.0, 2.3, 3.1, 4.7)));
}

// In radians above the ground: a tree in most of so many places around.
float Trees(float azimuth, float height, float places) {
    float at = azimuth / (2.0 * kPi) * places;
    float chance = fract(sin(floor(at) * 127.1) * 43758.5453);
    float groves = smoothstep(0.35, 0.75, 0.5 + 0.5 * sin(azimuth * 7.0 + 2.0 * sin(azimuth * 3.0)));
    float top = groves * step(0.25, chance) * (0.4 + 0.6 * chance) * 11.0 / places;
    float side = abs(fract(at) - 0.35 - 0.25 * chance) * 2.0;
    float tier = fract(height * (1.0 + 0.5 * chance) * places);  // of branches, widest below
    return top * max(1.0 - (1.9 + 0.9 * tier) * side, 0.0);
}

// What shines around the Moon in an eye that is used to the night.
vec3 Moonshine(vec3 way) {
    float away = distance(way, _Moon.xyz) / 0.0045;  // in its radii
    float a2 = away * away;
    return _Moon.w * vec3(0.86, 0.93, 1.0) * (0.5 * pow(1.0 + a2 / 2.0, -1.5) + 0.03 * pow(1.0 + a2 / 60.0, -1.25));
}

// 1 where the Sun is, 0 on the other side.
float Sunward(vec3 way) {
    vec3 along = way - dot(way, _Zenith.xyz) * _Zenith.xyz;
    vec3 sun = _Sun.xyz - dot(_Sun.xyz, _Zenith.xyz) * _Zenith.xyz;
    return clamp(0.5 + 0.5 * dot(along, sun) / max(length(along) * length(sun), 1e-6), 0.0, 1.0);
}

void main() {
    vec3 way = normalize(ray);
    vec3 east = normalize(cross(_North.xyz, _Zenith.xyz));
    vec3 north = cross(_Zenith.xyz, east);
    float azimuth = atan(dot(way, east), dot(way, north));
    float height = asin(clamp(dot(way, _Zenith.xyz), -1.0, 1.0));
    float pixel = length(vec2(dFdx(height), dFdy(height)));

    float far = Row(azimuth, vec4(3.0, 7.0, 17.0, 41.0), vec4(0.03, 0.02, 0.007, 0.003), 1.0);
    float near = Row(azimuth, vec4(2.0, 5.0, 11.0, 29.0), vec4(0.03, 0.015, 0.006, 0.001), 4.0) - 0.02;
    near += max(Trees(azimuth, height, 230.0), Trees(azimuth + 1.0, height, 310.0));
    float air = exp(-max(height, 0.0) / _Depth);
    vec4 color = vec4(0.9 * _Color.rgb * air + _Above.rgb * (1.0 - air), 0.75 * air);
    float glow = pow(Sunward(way), 5.0) * air * air;
    vec3 redness = pow(vec3(0.95, 0.55, 0.22), vec3(exp(-max(height, 0.0) / 0.05)));  // of light that came a long way
    float away = distance(way, _Sun.xyz) / 0.0047;                                    // in radii of the Sun
    color.rgb = mix(color.rgb, redness * (0.8 + exp(-0.03 * away)) * _Glow.rgb, glow * _Glow.a);
    color.rgb += _Glare.rgb * (12.0 * exp(-40.0 * away * away) + 0.05 / (0.02 + away * away)) + Moonshine(way);
    color = mix(color, vec4(0.2 * _Color.rgb, 1.0), clamp((far - height) / pixel + 0.5, 0.0, 1.0));
    color = mix(color, vec4(0.02 * _Color.rgb, 1.0), clamp((near - height) / pixel + 0.5, 0.0, 1.0));
    Result = color * min(4.0 * _Color.a, 1.0);
}
#endif
