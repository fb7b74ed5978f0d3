// What a camera sees: sky above hills and plain, with a post in each of the four directions, the northern one red.
#pragma depth_write off

uniform vec4 _Forward;  // the middle of the picture; x to the east, y to the north, z up
uniform vec4 _Right;    // from there to its right edge
uniform vec4 _Up;       // and to the upper one

VARYING vec2 place;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position);
    place = Uv * 2.0 - 1.0;
}
#else
void main() {
    vec3 seen = normalize(_Forward.xyz + place.x * _Right.xyz + place.y * _Up.xyz);
    float altitude = degrees(asin(seen.z));
    float azimuth = degrees(atan(seen.x, seen.y));
    float hills = 1.8 + sin(radians(azimuth * 5.0)) + 0.5 * sin(radians(azimuth * 17.0 + 40.0));

    vec3 sky = mix(vec3(0.80, 0.87, 0.93), vec3(0.25, 0.47, 0.76), sqrt(clamp(altitude / 90.0, 0.0, 1.0)));
    vec3 plain = mix(vec3(0.52, 0.56, 0.42), vec3(0.28, 0.32, 0.22), clamp(-altitude / 40.0, 0.0, 1.0));
    vec3 color = altitude > hills ? sky : altitude > 0.0 ? vec3(0.37, 0.46, 0.48) : plain;
    bool isPost = abs(mod(azimuth + 45.0, 90.0) - 45.0) < 0.3 && altitude > -1.0 && altitude < 7.0;
    if (isPost) color = abs(azimuth) < 45.0 ? vec3(0.85, 0.15, 0.10) : vec3(0.95);
    Result = vec4(color, 1.0);
}
#endif
