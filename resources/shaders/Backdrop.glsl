// Shows the part of a picture of the screen that lies behind the object.
#include "SpriteVertices"
#pragma default _ViewPort 0 0 1 1

uniform sampler2D _MainTex;
uniform vec4 _ViewPort;  // the camera's part of the screen, 0 to 1

#ifdef FRAGMENT
void main() {
    vec2 place = (gl_FragCoord.xy - _TargetArea.xy) / _TargetArea.zw;
    Result = texture(_MainTex, _ViewPort.xy + place * _ViewPort.zw) * tint;
    Result.a *= EdgeFade();
}
#endif
