// Glyphs in the colour of their vertices.
#include "Sprite"
