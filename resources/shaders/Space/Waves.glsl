// Random values that go over into each other, from 0 to 1, about one change in each unit.
#ifdef FRAGMENT
float Lattice(ivec3 at) {
    uint h = uint(at.x) * 1597334677u ^ uint(at.y) * 3812015801u ^ uint(at.z) * 2798796415u;
    h = (h ^ (h >> 15)) * 2246822519u;
    h = (h ^ (h >> 13)) * 3266489917u;
    return float((h ^ (h >> 16)) & 0xffffffu) / 16777215.0;
}

float Waves(vec3 place) {
    vec3 cell = floor(place);
    vec3 part = place - cell;
    part *= part * (3.0 - 2.0 * part);
    ivec3 i = ivec3(cell);
    vec4 near = vec4(Lattice(i), Lattice(i + ivec3(1, 0, 0)), Lattice(i + ivec3(0, 1, 0)), Lattice(i + ivec3(1, 1, 0)));
    i.z += 1;
    vec4 far = vec4(Lattice(i), Lattice(i + ivec3(1, 0, 0)), Lattice(i + ivec3(0, 1, 0)), Lattice(i + ivec3(1, 1, 0)));
    vec4 both = mix(near, far, part.z);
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
