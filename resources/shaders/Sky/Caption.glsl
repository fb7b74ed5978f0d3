// A text beside its object's place, in pixels, with a dark edge. Tangent is each glyph's own part of the texture.
#pragma blend alpha
#include "Sky/Sphere"
#include "TextEdge"
#pragma default _Color 1 1 1 1
#pragma default _Angle 1 0 0 0

uniform vec4 _Color;
uniform float _Offset;        // the width of the point that it belongs to
uniform float _OffsetX;       // further pixels
uniform float _OffsetY;
uniform float _Gap;           // between point and text
uniform float _TextWidth;
uniform float _BringCloser;   // towards the camera, in units of the world
uniform float _Outward;       // 1: away from the middle of the sphere, else beside the point
uniform float _IsLeft;        // 1: to the left of it
uniform float _OnlyAbove;     // 1: from outside nothing shows below the ground

VARYING vec4 color;

#ifdef VERTEX
void main() {
    vec3 world = ToWorld(vec3(0.0)).xyz;
    vec4 middle = _ViewProjection * vec4(world, 1.0);
    vec4 closer = _ViewProjection * vec4(world + normalize(_Eye.xyz - world) * _BringCloser, 1.0);
    vec2 side = vec2(1.0, 0.0);
    if (_Outward > 0.5) {
        vec2 way = ToPixels(middle) - ToPixels(_ViewProjection * vec4(0.0, 0.0, 0.0, 1.0));
        side = IsInside() || way == vec2(0.0) ? vec2(0.0, 1.0) : normalize(way);
    }
    vec2 place = ToPixels(middle) + side * (_Offset * 0.5 + _Gap) + vec2(_OffsetX, _OffsetY);
    if (_IsLeft > 0.5) place.x -= _Offset + 2.0 * _Gap + _TextWidth;
    // Texts are sharp on whole pixels only.
    place = floor(place + _TargetArea.zw * 0.5 + 0.5) - _TargetArea.zw * 0.5;
    gl_Position = middle.w < kNearest ? kNowhere : FromPixels(place + Position.xy, closer.z / max(closer.w, kNearest));
    uv = Uv;
    part = Tangent;
    color = Color * _Color;
    if (_Outward > 0.5) color.rgb = mix(color.rgb, vec3(1.0), 0.4);
    color.a *= (_Outward > 0.5 ? Presence(world) : SolidPresence(world)) * _Alpha;
    if (_OnlyAbove > 0.5 && !IsInside()) color.a *= Above(world);
}
#else
void main() {
    Result = Over(vec4(color.rgb, Glyph(uv)), vec4(kNight, 0.85 * Edge()));
    Result.a *= color.a;
}
#endif
