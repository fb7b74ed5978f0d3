#pragma once

#include "engine/render/Image.h"

// No spacecraft has seen all of a moon well. Where the map of one is blurred it gets relief from elsewhere on the map:
// in patches, each from ground that is as bright, and under the same light.
struct Unseen {
    float known;  // what is larger stays as the map shows it, in parts of its width
    float patch;  // how wide they are, in radii of the moon: wider than most craters
};
Engine::Image WithUnseenGround(Engine::Image map, const Unseen& unseen);
