// For texts with an edge: how much of a pixel a glyph covers, and how much its edge does.
uniform sampler2D _MainTex;
uniform float _Edge;  // pixels

VARYING vec2 uv;
VARYING vec4 part;  // the glyph's own of the texture

#ifdef FRAGMENT
float Glyph(vec2 at) {
    vec2 inside = step(part.xy, at) * step(at, part.zw);
    return texture(_MainTex, at).a * inside.x * inside.y;
}

float Edge() {
    vec2 step = _Edge / vec2(textureSize(_MainTex, 0));
    vec2 near = step * 0.7;
    float edge = Glyph(uv);
    edge = max(edge, max(max(Glyph(uv + vec2(step.x, 0.0)), Glyph(uv - vec2(step.x, 0.0))),
                         max(Glyph(uv + vec2(0.0, step.y)), Glyph(uv - vec2(0.0, step.y)))));
    return max(edge, max(max(Glyph(uv + near), Glyph(uv - near)),
                         max(Glyph(uv + vec2(near.x, -near.y)), Glyph(uv - vec2(near.x, -near.y)))));
}
#endif
