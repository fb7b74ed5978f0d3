// What surrounds a star. Places count from its middle, in its radii. Without a colour it shows nothing: it may be drawn
// before it knows where its star is.
#pragma blend add
#pragma depth_write off
#pragma cull none
#pragma default _WorldRadius 1
#pragma default _Color 0 0 0 0

uniform vec4 _WorldPosition;  // of the star
uniform float _WorldRadius;
uniform vec4 _Color;
#ifdef FAKE_DISTANCE
uniform float _FakeDistance;  // how many times too large it is drawn
#else
const float _FakeDistance = 1.0;
#endif
#ifdef COLOR_POST_EFFECT_ON
uniform vec4 _FadeColor;
#endif

VARYING vec3 place;

#ifdef VERTEX
void Stand() {
    vec3 away = (ToWorld(Position).xyz - _WorldPosition.xyz) * _FakeDistance;
    place = away / _WorldRadius;
    gl_Position = _ViewProjection * vec4(_WorldPosition.xyz + away, 1.0);
    gl_Position.z = 0.0;  // who covers whom is a matter of order
}
#else
vec3 ToPlace() {
    return normalize(place - (_Eye.xyz - _WorldPosition.xyz) / _WorldRadius);
}

// How near a line of sight comes to the middle.
float Miss(vec3 ray) {
    return length(place - ray * dot(place, ray));
}

vec4 Glow(vec3 light) {
#ifdef COLOR_POST_EFFECT_ON
    light *= 1.0 - _FadeColor.a;
#endif
    return vec4(light, 1.0);
}
#endif
