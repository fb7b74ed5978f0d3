// Glyphs in the colour of their vertices, with a dark edge that shows over something bright.
#include "TextEdge"
#pragma blend alpha
#pragma depth_write off
#pragma tinted on
#pragma batches off

VARYING vec4 tint;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position);
    uv = Uv;
    part = Tangent;
    tint = Color;
}
#else
const vec3 kNight = vec3(0.035, 0.047, 0.075);

void main() {
    float glyph = Glyph(uv);
    float cover = max(glyph, 0.7 * Edge());
    Result = vec4(mix(kNight, tint.rgb, glyph / max(cover, 1e-3)), cover * tint.a * EdgeFade());
}
#endif
