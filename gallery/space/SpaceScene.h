#pragma once

#include "engine/Engine.h"

namespace Tovu::Sky {

// A camera that flies through the solar system: the scene "gallery/space".
//
// A finger turns the view, two fingers go nearer or away, a name that is tapped is where it flies to, and a tap on a
// path leads to the date at which its body is there; the key "back" returns. The neighbours of a world that are not in
// view have their names at the edge of the screen. The switch in the corner leads to the ground where the device is,
// and back. The clock is the device's. Typed lines, which end with Return, do the same for scripts:
//
//   Saturn                 flies there
//   look Moon from Earth   is there at once, and sees what is seen from the Earth
//   side 40 10             goes around the body: degrees from the noon side, and towards the north
//   distance 5             in radii of the body
//   height 500             in kilometres above the ground
//   tilt 50                looks up so many degrees from the middle of the body, along the ground
//   here                   goes above the place of the device
//   stand 39.47 -0.38      stands on the ground there and looks at the Sun: latitude and longitude; without them, where
//                          the device is
//   lens 30                the field of view in degrees, from bottom to top
//   stars 5.6 0            looks at the stars there: hours of right ascension, degrees of declination
//   speed 0.1              days a second; 0 stops the clock
//   santa                  flies along with him, in the one night in which he is there
//   heat 9900              lets the Sun look like a star that is so hot, in kelvin
//   other                  shows the Sun or the Moon with its other surface
//   orbits                 shows or hides the paths of the planets and of what belongs to the body
//   names                  shows or hides the names
//   places                 the same for those of mountains, seas and craters, which show from near by in any case
//   Tycho                  goes above such a place of the visited body
//   missions               names the spacecraft at the body; the one on its way to the Moon shows its path
//   voyage                 shows the way of the visited spacecraft from its launch on; so does a tap on its name
//   open                   cuts the body open, or closes it
void BuildSpaceScene(Engine::SceneObject& root);

}  // namespace Tovu::Sky
