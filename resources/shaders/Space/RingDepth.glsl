#ifdef FRAGMENT
// What a ring lets through under an angle of this sine, by the law of Beer and Lambert. Its map knows how much
// it hides at 24 degrees.
float RingLight(float hidden, float sine) {
    float depth = -log(max(1.0 - hidden, 0.004)) * 0.407;
    return exp(-depth / max(sine, 0.01));
}
#endif
