// Ground under a dusty sky, which takes its colour in the distance.
#define DUSTY
#include "Space/Dust"
#include "Space/Ground"
