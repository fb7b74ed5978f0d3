/*
 * Builds satellites out of simple solids and writes each as a model. A table names a build
 * function and a scale for each craft; the function adds its solids to a fresh workshop, and the
 * finished mesh is scaled and written. Small helpers for hulls, sheets of cells, trusses and
 * radiators are shared by several craft. Each works in its own frame, which the caller places and
 * turns with At, and frames can be nested.
 */
#include "tools/levels/Satellites.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "tools/levels/Workshop.h"

// Here lengths are metres, y leads away from the Earth and z ahead, so that x is the right side.

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr Stuff kPaint{{0.94f, 0.94f, 0.92f}, 0.75f, 0.06f};
constexpr Stuff kCloth{{0.78f, 0.77f, 0.72f}, 0.8f, 0.12f};
constexpr Stuff kGreyPaint{{0.5f, 0.51f, 0.53f}, 0.7f};
constexpr Stuff kDark{{0.14f, 0.14f, 0.15f}, 0.7f};
constexpr Stuff kBareMetal{{0.72f, 0.72f, 0.74f}, 0.4f};
constexpr Stuff kSilverFoil{{0.85f, 0.85f, 0.87f}, 0.3f, 0.12f};
constexpr Stuff kGoldFoil{{0.86f, 0.62f, 0.24f}, 0.3f, 0.3f};
constexpr Stuff kBlueCells{{0.1f, 0.13f, 0.32f}, 0.55f};
constexpr Stuff kBlanket{{0.8f, 0.52f, 0.25f}, 0.6f};
constexpr Stuff kOldCells{{0.2f, 0.17f, 0.25f}, 0.54f};

// A hull with narrower ends, and the rings that hold it.
void Hull(Workshop& craft, const Vector3& from, const Vector3& to, float radius, const Stuff& stuff) {
    // The two ends must differ, as the length is a divisor.
    const float length = Length(to - from);
    const Vector3 way = (to - from) / length;
    // The narrow ends take at most a quarter of the length each, so half is left for the full
    // radius. A hull of length 7.2 and radius 2.25 gets ends of 0.9.
    const float end = std::min(radius * 0.4f, length / 4);
    craft.Cone(from, from + way * end, radius * 0.6f, radius, stuff, 20);
    craft.Cone(from + way * end, to - way * end, radius, radius, stuff, 20);
    craft.Cone(to - way * end, to, radius, radius * 0.6f, stuff, 20);
    // At least 1, since the loop divides by it. A hull of length 3 thus still gets a ring at each
    // end of its straight part.
    const auto rings = std::max(static_cast<int>(length / 4), 1);
    for (int i = 0; i <= rings; ++i) {
        const float at = end + (length - 2 * end) * static_cast<float>(i) / static_cast<float>(rings);
        craft.Cone(from + way * (at - 0.08f), from + way * (at + 0.08f), radius * 1.03f, radius * 1.03f, kGreyPaint,
                   20);
    }
}

// Cells on a thin sheet, from the origin along z. Their fronts look up.
void Sheet(Workshop& craft, float width, float length, int panels, const Stuff& cells, const Stuff& back) {
    craft.Box({0, 0, length / 2}, {width, 0.04f, length}, back);
    const float step = length / static_cast<float>(panels);
    for (int i = 0; i < panels; ++i) {
        const float middle = step * (static_cast<float>(i) + 0.5f);
        // The cells reach from 0.015 to 0.065 in height, and the sheet ends at 0.02. So they stand
        // out at the front and stay hidden at the back. A tenth of each step is left as a gap.
        craft.Box({0, 0.04f, middle}, {width * 0.95f, 0.05f, step * 0.9f}, cells);
    }
}

// A ship at its port: a round cabin between the port and the engine, with two small wings.
void Ship(Workshop& craft, const Vector3& port, const Quaternion& away) {
    constexpr Stuff kOlive{{0.42f, 0.42f, 0.36f}, 0.8f};
    craft.At(port, away, [&] {
        // The outline as pairs of radius and height, from the port at 0 to the engine at 7. It
        // starts and ends at radius 0, which closes the body.
        craft.Lathe({{0, 0},
                     {0.6f, 0},
                     {0.7f, 0.4f},
                     {1.1f, 1},
                     {1.1f, 1.9f},
                     {0.7f, 2.6f},
                     {0.8f, 2.7f},
                     {1.1f, 3.6f},
                     {1.1f, 4.6f},
                     {1.36f, 5},
                     {1.36f, 7},
                     {0, 7}},
                    kOlive, 20);
        for (const float side : {0.0f, 180.0f}) {
            craft.At({0, 5.6f, 0}, Quaternion::Euler(0, side, 0) * Quaternion::Euler(0, 0, 0), [&] {
                // Starts just outside the hull, which has a radius of 1.36 at this height.
                craft.At({0, 0, 1.4f}, {}, [&] { Sheet(craft, 1.3f, 3.8f, 4, kBlueCells, kGreyPaint); });
            });
        }
    });
}

// --- The space station

// A square frame of rods along x.
void Truss(Workshop& craft, float from, float to) {
    constexpr float kBay = 4.4f;
    // Rounded to whole bays, which are then stretched to fit: 86 metres make 20 bays of 4.3. The
    // truss must be long enough for at least one.
    const int bays = static_cast<int>(std::lround((to - from) / kBay));
    const float step = (to - from) / static_cast<float>(bays);
    // The first number goes to y and the second to z, as x runs along the truss.
    const Vector2 corners[] = {{1.7f, 2}, {1.7f, -2}, {-1.7f, -2}, {-1.7f, 2}};
    for (int side = 0; side < 4; ++side) {
        const Vector2 a = corners[side];
        const Vector2 b = corners[(side + 1) % 4];
        craft.Rod({from, a.x, a.y}, {to, a.x, a.y}, 0.16f, kBareMetal, 5);
        // One frame more than there are bays, so that both ends are closed. The slanting rod leads
        // to the next frame, and the last frame has none.
        for (int bay = 0; bay <= bays; ++bay) {
            const float x = from + step * static_cast<float>(bay);
            craft.Rod({x, a.x, a.y}, {x, b.x, b.y}, 0.11f, kBareMetal, 4);
            if (bay < bays) craft.Rod({x, a.x, a.y}, {x + step, b.x, b.y}, 0.09f, kBareMetal, 4);
        }
    }
    // What is carried inside.
    for (int bay = 0; bay < bays; ++bay) {
        // The remainders by 2, 3 and 4 mix sizes, places and colours, so the pattern repeats only
        // after 12 bays.
        const float x = from + step * (static_cast<float>(bay) + 0.5f);
        const float size = bay % 3 == 1 ? 0.9f : 0.7f;
        craft.Box({x, bay % 2 == 0 ? 0.3f : -0.4f, bay % 3 == 0 ? 0.5f : -0.3f}, {step * size, 2.1f, 2.5f},
                  bay % 4 == 2 ? kGreyPaint : kCloth);
    }
}

// Two sheets on both sides of a mast.
void PowerWing(Workshop& craft) {
    constexpr float kLength = 33;
    // Each sheet is 4.7 wide with its middle 3.1 from the mast, which leaves 0.75 free on each
    // side. The mast ends where the sheets do, at 36.
    craft.Rod({0, 0, 0}, {0, 0, 3 + kLength}, 0.25f, kBlanket, 6);
    for (const float side : {-1.0f, 1.0f}) {
        craft.Box({3.1f * side, 0, 2.8f}, {4.9f, 0.5f, 0.4f}, kPaint);
        craft.Box({3.1f * side, 0, 3.2f + kLength}, {4.9f, 0.4f, 0.3f}, kPaint);
        craft.At({3.1f * side, 0, 3}, {}, [&] { Sheet(craft, 4.7f, kLength, 16, kOldCells, kBlanket); });
    }
}

// White panels side by side, along z.
void Radiator(Workshop& craft, float width, float length, int panels) {
    const float step = length / static_cast<float>(panels);
    for (int i = 0; i < panels; ++i) {
        // Neighbours lean to opposite sides, like a folded screen. Each panel turns about its own
        // middle, so the row stays straight.
        const float lean = i % 2 == 0 ? 7 : -7;
        craft.At({0, 0, step * (static_cast<float>(i) + 0.5f)}, Quaternion::Euler(lean, 0, 0), [&] {
            craft.Box({0, 0, 0}, {width, 0.1f, step * 0.96f}, kPaint);
        });
    }
}

// The truss lies across the way with its middle at the origin, and carries the wings and the
// radiators. The cabins hang below it in a frame of their own.
void BuildStation(Workshop& craft) {
    Truss(craft, -43, 43);
    for (const float side : {-1.0f, 1.0f}) {
        for (const float x : {34.0f, 48.5f}) {
            craft.Rod({43 * side, 0, 0}, {49 * side, 0, 0}, 0.7f, kBareMetal, 8);
            craft.Box({x * side, 0, 0}, {3.6f, 3, 3}, kCloth);
            // Two places on each side with a wing ahead and one behind make eight wings in all.
            for (const float ahead : {0.0f, 180.0f}) {
                // The sign changes along with the half turn, so that the two wings lie in one line
                // through the truss and don't form a V.
                const float lean = ahead == 0 ? -14 : 14;
                craft.At({x * side, 0, 0}, Quaternion::Euler(lean, ahead, 0), [&] { PowerWing(craft); });
            }
        }
        // Turned by 90 degrees, z leads down, so these hang towards the Earth.
        craft.At({41 * side, -1.8f, 0}, Quaternion::Euler(90, 0, 0), [&] { Radiator(craft, 3.2f, 12, 6); });
        // The rows are 3.6 apart and 3.3 wide, which leaves a gap of 0.3. The half turn leads them
        // to the stern.
        for (const float x : {9.5f, 13.1f, 16.7f}) {
            craft.At({x * side, -1.2f, -2.2f}, Quaternion::Euler(16, 180, 0), [&] { Radiator(craft, 3.3f, 22, 8); });
        }
    }

    // Along the way, from the bow to the stern.
    constexpr float kDeck = -4.6f;
    craft.At({0, kDeck, 0}, {}, [&] {
        // Joins the cabins to the truss: it reaches from 1.8 to 3, while the hull below ends at
        // 2.2 and the truss begins at 2.9 in this frame.
        craft.Box({0, 2.4f, 1}, {3, 1.2f, 3}, kGreyPaint);
        Hull(craft, {0, 0, 6.6f}, {0, 0, 13.8f}, 2.25f, kPaint);
        Hull(craft, {0, 0, -2}, {0, 0, 6.5f}, 2.2f, kPaint);
        Hull(craft, {0, 0, -7.6f}, {0, 0, -2.1f}, 2.25f, kPaint);
        craft.Cone({0, 0, -9.4f}, {0, 0, -7.6f}, 0.8f, 1.1f, kDark, 16);
        Hull(craft, {0, 0, -21.8f}, {0, 0, -9.4f}, 2.05f, kCloth);
        Hull(craft, {0, 0, -29}, {0, 0, -21.9f}, 1.45f, kCloth);
        Hull(craft, {0, 0, -35}, {0, 0, -28.6f}, 2.1f, kCloth);
        // Hulls at the side begin at 2.2, just inside the radius of 2.25 of the hull that they
        // leave, so no gap shows. Keep that overlap when a radius changes.
        Hull(craft, {2.2f, 0, 10.4f}, {9.1f, 0, 10.4f}, 2.25f, kPaint);
        Hull(craft, {-2.2f, 0, 10.4f}, {-13.4f, 0, 10.4f}, 2.2f, kPaint);
        // Stands on top of the hull at the left, whose radius is 2.2 as well.
        Hull(craft, {-9.6f, 2.2f, 10.4f}, {-9.6f, 6.2f, 10.4f}, 2.2f, kPaint);
        craft.Box({-16.6f, -0.6f, 10.4f}, {5.4f, 2.4f, 4.8f}, kCloth);
        craft.Box({-16.6f, 1, 9.4f}, {1.4f, 1.6f, 1.8f}, kGoldFoil);
        Hull(craft, {-2.2f, 0, -4.8f}, {-8.9f, 0, -4.8f}, 2.25f, kPaint);
        craft.Cone({-6.2f, -2, -4.8f}, {-6.2f, -3.5f, -4.8f}, 1.45f, 0.8f, kDark, 7);
        Hull(craft, {2.2f, 0, -4.8f}, {7.6f, 0, -4.8f}, 1.7f, kCloth);
        Hull(craft, {0, -2, -24}, {0, -14.6f, -24}, 2.05f, kCloth);
        Hull(craft, {0, -2, -12}, {0, -7.6f, -12}, 1.2f, kCloth);
        Hull(craft, {0, 1.4f, -23.5f}, {0, 5.4f, -23.5f}, 1.25f, kCloth);
        for (const float side : {0.0f, 180.0f}) {
            craft.At({0, -9, -24}, Quaternion::Euler(0, 90 + side, 0) * Quaternion::Euler(0, 0, 30), [&] {
                craft.At({0, 0, 2}, {}, [&] { Sheet(craft, 2.6f, 10, 8, kBlueCells, kGreyPaint); });
            });
            craft.At({0, 0, -31.5f}, Quaternion::Euler(0, 90 + side, 0), [&] {
                craft.At({0, 0, 2}, {}, [&] { Sheet(craft, 3.1f, 11.5f, 8, kBlueCells, kGreyPaint); });
            });
        }
        // The port is the end of the last hull at the stern, and that of the next ship the lower
        // end of the hull that hangs at -12. If one of these hulls is moved, its ship has to
        // follow.
        Ship(craft, {0, 0, -35}, Quaternion::Euler(-90, 0, 0));
        Ship(craft, {0, -7.6f, -12}, Quaternion::Euler(180, 60, 0));

        // A visitor at the bow: a white cone on a round trunk.
        craft.At({0, 0, 13.8f}, Quaternion::Euler(90, 0, 0), [&] {
            craft.Cone({0, 0, 0}, {0, 1.6f, 0}, 1, 0.75f, kDark, 16);
            craft.Lathe({{0, 1.6f}, {0.8f, 1.6f}, {1.3f, 2.4f}, {2, 5.6f}, {0, 5.6f}}, kPaint, 24);
            craft.Lathe({{0, 5.7f}, {1.95f, 5.7f}, {1.95f, 9.2f}, {0, 9.2f}}, kGreyPaint, 24);
        });
    });

    // The arm that builds and catches, folded over the truss.
    const Vector3 arm[] = {{4, 1.9f, 2.2f}, {5.5f, 7.6f, 5.5f}, {-1.5f, 5, 8.5f}};
    craft.Rod(arm[0], arm[1], 0.24f, kPaint, 8);
    craft.Rod(arm[1], arm[2], 0.24f, kPaint, 8);
    craft.Box(arm[1], {0.8f, 0.8f, 0.8f}, kGreyPaint);
    craft.Box(arm[2], {0.7f, 0.7f, 0.9f}, kGreyPaint);
}

// --- Others

// A bright tube with its lid open, between two wings.
void BuildTelescope(Workshop& craft) {
    // All is built upright around y and then leant as a whole.
    craft.At({0, 0, 0}, Quaternion::Euler(35, 20, 0), [&] {
        craft.Cone({0, -6.6f, 0}, {0, -2.6f, 0}, 2.1f, 2.1f, kSilverFoil, 32);
        craft.Cone({0, -6.8f, 0}, {0, -6.6f, 0}, 1.9f, 2.05f, kGreyPaint, 32);
        craft.Cone({0, -2.6f, 0}, {0, -2.3f, 0}, 2.1f, 1.55f, kGreyPaint, 32);
        // Goes down the axis, out along the floor, up the outside, over the rim and back down
        // inside. So the wall is 0.1 thick, and the mouth lies 0.8 below the rim.
        craft.Lathe({{0, 5.6f}, {0, -2.3f}, {1.52f, -2.3f}, {1.52f, 6.4f}, {1.42f, 6.4f}, {1.42f, 5.6f}, {0, 5.6f}},
                    kSilverFoil, 32);
        // Slightly above the floor of the mouth, as two faces at the same height would flicker.
        craft.Cone({0, 5.6f, 0}, {0, 5.65f, 0}, 1.4f, 1.4f, kDark, 32);
        for (const float ring : {-0.4f, 1.6f, 3.6f, 6.3f}) {
            craft.Cone({0, ring, 0}, {0, ring + 0.12f, 0}, 1.58f, 1.58f, kBareMetal, 32);
        }
        // The frame sits at the hinge on the rim. Without the turn the lid would lie over the
        // mouth, with its middle at z 0.1; at 105 degrees it stands open past the upright.
        craft.At({0, 6.4f, -1.5f}, Quaternion::Euler(-105, 0, 0), [&] {
            craft.Cone({0, 0, 1.6f}, {0, 0.12f, 1.6f}, 1.6f, 1.6f, kSilverFoil, 32);
        });
        for (const float side : {0.0f, 180.0f}) {
            craft.At({0, 0.4f, 0}, Quaternion::Euler(0, 90 + side, 0), [&] {
                craft.Rod({0, 0, 1.4f}, {0, 0, 3}, 0.1f, kBareMetal);
                // Stands the sheet on its edge, with its width along the tube. The sign differs
                // because the wings lead to opposite sides, and so both fronts look the same way.
                craft.At({0, 0, 2.6f}, Quaternion::Euler(0, 0, side == 0 ? -90.0f : 90.0f), [&] {
                    craft.Rod({0, 0, 0}, {0, 0, 2.8f}, 0.07f, kBareMetal);
                    Sheet(craft, 7.1f, 2.6f, 5, kBlueCells, kGreyPaint);
                });
            });
            // The two dishes use the sides that the wings leave free, as there is no turn by 90
            // degrees here.
            craft.At({0, 1, 0}, Quaternion::Euler(0, side, 0), [&] {
                craft.Rod({0, 0, 1.5f}, {0, 0, 3.3f}, 0.05f, kBareMetal);
                craft.At({0, 0, 3.5f}, Quaternion::Euler(90, 0, 0),
                         [&] { craft.Dish(0.65f, 0.18f, kPaint, kGreyPaint); });
            });
        }
    });
}

// Tells receivers on the ground where they are: aerials that look down, and two long wings.
void BuildNavigator(Workshop& craft) {
    craft.Box({0, 0, 0}, {2.3f, 2, 2.2f}, kGoldFoil);
    craft.Box({0, -1.05f, 0}, {2.5f, 0.12f, 2.4f}, kPaint);
    craft.Box({0, 1.05f, 0}, {2.1f, 0.1f, 2}, kSilverFoil);
    craft.Cone({0, 1.1f, 0}, {0, 1.7f, 0}, 0.2f, 0.4f, kDark, 16);
    for (int i = 0; i < 12; ++i) {
        const float away = i < 4 ? 0.36f : 0.9f;
        // The first four stand at 45, 135, 225 and 315 degrees on the inner circle. The other
        // eight follow every 45 degrees on the outer one, starting at 180.
        const float angle = static_cast<float>(i < 4 ? 2 * i + 1 : i) * std::numbers::pi_v<float> / 4;
        const Vector3 foot{away * std::cos(angle), -1.1f, away * std::sin(angle)};
        // The foot lies within the lower plate, and the aerial leads down from there.
        craft.Cone(foot, foot - Vector3{0, 0.9f, 0}, 0.12f, 0.1f, kCloth, 10);
    }
    for (const float side : {0.0f, 180.0f}) {
        // The roll comes first, around the wing's own length, and then the turn to its side. With
        // opposite signs both wings tilt to the same light.
        craft.At({0, 0.1f, 0}, Quaternion::Euler(0, 90 + side, 0) * Quaternion::Euler(0, 0, side == 0 ? 28.0f : -28.0f),
                 [&] {
                     craft.Rod({0, 0, 1}, {0, 0, 2.4f}, 0.08f, kBareMetal);
                     for (int i = 0; i < 3; ++i) {
                         // Sheets of 2.2 at steps of 2.3 leave a gap of 0.1. The last one ends at
                         // 9.1, within the scale of 10 in the table.
                         craft.At({0, 0, 2.3f + 2.3f * static_cast<float>(i)}, {},
                                  [&] { Sheet(craft, 2.3f, 2.2f, 4, kBlueCells, kGreyPaint); });
                     }
                 });
    }
}

// What is left of a rocket.
void BuildStage(Workshop& craft) {
    craft.At({0, 0, 0}, Quaternion::Euler(62, 25, 0), [&] {
        craft.Lathe({{0, -4}, {1.75f, -4}, {1.95f, -3.4f}, {1.95f, 3.6f}, {1.6f, 4.2f}, {0, 4.4f}}, kPaint, 32);
        // A little wider than the tank's radius of 1.95, so that the bands stand out.
        for (const float ring : {-3.2f, -0.4f, 3.2f}) {
            craft.Cone({0, ring, 0}, {0, ring + 0.3f, 0}, 1.99f, 1.99f, kGreyPaint, 32);
        }
        // The bell is hollow: the outline goes down the outside to 1.05 and returns inside from 1,
        // so there is a thin wall to look into.
        craft.Lathe({{0, -4.4f}, {0.3f, -4.4f}, {1.05f, -6}, {1, -6}, {0.25f, -4.5f}, {0, -4.5f}}, kDark, 24);
        // Reaches from inside the bell into the tank, whose bottom is at -4, and so holds the two
        // together.
        craft.Cone({0, -4.5f, 0}, {0, -3.9f, 0}, 0.35f, 0.8f, kBareMetal, 16);
    });
}

// Three long hulls in the shape of a T, with wings at the ends of two.
void BuildThreeHulls(Workshop& craft) {
    Hull(craft, {0, 0, -1.4f}, {0, 0, 1.6f}, 1.5f, kPaint);
    Hull(craft, {0, 0, -9}, {0, 0, -1.6f}, 1.4f, kPaint);
    Hull(craft, {0, 0, -15.4f}, {0, 0, -8.7f}, 2.1f, kPaint);
    // The half turn gives the same arm on the other side. All inside is measured along the arm,
    // from the middle of the craft.
    for (const float side : {0.0f, 180.0f}) {
        craft.At({0, 0, 0}, Quaternion::Euler(0, 90 + side, 0), [&] {
            Hull(craft, {0, 0, 1.6f}, {0, 0, 11}, 2.1f, kPaint);
            Hull(craft, {0, 0, 11}, {0, 0, 17}, 1.5f, kPaint);
            craft.Rod({0, 0, 17}, {0, 0, 19.5f}, 0.4f, kBareMetal, 8);
            for (const float turn : {90.0f, 270.0f}) {
                // As at the station, the lean changes its sign with the turn, which keeps the two
                // wings at an arm's end in one line.
                craft.At({0, 0, 19}, Quaternion::Euler(turn == 90 ? -20.0f : 20.0f, turn, 0), [&] {
                    craft.Rod({0, 0, 0}, {0, 0, 26}, 0.16f, kBareMetal);
                    // Begins at 1.4 and is 24.6 long, so it ends with its mast at 26.
                    craft.At({0, 0, 1.4f}, {}, [&] { Sheet(craft, 4.2f, 24.6f, 14, kBlueCells, kBlanket); });
                });
            }
        });
        craft.At({0, 0, -13}, Quaternion::Euler(0, 90 + side, 0), [&] {
            craft.At({0, 0, 2.2f}, {}, [&] { Sheet(craft, 2.7f, 10.5f, 8, kBlueCells, kBlanket); });
        });
    }
    // Both ports are ends of the hulls above. At the bow y is turned ahead, and at the stern back,
    // so that the ships lead away from the craft.
    Ship(craft, {0, 0, 1.6f}, Quaternion::Euler(90, 0, 0));
    Ship(craft, {0, 0, -15.4f}, Quaternion::Euler(-90, 0, 0));
}

}  // namespace

void PackSatellites(const WriteModel& write) {
    const struct {
        const char* name;
        void (*build)(Workshop&);
        float radius;
    } all[] = {{"Station", BuildStation, 55},
               {"Telescope", BuildTelescope, 9},
               {"ThreeHulls", BuildThreeHulls, 34},
               {"Stage", BuildStage, 8},
               {"Default", BuildNavigator, 10}};
    // The surface that shows them turns them by 90 radians.
    const auto turnBack = Quaternion::AngleAxis(-90 * 180 / std::numbers::pi_v<float>, {0, 1, 0});
    for (const auto& [name, build, radius] : all) {
        // A new workshop each time, so nothing of one craft gets into the next.
        Workshop craft;
        // In degrees this is about -5157, which comes to the same as -116.6. The whole craft is
        // built inside this frame, so the build functions need not know of it.
        craft.At({0, 0, 0}, turnBack, [&] { build(craft); });
        const auto mesh = craft.Finish();
        std::vector<Vector3> places = mesh->Positions();
        // Metres become parts of the radius. Normals can stay, as the scale is the same along all
        // axes. The radius is a scale and not a strict bound: the station's outer masts end about
        // 60 metres from its middle, which gives 1.1.
        for (Vector3& place : places) place = place / radius;
        mesh->SetPositions(places);
        WriteCraft(write, "Satellites/" + std::string(name), *mesh);
    }
}
