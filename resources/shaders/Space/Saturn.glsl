// A planet in the shadow of its rings.
#define RINGED
#include "Space/RingDepth"
#include "Space/Planet"
