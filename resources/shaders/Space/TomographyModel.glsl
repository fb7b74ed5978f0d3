// Slices through a volume of gas, the farthest first. The picture has 8 x 8 layers of it: their light above, and below
// how much they cover.
#pragma blend premultiplied
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform sampler2D _MainTex;
uniform mat4 _Rotation;
uniform vec4 _Color;
uniform float _Fade;

VARYING vec3 place;  // in the volume, from -1 to 1

#ifdef VERTEX
void main() {
    place = (_Rotation * vec4(Position, 0.0)).xyz;
    gl_Position = ToScreen(Position);
}
#else
const float kLayers = 64.0;

vec4 Layer(float layer, vec2 at) {
    float edge = 8.0 / float(textureSize(_MainTex, 0).x);  // half a pixel of a layer, and half a one around it
    vec2 cell = vec2(mod(layer, 8.0), floor(layer / 8.0));
    vec2 uv = (cell + clamp(at, edge, 1.0 - edge)) / 8.0 * vec2(1.0, 0.5);
    return vec4(textureLod(_MainTex, uv + vec2(0.0, 0.5), 0.0).rgb, textureLod(_MainTex, uv, 0.0).r);
}

void main() {
    if (dot(place, place) > 1.0) discard;
    vec3 at = place * 0.5 + 0.5;
    float depth = clamp(at.z * kLayers - 0.5, 0.0, kLayers - 1.0);
    float first = min(floor(depth), kLayers - 2.0);
    vec4 gas = mix(Layer(first, at.xy), Layer(first + 1.0, at.xy), depth - first);
    Result = vec4(pow(gas.rgb, vec3(2.2)) * _Color.rgb, gas.a) * _Fade;
}
#endif
