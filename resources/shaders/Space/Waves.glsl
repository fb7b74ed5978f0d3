// Random values that go over into each other, from 0 to 1, about one change in each unit.
#ifdef FRAGMENT
vec4 Lattice(uvec4 seed) {
    seed = (seed ^ (seed >> 15u)) * 2246822519u;
    return vec4(seed >> 8u) / 16777215.0;
}

float Waves(vec3 place) {
    const uvec3 kStep = uvec3(1597334677u, 3812015801u, 2798796415u);
    vec3 cell = floor(place);
    vec3 part = place - cell;
    part *= part * (3.0 - 2.0 * part);
    uvec3 from = uvec3(ivec3(cell)) * kStep;
    uvec3 to = from + kStep;
    uvec4 sides = uvec4(from.x, to.x, from.x, to.x) ^ uvec4(from.y, from.y, to.y, to.y);
    vec4 both = mix(Lattice(sides ^ from.z), Lattice(sides ^ to.z), part.z);
    vec2 row = mix(both.xz, both.yw, part.x);
    return mix(row.x, row.y, part.y);
}

vec3 Waves3(vec3 place) {
    return vec3(Waves(place), Waves(place + 17.3), Waves(place - 31.7)) - 0.5;
}

// Thin lines where the waves pass their middle.
float Ridges(vec3 place) {
    return 1.0 - abs(2.0 * Waves(place) - 1.0);
}
#endif
