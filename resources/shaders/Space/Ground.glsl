// The ground about a place, with its sand and small stones. In the distance it fades into the globe below.
#pragma blend premultiplied
#pragma cull back
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _Exposure 1.5
#pragma default _ShadowIntensity 0.2 0.8 0 0

uniform mat4 mvp1;
uniform vec4 _LightDir;  // towards the Sun
uniform vec4 _Color;
uniform float _Exposure;
uniform vec4 _ShadowIntensity;  // how strong the soft light is, and that of the Sun

VARYING vec3 place;
VARYING vec3 outward;
VARYING vec3 color;
VARYING vec3 ray;

#ifdef VERTEX
void main() {
    place = Position;
    outward = Normal;
    color = Color.rgb;
    ray = (ToWorld(Position).xyz - _Eye.xyz) * mat3(_ObjectToWorld);
    gl_Position = mvp1 * vec4(Position, 1.0);
}
#else
float Hash(vec2 cell) {
    return fract(43758.5453 * sin(dot(cell, vec2(127.1, 311.7))));
}

// Heights that are as fine as the picture, and no finer.
float Grains(vec2 at) {
    float height = 0.0;
    float pixel = length(fwidth(at));
    float size = 0.25;
    for (int i = 0; i < 6; ++i) {
        vec2 cell = floor(at / size);
        vec2 part = at / size - cell;
        part *= part * (3.0 - 2.0 * part);
        float value = mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), part.x),
                          mix(Hash(cell + vec2(0, 1)), Hash(cell + 1.0), part.x), part.y);
        height += size * (value - 0.5) * smoothstep(0.5, 0.2, pixel / size);
        size *= 0.47;
    }
    return height;
}

void main() {
    float away = length(place.xz);
    float height = 0.35 * Grains(place.xz);
    vec3 right = dFdx(place);
    vec3 up = dFdy(place);
    vec3 normal = normalize(outward);
    vec3 across = cross(up, normal);
    vec3 along = cross(normal, right);
    float area = dot(right, across);
    vec3 slope = (dFdx(height) * across + dFdy(height) * along) / (abs(area) > 1e-9 ? area : 1e-9);
    normal = normalize(normal - clamp(slope, -1.5, 1.5));

    float sun = max(dot(normal, _LightDir.xyz), 0.0);
    vec3 ground = pow(color, vec3(2.2)) * (1.0 + 2.5 * height);
    vec3 light = ground * (1.25 * _ShadowIntensity.y * sun + 0.05 * _ShadowIntensity.x);
#ifdef DUSTY
    light += ground * 0.8 * DustLight(normal, _LightDir.xyz);
    vec3 horizon = normalize(vec3(ray.x, 0.0, ray.z));
    light = mix(DustLight(horizon, _LightDir.xyz), light, exp(-away / 22.0));
#endif
    float cover = smoothstep(38.0, 24.0, away);
    Result = vec4(_Exposure * light * _Color.rgb * cover, cover) * _Color.a;
}
#endif
