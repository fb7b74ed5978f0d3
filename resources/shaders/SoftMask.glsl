// A picture or text behind a mask that lies somewhere else on the screen. The mask's rectangle counts from the middle of
// the screen; its two corners show the two corners of the texture's part, and nothing shows outside.
#include "SpriteVertices"
#pragma default _TovuMask_UVRect 0 0 1 1
#pragma default _TovuMask_ChannelWeights 0 0 0 1

uniform sampler2D _MainTex;
uniform sampler2D _TovuMask;
uniform vec4 _TovuMask_Rect;
uniform vec4 _TovuMask_UVRect;
uniform vec4 _TovuMask_ChannelWeights;
uniform mat4 _TovuMask_WorldToMask;

#ifdef FRAGMENT
void main() {
    // The mask's own space has its origin in the middle of the rectangle, and turns with the mask.
    vec2 place = (_TovuMask_WorldToMask * world).xy / (_TovuMask_Rect.zw - _TovuMask_Rect.xy) + 0.5;
    vec2 inside = step(0.0, place) * step(place, vec2(1.0));
    vec4 mask = texture(_TovuMask, mix(_TovuMask_UVRect.xy, _TovuMask_UVRect.zw, place));
    Result = texture(_MainTex, uv) * tint;
    Result.a *= dot(mask, _TovuMask_ChannelWeights) * inside.x * inside.y * EdgeFade();
}
#endif
