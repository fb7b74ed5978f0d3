// What a camera sees: the sky of the moment above hills and plain, with a post in each of the four directions, the
// northern one red. Directions have x to the east, y to the north and z up.
#pragma depth_write off

uniform vec4 _Forward;  // the middle of the picture
uniform vec4 _Right;    // from there to its right edge
uniform vec4 _Up;       // and to the upper one
uniform vec4 _Sun;
uniform vec4 _Moon;
uniform vec4 _Observer;  // sine and cosine of the latitude; the right ascension in the south

VARYING vec2 place;

#ifdef VERTEX
void main() {
    gl_Position = ToScreen(Position);
    place = Uv * 2.0 - 1.0;
}
#else
// Degrees between two directions, exact for small angles too.
float Apart(vec3 a, vec3 b) {
    return degrees(2.0 * asin(min(length(a - b) / 2.0, 1.0)));
}

vec2 Scatter(vec2 cell) {
    return fract(sin(vec2(dot(cell, vec2(127.1, 311.7)), dot(cell, vec2(269.5, 183.3)))) * 43758.5453);
}

// One star in every few cells of a net that turns with the sky.
float Stars(vec3 seen) {
    float sine = _Observer.x;
    float cosine = _Observer.y;
    float declination = degrees(asin(seen.y * cosine + seen.z * sine));
    float ascension = degrees(_Observer.z + atan(seen.x, seen.z * cosine - seen.y * sine));
    float row = floor(declination / 3.0);
    float columns = max(1.0, floor(120.0 * cos(radians(row * 3.0 + 1.5))));
    float across = fract(ascension / 360.0) * columns;
    vec2 star = Scatter(vec2(floor(across), row));
    vec2 away = vec2(fract(across), fract(declination / 3.0)) - 0.1 - 0.8 * star;
    float size = 0.02 + 0.04 * star.x * star.x * star.x;
    return star.y > 0.55 ? smoothstep(size, 0.0, length(away)) : 0.0;
}

void main() {
    vec3 seen = normalize(_Forward.xyz + place.x * _Right.xyz + place.y * _Up.xyz);
    float altitude = degrees(asin(seen.z));
    float azimuth = degrees(atan(seen.x, seen.y));
    float hills = 1.8 + sin(radians(azimuth * 5.0)) + 0.5 * sin(radians(azimuth * 17.0 + 40.0));

    float sunAltitude = degrees(asin(_Sun.z));
    float day = smoothstep(-8.0, 6.0, sunAltitude);
    float dusk = smoothstep(-14.0, -3.0, sunAltitude) * (1.0 - smoothstep(0.0, 12.0, sunAltitude));
    float height = sqrt(clamp(altitude / 90.0, 0.0, 1.0));
    float toSun = Apart(seen, _Sun.xyz);
    float toMoon = Apart(seen, _Moon.xyz);

    vec3 sky = mix(vec3(0.03, 0.04, 0.08), vec3(0.01, 0.013, 0.03), height);
    sky += Stars(seen) * (1.0 - smoothstep(-12.0, -5.0, sunAltitude));
    sky = mix(sky, mix(vec3(0.80, 0.87, 0.93), vec3(0.25, 0.47, 0.76), height), day);
    sky = mix(sky, vec3(0.95, 0.52, 0.25), dusk * (1.0 - height) * (1.0 - height) * exp(-toSun / 50.0));
    sky += vec3(1.0, 0.85, 0.6) * day * 0.5 * exp(-toSun / 4.0);
    // The Moon shows its lit side: where its ball looks towards the Sun.
    vec3 onBall = (seen - _Moon.xyz) / radians(0.26);
    vec3 normal = onBall - _Moon.xyz * sqrt(max(0.0, 1.0 - dot(onBall, onBall)));
    float lit = smoothstep(-0.05, 0.1, dot(normal, _Sun.xyz));
    sky = mix(sky, mix(sky, vec3(0.93, 0.93, 0.9), max(lit, 0.04)), 1.0 - smoothstep(0.24, 0.28, toMoon));
    sky = mix(sky, vec3(1.0, 0.98, 0.9), 1.0 - smoothstep(0.24, 0.30, toSun));

    float light = mix(0.06, 1.0, day);
    vec3 plain = mix(vec3(0.52, 0.56, 0.42), vec3(0.28, 0.32, 0.22), clamp(-altitude / 40.0, 0.0, 1.0)) * light;
    vec3 color = altitude > hills ? sky : altitude > 0.0 ? vec3(0.37, 0.46, 0.48) * light : plain;
    bool isPost = abs(mod(azimuth + 45.0, 90.0) - 45.0) < 0.3 && altitude > -1.0 && altitude < 7.0;
    if (isPost) color = (abs(azimuth) < 45.0 ? vec3(0.85, 0.15, 0.10) : vec3(0.95)) * max(light, 0.3);
    Result = vec4(color, 1.0);
}
#endif
