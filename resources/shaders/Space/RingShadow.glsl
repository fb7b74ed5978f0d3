uniform mat4 shadowMatrix;  // to the ring as the Sun sees it, its outer edge at 1
uniform vec4 shadowValues;  // the inner edge, and how to stretch what lies between
uniform sampler2D shadowTexture;

// The part of the Sun's light that passes the ring on its way to the globe.
float ThroughRing(Sight s) {
    vec3 place = s.place * vec3(1.0, _Polar, 1.0);
    float outward = length((shadowMatrix * vec4(place, 1.0)).xy);
    float at = (outward - shadowValues.x) * shadowValues.y;
    float pixel = max(fwidth(at), 1e-5);
    float equator = -place.y * sign(_LightDir.y) / max(fwidth(place.y), 1e-6);
    float inside = clamp(min(at, 1.0 - at) / pixel + 0.5, 0.0, 1.0) * clamp(equator + 0.5, 0.0, 1.0);
    vec4 ring = textureGrad(shadowTexture, vec2(clamp(at, 0.0, 1.0), 0.5), vec2(1.5 * pixel, 0.0), vec2(0.0));
    return mix(1.0, RingLight(ring.a, abs(_LightDir.y)), inside);
}
