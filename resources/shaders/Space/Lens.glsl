// What a lens makes of a point of light: a core, and the skirt that it spreads around it. Lengths are in points.
#pragma blend add
#pragma depth_write off
#pragma batches off

float CoreWidth(float light) {
    return 0.31 * (1.0 + 0.17 * log(1.0 + 0.5 * light));
}

// Beyond it nothing shows.
float Reach(float light) {
    return sqrt(29.0 * pow(0.8 * light, 0.8));
}

// So far from the middle; the skirt is that strong, and has the form that Moffat (1969) found for stars.
vec3 Spread(vec3 color, float away, float width, float strength) {
    float r2 = away * away;
    float core = exp(-r2 / (2.0 * width * width));
    float skirt = 0.03 * pow(1.0 + r2 / 1.3, -1.5) + 0.0016 * pow(1.0 + r2 / 29.0, -1.25);
    return core * mix(color, vec3(1.0), 0.45) + skirt * strength * color;
}
