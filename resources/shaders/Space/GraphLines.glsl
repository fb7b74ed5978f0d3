// The lines of a constellation that stands in space, four vertices each, which know both ends (Position and Normal) and
// when the turns of both come (Uv2, seconds). Each line grows from the one to the other, and fades towards the stars.
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform vec4 _Color;
uniform float _Alpha;
uniform float _BaseWidth;  // pixels
uniform float _SelectedWidth;
uniform float _StarOffset;  // what stays free around a star
uniform float _StarFade;    // and how soon the line is whole
uniform float _VisibilityTime;
uniform float _SelectionTime;
uniform float _InfoFade;  // 0 in the view that tells about the constellation
uniform vec4 _CameraDir;
uniform vec4 _Center;
uniform float _Radius;

VARYING float along;  // in pixels from the first star
VARYING float reach;  // from star to star
VARYING float grown;  // where the line ends by now
VARYING float across;
VARYING float halfWidth;
VARYING float nearness;

#ifdef VERTEX
const float kNearest = 0.02;

vec2 ToPixels(vec4 place) {
    return place.xy / place.w * 0.5 * _TargetArea.zw;
}

float Done(float time) {
    return clamp((time - Uv2.x) / max(Uv2.y - Uv2.x, 0.15), 0.0, 1.0);
}

void main() {
    gl_Position = vec4(2.0, 2.0, 2.0, 1.0);  // nowhere, unless something below shows
    vec4 begin = ToScreen(Position);
    vec4 end = ToScreen(Normal);
    if (min(begin.w, end.w) < kNearest) return;
    vec2 way = ToPixels(end) - ToPixels(begin);
    reach = length(way);
    if (reach < 1.0) return;
    way /= reach;
    grown = reach * max(Done(_VisibilityTime), 1.0 - _InfoFade);
    halfWidth = 0.5 * mix(_BaseWidth, _SelectedWidth, Done(_SelectionTime));
    across = Uv.y * (halfWidth + 0.5);
    bool isBegin = Uv.x < 0.0;
    along = isBegin ? 0.0 : reach;
    // Space shows by what is farther away being fainter.
    vec3 place = isBegin ? Position : Normal;
    float depth = dot(place - _Center.xyz, _CameraDir.xyz) / max(_Radius, 1e-3);
    nearness = mix(clamp(0.75 - 0.45 * depth, 0.2, 1.2), 1.0, _InfoFade);
    vec4 here = isBegin ? begin : end;
    vec2 pixels = ToPixels(here) + vec2(-way.y, way.x) * across;
    gl_Position = vec4(pixels * 2.0 / _TargetArea.zw, 0.0, 1.0);
}
#else
void main() {
    float fromStar = min(along, reach - along) - _StarOffset;
    float fade = smoothstep(0.0, min(_StarFade, 0.4 * reach), fromStar);
    float edge = clamp(halfWidth + 0.5 - abs(across), 0.0, 1.0) * clamp(grown - along + 0.5, 0.0, 1.0);
    Result = vec4(0.7 * _Color.rgb * _Alpha * nearness * fade * edge, 1.0);
}
#endif
