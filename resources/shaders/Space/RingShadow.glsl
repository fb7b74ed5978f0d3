uniform mat4 shadowMatrix;  // to the ring as the Sun sees it, its outer edge at 1
uniform vec4 shadowValues;  // the inner edge, and how to stretch what lies between
uniform sampler2D shadowTexture;

// The part of the Sun's light that passes the ring on its way to the globe.
float ThroughRing(Sight s) {
    vec3 place = s.place * vec3(1.0, _Polar, 1.0);
    float outward = length((shadowMatrix * vec4(place, 1.0)).xy);
    float at = (outward - shadowValues.x) * shadowValues.y;
    if (place.y * _LightDir.y >= 0.0 || at <= 0.0 || at >= 1.0) return 1.0;
    return RingLight(texture(shadowTexture, vec2(at, 0.5)).a, abs(_LightDir.y));
}
