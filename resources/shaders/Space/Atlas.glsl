// Names of places, written on the ground of a globe. They keep a size in which they can be read: small ones grow about
// their middle, and large ones shrink.
#pragma blend premultiplied
#pragma depth_write off
#pragma cull none
#pragma batches off
#pragma default _Color 1 1 1 1

uniform mat4 mvp1;       // from the unit globe to the screen
uniform vec4 _LocalEye;
uniform vec4 _LightDir;  // towards the Sun
uniform float PSS;       // how large the globe is: its radius over the longer side of the screen
uniform float _Alpha;
uniform vec4 _Color;
uniform vec4 _Ink;       // the light of the letters
uniform float _Point;    // in pixels
uniform sampler2D _MainTex;

VARYING vec2 uv;
VARYING vec4 part;
VARYING float alpha;

#ifdef VERTEX
const vec2 kLetter = vec2(9.5, 18.0);  // points

// Of the ground as the viewer sees it: 1 below him, 0 on the edge.
float Upright(vec3 place) {
    return dot(place, normalize(_LocalEye.xyz - place));
}

void main() {
    vec3 toEye = _LocalEye.xyz - Normal;
    float radius = PSS * max(_TargetArea.z, _TargetArea.w) * length(_LocalEye.xyz) / length(toEye);
    float letter = Uv2.x * radius / _Point;
    float larger = clamp(letter, kLetter.x, kLetter.y) / letter;
    vec3 place = normalize(Normal + (normalize(Position) - Normal) * larger);
    gl_Position = mvp1 * vec4(place, 1.0);
    gl_Position.z = 0.0;
    uv = Uv;
    part = Tangent;

    // Not beyond the edge of the globe, nor with an end so near to it that the letters are flat.
    vec3 end = normalize(vec3(-Normal.z, 0.0, Normal.x)) * tan(min(0.25 * Uv2.y * larger, 1.4));
    float upright = min(Upright(normalize(Normal + end)), Upright(normalize(Normal - end)));
    float size = PSS * Uv2.y;
    alpha = _Alpha * smoothstep(0.3, 0.48, upright) * smoothstep(0.085, 0.105, size) * smoothstep(1.7, 1.4, size);
    alpha *= mix(0.4, 1.0, smoothstep(-0.15, 0.1, dot(Normal, _LightDir.xyz)));  // quiet by night
}
#else
float Glyph(vec2 at) {
    vec2 inside = step(part.xy, at) * step(at, part.zw);
    return texture(_MainTex, at).a * inside.x * inside.y;
}

void main() {
    vec2 right = dFdx(uv);
    vec2 up = dFdy(uv);
    float letters = 0.25 * (Glyph(uv + 0.25 * right + 0.12 * up) + Glyph(uv - 0.12 * right + 0.25 * up) +
                            Glyph(uv - 0.25 * right - 0.12 * up) + Glyph(uv + 0.12 * right - 0.25 * up));
    float edge = letters;
    for (int i = 0; i < 8; ++i) {
        float angle = 0.785398 * float(i);
        vec2 away = (cos(angle) * right + sin(angle) * up) * _Point;
        edge = max(edge, max(Glyph(uv + away), 0.8 * Glyph(uv + 1.8 * away)));
    }
    float cover = letters + (1.0 - letters) * 0.93 * edge;
    Result = vec4(_Ink.rgb * _Color.rgb * letters, cover) * _Color.a * alpha;
}
#endif
