#pragma once

#include "engine/Engine.h"

namespace Tovu::Sky {

// The sky of a dark place, as an eye sees it: the scene "gallery/stars".
//
// A finger turns the view, two fingers zoom, and a star that is tapped gets its marker and its name. With a second tap
// one flies there. A tap on the name of a figure, a nebula or a galaxy looks at it, and the key "back" returns. Hills,
// trails, figures, drawings and names have switches in the corner. Typed lines, which end with Return, do the same for
// scripts:
//
//   Orion          looks at the constellation or star, by its name in English
//   M31            looks at the galaxy, nebula or cluster; those of Caldwell's list have other numbers: NGC253,
//                  IC342, or C41 where they have no other
//   look 5.6 0     looks there: hours of right ascension, degrees of declination
//   lens 30        the field of view in degrees, from bottom to top
//   stand 28.8 -18 has the hills of a place below it: latitude and longitude; without them those of the
//                  device's place, and none when there are some
//   speed 0.1      days a second; 0 stops the clock
//   visit          flies to the selected star, or back
//   expose 1       a picture of so many hours, with the trails of the stars; 0 ends it
//   lines          shows or hides the figures of the constellations
//   names          shows or hides the names
//   drawings       shows or hides what people see in the constellations
//   about M42      looks there and reads about it: its model can then be turned; about nothing without a name
//   turn 30 10     turns that model: degrees to the right and up, from how it is seen from here
void BuildStarsScene(Engine::SceneObject& root);

}  // namespace Tovu::Sky
