// The strip of a comet's tail, which begins at the coma. Both coordinates run from 0 to 1: across it, and along it.
#pragma blend add
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1

uniform vec4 _Color;

VARYING vec2 uv;
VARYING vec2 place;  // in widths of the coma

#ifdef VERTEX
void main() {
    uv = Uv;
    place = Position.xy;
    gl_Position = ToScreen(Position);
    gl_Position.z = 0.0;
}
#else
// No edge shows at the head or at the end.
float Ends(float along) {
    return smoothstep(0.03, 0.055, along) * smoothstep(1.0, 0.45, along);
}

float Hash(vec2 cell) {
    return fract(43758.5453 * sin(dot(cell, vec2(127.1, 311.7))));
}

float Clouds(vec2 at) {
    vec2 cell = floor(at);
    vec2 part = at - cell;
    part *= part * (3.0 - 2.0 * part);
    return mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), part.x), mix(Hash(cell + vec2(0, 1)), Hash(cell + 1.0), part.x),
               part.y);
}
#endif
