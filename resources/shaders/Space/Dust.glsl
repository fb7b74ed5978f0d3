// The light that fine dust in the air sends from a direction, under the Sun of the day or the evening.
vec3 DustLight(vec3 ray, vec3 sun) {
    float day = smoothstep(-0.15, 0.25, sun.y);
    vec3 light = mix(vec3(0.30, 0.175, 0.105), vec3(0.12, 0.068, 0.044), smoothstep(0.0, 0.6, ray.y));
    float near = max(dot(ray, sun), 0.0);
    return day * (light * (0.8 + 0.4 * near) + vec3(0.20, 0.23, 0.26) * pow(near, 24.0));
}
