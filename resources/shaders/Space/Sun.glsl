// The Sun's disc, darker towards its edge.
#include "Space/Globe"

#ifdef VERTEX
void main() {
    Place(0.0);
}
#else
void main() {
    Sight s = Look();
    float light = 0.50 + 0.56 * pow(max(dot(s.normal, s.toEye), 0.0), 0.62);
    Result = Show(vec3(6.0, 4.6, 3.0) * light * s.cover, s.cover);
}
#endif
