// What models with parts share. Their parts cover each other by depth; `mvp1` comes from SolarBodyProvider::ModelMatrix,
// in which models know which of them is nearer.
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
VARYING vec3 toEye;

#ifdef VERTEX
void Place() {
    place = Position;
    outward = Normal;
    toEye = (_Eye.xyz - ToWorld(Position).xyz) * mat3(_ObjectToWorld);
    gl_Position = mvp1 * vec4(Position, 1.0);
}
#endif
