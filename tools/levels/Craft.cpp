/*
 * Builds nine models of craft from plain solids and writes them out. PackCraft goes down a table:
 * a builder fills a fresh Workshop, Finish makes one mesh of it, and WriteCraft hands that on with
 * a short description for the folders listed. Shapes added inside the function given to At are
 * placed in its shifted and turned frame, and frames nest. So Wing and Lattice are written once
 * along x from the origin and then set where a craft needs them. Lander, module and rover stand on
 * kGround, and a builder that shifts its frame must take that shift back out.
 */
#include "tools/levels/Craft.h"

#include <cmath>
#include <numbers>

#include "engine/assets/MeshFile.h"
#include "tools/levels/Workshop.h"

// In a model y leads away from the body below, and z ahead. All of it is within a sphere of radius 1.

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr Stuff kGold{{0.86f, 0.62f, 0.24f}, 0.3f, 0.35f};
constexpr Stuff kDarkFoil{{0.2f, 0.19f, 0.2f}, 0.32f, 0.35f};
constexpr Stuff kSilver{{0.8f, 0.8f, 0.82f}, 0.34f, 0.15f};
constexpr Stuff kMetal{{0.62f, 0.62f, 0.64f}, 0.42f};
constexpr Stuff kWhite{{0.93f, 0.92f, 0.89f}, 0.8f};
constexpr Stuff kGrey{{0.5f, 0.5f, 0.52f}, 0.8f};
constexpr Stuff kBlack{{0.12f, 0.12f, 0.13f}, 0.7f};
constexpr Stuff kCells{{0.1f, 0.14f, 0.34f}, 0.56f};
constexpr Stuff kTyre{{0.36f, 0.35f, 0.35f}, 0.46f};

// Corners on a circle, with first in degrees. The second coordinate serves as z in the models.
// Eight corners from 22.5 degrees put flat sides, not corners, on the x and z axes; with radius
// 0.3 those sides lie 0.3 * cos 22.5 = 0.277 from the middle.
std::vector<Vector2> Polygon(int corners, float radius, float first = 0) {
    std::vector<Vector2> all;
    for (int i = 0; i < corners; ++i) {
        const float angle =
            (first + 360.0f * static_cast<float>(i) / static_cast<float>(corners)) * std::numbers::pi_v<float> / 180;
        all.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    return all;
}

// Repeats a part at even turns about the y axis, so add describes it once, pointing along x. It
// gets the number of the copy, by which one copy can differ from the rest.
template <class F>
void Around(Workshop& craft, int count, float first, const F& add) {
    for (int i = 0; i < count; ++i) {
        craft.At({0, 0, 0}, Quaternion::Euler(0, first + 360.0f * static_cast<float>(i) / static_cast<float>(count), 0),
                 [&] { add(i); });
    }
}

// Along x from the origin, its cells towards y.
void Wing(Workshop& craft, float from, float length, float width, int panels) {
    // The panels fill the span from "from" to "from + length", and the rod bridges the part before
    // it. The tip is thus at the sum of both, which has to fit into the sphere together with the
    // place of the wing.
    const float step = length / static_cast<float>(panels);
    craft.Rod({0, 0, 0}, {from, 0, 0}, 0.012f, kMetal);
    for (int i = 0; i < panels; ++i) {
        const float middle = from + step * (static_cast<float>(i) + 0.5f);
        // Taking 0.96 of the step leaves a gap between neighbouring panels.
        craft.Box({middle, 0, 0}, {step * 0.96f, 0.008f, width}, kWhite);
        for (int row = 0; row < 4; ++row) {
            for (int column = 0; column < 3; ++column) {
                const float x = middle + step * 0.3f * static_cast<float>(column - 1);
                const float z = width * 0.235f * (static_cast<float>(row) - 1.5f);
                // The cells reach from 0.003 to 0.009 in height and the panel ends at 0.004, so
                // they sit a little sunk in it and no two faces share a plane.
                craft.Box({x, 0.006f, z}, {step * 0.28f, 0.006f, width * 0.215f}, kCells);
            }
        }
    }
}

// A light mast of three rods and the rungs between them, along x.
void Lattice(Workshop& craft, float length, float radius) {
    constexpr int kRungs = 16;
    const auto corner = [&](int i, float x) {
        // The remainder makes corner 3 the same as corner 0, so the third side closes back to the
        // first rod.
        const float angle = static_cast<float>(i % 3) * 2 * std::numbers::pi_v<float> / 3;
        return Vector3{x, radius * std::cos(angle), radius * std::sin(angle)};
    };
    for (int i = 0; i < 3; ++i) {
        craft.Rod(corner(i, 0), corner(i, length), 0.004f, kSilver, 4);
        for (int rung = 0; rung < kRungs; ++rung) {
            const float x = length * static_cast<float>(rung) / kRungs;
            // A rung starts on one rod and ends on the next, one sixteenth of the length further
            // on, so the rungs slant, and the last one ends exactly at the tip.
            craft.Rod(corner(i, x), corner(i + 1, x + length / kRungs), 0.0025f, kSilver, 3);
        }
    }
}

// --- In space

// A dish that looks home, a long mast, and power far from the instruments.
void BuildProbe(Workshop& craft) {
    // The frame has its origin at the bottom of the dish, so the feed above it and the cone below
    // are measured from there.
    craft.At({0, 0.1f, 0}, {}, [&] {
        craft.Dish(0.34f, 0.1f, kWhite, kWhite);
        for (const Vector2& foot : Polygon(3, 0.16f)) craft.Rod({foot.x, 0.02f, foot.y}, {0, 0.2f, 0}, 0.006f, kWhite);
        craft.Cone({0, 0.19f, 0}, {0, 0.22f, 0}, 0.05f, 0.035f, kWhite);
        craft.Cone({0, 0, 0}, {0, 0.08f, 0}, 0.045f, 0.03f, kWhite);
    });
    craft.Plate(Polygon(10, 0.17f), 0.1f, kDarkFoil);
    // Narrower but thicker than the plate before, 0.14 against 0.1, so it stands out of it as a
    // step. Equal thickness would lay the faces in one plane.
    craft.Plate(Polygon(10, 0.15f), 0.14f, kGrey);
    for (const Vector2& foot : Polygon(5, 0.13f))
        craft.Rod({foot.x, 0, foot.y}, {foot.x, 0.13f, foot.y}, 0.008f, kMetal);
    // Ten corners from 0 degrees put a flat side towards z, 0.17 * cos 18 = 0.162 from the middle.
    // The disc at 0.172 therefore lies just outside it; the quarter turn lays its axis along z.
    craft.At({0, 0, 0.172f}, Quaternion::Euler(90, 0, 0), [&] {
        craft.Cone({0, 0, 0}, {0, 0.008f, 0}, 0.042f, 0.042f, kGold);
    });

    // The mast lies along x in its own frame, so the boxes at its tip and near its middle follow
    // when the turn is changed.
    craft.At({0.1f, -0.02f, 0.1f}, Quaternion::Euler(0, -28, -12), [&] {
        Lattice(craft, 0.86f, 0.022f);
        craft.Box({0.86f, 0, 0}, {0.04f, 0.03f, 0.03f}, kWhite);
        craft.Box({0.45f, 0, 0}, {0.04f, 0.03f, 0.03f}, kWhite);
    });
    craft.At({-0.15f, 0, 0}, Quaternion::Euler(0, 180, -14), [&] {
        craft.Rod({0, 0, 0}, {0.18f, 0, 0}, 0.012f, kMetal);
        for (int i = 0; i < 3; ++i) {
            // Cylinders of 0.1 at a spacing of 0.12 leave gaps of 0.02; the first begins where the
            // rod ends.
            const float x = 0.18f + 0.12f * static_cast<float>(i);
            craft.Cone({x, 0, 0}, {x + 0.1f, 0, 0}, 0.038f, 0.038f, kBlack, 16);
            for (int fin = 0; fin < 6; ++fin) {
                // Turning about x sets the six fins around the cylinder. They reach from 0.03 to
                // 0.06 off its axis, and with its radius of 0.038 their roots are buried and leave
                // no slit.
                craft.At({x + 0.05f, 0, 0}, Quaternion::Euler(60.0f * static_cast<float>(fin), 0, 0), [&] {
                    craft.Box({0, 0.045f, 0}, {0.09f, 0.03f, 0.005f}, kBlack);
                });
            }
        }
    });
    craft.At({0.14f, -0.02f, -0.04f}, Quaternion::Euler(0, 16, 0), [&] {
        craft.Rod({0, 0, 0}, {0.36f, 0, 0}, 0.012f, kMetal);
        craft.Rod({0, -0.06f, 0}, {0.36f, 0, 0}, 0.006f, kMetal);
        craft.Box({0.2f, 0.04f, 0}, {0.05f, 0.05f, 0.05f}, kDarkFoil);
        craft.Box({0.4f, 0, 0}, {0.08f, 0.1f, 0.09f}, kDarkFoil);
        craft.Cone({0.41f, -0.03f, 0}, {0.41f, -0.03f, 0.14f}, 0.022f, 0.026f, kWhite, 16);
        craft.Cone({0.41f, 0.035f, 0}, {0.41f, 0.035f, 0.11f}, 0.016f, 0.018f, kBlack, 16);
    });
    for (const float side : {-1.0f, 1.0f}) {
        craft.Rod({0.05f * side, -0.06f, -0.12f}, {0.5f * side, -0.36f, -0.62f}, 0.0035f, kMetal, 4);
    }
}

// Two wide wings, a dish on an arm, and eyes that look down.
void BuildOrbiter(Workshop& craft) {
    craft.Box({0, 0, 0}, {0.22f, 0.32f, 0.22f}, kGold);
    // The lids reach from 0.155 to 0.175 and the body ends at 0.16, so they overlap it and cover
    // its rim.
    craft.Box({0, 0.165f, 0}, {0.24f, 0.02f, 0.24f}, kGrey);
    craft.Box({0, -0.165f, 0}, {0.24f, 0.02f, 0.24f}, kGrey);
    craft.Cone({0.02f, -0.17f, 0.03f}, {0.02f, -0.34f, 0.03f}, 0.07f, 0.075f, kDarkFoil);
    craft.Cone({-0.07f, -0.17f, -0.06f}, {-0.07f, -0.25f, -0.06f}, 0.03f, 0.035f, kWhite, 16);
    craft.Box({0.08f, -0.2f, -0.07f}, {0.05f, 0.06f, 0.05f}, kBlack);
    for (const float side : {0.0f, 180.0f}) {
        // The tilt is about the wing's own x and comes before the half turn, which reverses that
        // axis. Hence the opposite signs: both wings end up tilted the same way about the body,
        // with their cells still on the upper side.
        craft.At({side == 0 ? 0.11f : -0.11f, 0.05f, 0},
                 Quaternion::Euler(0, side, 0) * Quaternion::Euler(side == 0 ? -24.0f : 24.0f, 0, 0),
                 [&] { Wing(craft, 0.09f, 0.74f, 0.34f, 3); });
    }
    craft.Rod({0, 0.17f, 0}, {0, 0.3f, -0.06f}, 0.016f, kMetal);
    // Dish, struts and feed share this frame, so the dish can be pointed elsewhere by this one
    // turn.
    craft.At({0, 0.33f, -0.08f}, Quaternion::Euler(-38, 24, 0), [&] {
        craft.Dish(0.26f, 0.075f, kWhite, kGrey);
        for (const Vector2& foot : Polygon(3, 0.13f)) craft.Rod({foot.x, 0.02f, foot.y}, {0, 0.16f, 0}, 0.005f, kWhite);
        craft.Cone({0, 0.15f, 0}, {0, 0.175f, 0}, 0.03f, 0.022f, kWhite, 16);
    });
    craft.Rod({0, -0.1f, 0.11f}, {0, -0.13f, 0.6f}, 0.005f, kMetal, 4);
}

// Three wings that spin about a body with six sides.
void BuildSpinner(Workshop& craft) {
    craft.Plate(Polygon(6, 0.17f), 0.14f, kGold);
    craft.Plate(Polygon(6, 0.14f), 0.2f, kGrey);
    craft.At({0, 0.1f, 0}, {}, [&] { craft.Dish(0.14f, 0.035f, kWhite, kWhite); });
    craft.Cone({0, 0.1f, 0}, {0, 0.18f, 0}, 0.02f, 0.012f, kWhite, 16);
    // The first wing is 0.08 shorter and ends at 0.2 + 0.68 = 0.88, which makes room for the box
    // at its tip.
    Around(craft, 3, 30, [&](int i) { Wing(craft, 0.2f, i == 0 ? 0.68f : 0.76f, 0.22f, 4); });
    // The turn of 30 degrees must equal the one given to Around above, or the box leaves its wing.
    // It reaches from 0.88 to 0.98, just within the sphere.
    craft.At({0, 0, 0}, Quaternion::Euler(0, 30, 0), [&] { craft.Box({0.93f, 0, 0}, {0.1f, 0.02f, 0.06f}, kWhite); });
}

// Nobody knows who made it.
void BuildSaucer(Workshop& craft) {
    // Points are radius and height, from the lowest up. Radius 0 at both ends closes the hull on
    // the axis.
    craft.Lathe({{0, -0.14f}, {0.3f, -0.12f}, {0.8f, -0.02f}, {0.84f, 0}, {0.8f, 0.02f}, {0.36f, 0.12f}, {0, 0.13f}},
                kSilver, 64);
    // The dome is open below. Its rim at radius 0.3 has height 0.12, where the hull is at about
    // 0.122, so the rim is hidden just under the surface.
    craft.Lathe({{0.3f, 0.12f}, {0.27f, 0.2f}, {0.19f, 0.27f}, {0.1f, 0.305f}, {0, 0.315f}}, kCells, 40);
    // At radius 0.6 the underside is at -0.06, so these lamps are sunk by 0.005 and stand out by
    // 0.02.
    Around(craft, 16, 0, [&](int) { craft.Cone({0.6f, -0.08f, 0}, {0.6f, -0.055f, 0}, 0.025f, 0.03f, kWhite, 14); });
    Around(craft, 24, 0, [&](int) {
        // This follows the upper hull between (0.36, 0.12) and (0.8, 0.02): its middle is (0.58,
        // 0.07), its slope atan(0.1 / 0.44) = 12.8 degrees, and its length 0.45, of which the
        // strip takes 0.43. A change of the hull's profile has to be carried over to here.
        craft.At({0.58f, 0.07f, 0}, Quaternion::Euler(0, 0, -12.8f), [&] {
            craft.Box({}, {0.43f, 0.006f, 0.008f}, kGrey);
        });
        craft.Cone({0.815f, -0.003f, 0}, {0.85f, -0.003f, 0}, 0.012f, 0.012f, kGold, 10);
    });
    // The legs begin at -0.1, inside the hull, whose underside is at -0.12 there, so their upper
    // ends do not show.
    Around(craft, 3, 20, [&](int) { craft.Rod({0.3f, -0.1f, 0}, {0.42f, -0.26f, 0}, 0.012f, kMetal); });
}

// What stands for all others: a box, a wing on each side and a small dish.
void BuildDefault(Workshop& craft) {
    craft.Box({0, 0, 0}, {0.26f, 0.26f, 0.3f}, kGold);
    // Narrower than the gold box in x and z but taller, so it shows as a silver step of 0.02 above
    // and below.
    craft.Box({0, 0, 0}, {0.2f, 0.3f, 0.24f}, kSilver);
    for (const float side : {0.0f, 180.0f}) {
        // With no tilt, a half turn about y is enough for the second wing, and its cells still
        // look up.
        craft.At({side == 0 ? 0.13f : -0.13f, 0, 0}, Quaternion::Euler(0, side, 0),
                 [&] { Wing(craft, 0.08f, 0.6f, 0.26f, 3); });
    }
    craft.At({0, 0.15f, 0.05f}, Quaternion::Euler(30, 0, 0), [&] {
        craft.Dish(0.15f, 0.04f, kWhite, kGrey);
        craft.Rod({0, 0, 0}, {0, 0.09f, 0}, 0.008f, kWhite);
    });
    craft.Cone({0, -0.15f, 0}, {0, -0.22f, 0}, 0.025f, 0.06f, kBlack);
}

// --- On the ground

void Foot(Workshop& craft, const Vector3& from, const Vector3& pad, const Stuff& leg) {
    // The pad's point is the middle of its underside, the place that touches the ground. The leg
    // ends 0.02 above it, at the top of the disc.
    craft.Rod(from, pad + Vector3{0, 0.02f, 0}, 0.014f, leg);
    craft.Cone(pad, pad + Vector3{0, 0.018f, 0}, 0.055f, 0.045f, kMetal, 20);
}

// Three legs under a deck, and round wings.
void BuildLander(Workshop& craft) {
    // The frame is lowered by 0.14, so the ground inside it is at kGround + 0.14. Both numbers
    // have to change together.
    craft.At({0, -0.14f, 0}, {}, [&] {
        craft.Plate(Polygon(8, 0.27f, 22.5f), 0.09f, kGold);
        craft.Plate(Polygon(8, 0.29f, 22.5f), 0.02f, kWhite);
        // Starting at 90 degrees puts one leg on the z axis and none on the x axis, where the
        // wings are.
        Around(craft, 3, 90, [&](int) {
            Foot(craft, {0.2f, 0, 0}, {0.43f, kGround + 0.14f, 0}, kMetal);
            craft.Rod({0.14f, -0.04f, 0.14f}, {0.36f, kGround + 0.22f, 0}, 0.008f, kMetal);
            craft.Rod({0.14f, -0.04f, -0.14f}, {0.36f, kGround + 0.22f, 0}, 0.008f, kMetal);
        });
        for (const float side : {-1.0f, 1.0f}) {
            craft.Rod({0.26f * side, 0.02f, 0}, {0.38f * side, 0.05f, 0}, 0.012f, kMetal);
            // With a radius of 0.27 about 0.62 the wing begins at 0.35, so the rod, which ends at
            // 0.38, reaches into it.
            craft.At({0.62f * side, 0.055f, 0}, {}, [&] {
                craft.Plate(Polygon(20, 0.27f), 0.01f, kWhite);
                for (int i = 0; i < 10; ++i) {
                    craft.At({0, 0.008f, 0}, Quaternion::Euler(0, 36.0f * static_cast<float>(i), 0), [&] {
                        // A cell is 0.07 to each side at radius 0.25, which is 15.6 degrees, while
                        // a tenth of the circle allows 18. The rest is the white line between
                        // cells.
                        craft.Plate({{0.03f, -0.004f}, {0.25f, -0.07f}, {0.25f, 0.07f}, {0.03f, 0.004f}}, 0.006f,
                                    kCells);
                    });
                }
            });
        }
        craft.Box({-0.05f, 0.09f, -0.08f}, {0.14f, 0.1f, 0.12f}, kWhite);
        craft.Cone({0.1f, 0.02f, -0.12f}, {0.1f, 0.1f, -0.12f}, 0.05f, 0.04f, kSilver);
        craft.Rod({0.03f, 0.02f, 0.12f}, {0.03f, 0.3f, 0.12f}, 0.012f, kMetal);
        craft.Box({0.03f, 0.32f, 0.13f}, {0.09f, 0.045f, 0.05f}, kWhite);
        for (const float side : {-0.025f, 0.025f}) {
            craft.Cone({0.03f + side, 0.32f, 0.155f}, {0.03f + side, 0.32f, 0.165f}, 0.014f, 0.014f, kBlack, 12);
        }
        // Shoulder, elbow and hand are shared by the two rods and the box, so the arm stays joined
        // when a point is moved.
        const Vector3 arm[] = {{-0.16f, 0.03f, 0.18f}, {-0.2f, 0.19f, 0.36f}, {-0.22f, -0.08f, 0.56f}};
        craft.Rod(arm[0], arm[1], 0.012f, kWhite);
        craft.Rod(arm[1], arm[2], 0.01f, kWhite);
        craft.Box(arm[2], {0.06f, 0.05f, 0.05f}, kMetal);
    });
}

// Eight sides and four legs in gold, and the silver cabin with its two windows above.
void BuildModule(Workshop& craft) {
    // Lowered by 0.12, so the ground is at kGround + 0.12 in here. The cabin further down has a
    // frame of its own, raised by 0.12.
    craft.At({0, -0.12f, 0}, {}, [&] {
        craft.Plate(Polygon(8, 0.3f, 22.5f), 0.2f, kGold);
        craft.Plate(Polygon(8, 0.26f, 22.5f), 0.23f, kDarkFoil);
        craft.Cone({0, -0.1f, 0}, {0, -0.22f, 0}, 0.06f, 0.11f, kBlack);
        // The legs start at 0.27, just inside the flat sides at 0.277.
        Around(craft, 4, 0, [&](int i) {
            Foot(craft, {0.27f, 0.06f, 0}, {0.56f, kGround + 0.12f, 0}, kGold);
            for (const float side : {-1.0f, 1.0f}) {
                craft.Rod({0.25f, -0.08f, 0.11f * side}, {0.47f, kGround + 0.24f, 0}, 0.009f, kGold);
                craft.Rod({0.25f, 0.08f, 0.11f * side}, {0.41f, kGround + 0.32f, 0}, 0.007f, kGold);
            }
            // Leaves the function for this leg, not the loop in Around: the ladder hangs on the
            // first leg, the one along x.
            if (i != 0) return;
            for (int rung = 0; rung < 8; ++rung) {
                // Runs from 0.12 to 0.75 of the way down, so the ladder ends above the ground.
                const float part = 0.12f + 0.09f * static_cast<float>(rung);
                const Vector3 middle{0.3f + 0.24f * part, 0.06f + (kGround + 0.06f) * part, 0};
                craft.Rod(middle + Vector3{0.02f, 0, -0.035f}, middle + Vector3{0.02f, 0, 0.035f}, 0.004f, kSilver, 4);
            }
        });
    });
    craft.At({0, 0.12f, 0}, {}, [&] {
        // A quarter turn about z lays the cabin's cylinder along x, with one end towards the side
        // of the ladder.
        craft.At({0, 0, 0}, Quaternion::Euler(0, 0, 90), [&] {
            craft.Cone({0, -0.17f, 0}, {0, 0.16f, 0}, 0.14f, 0.14f, kSilver, 10);
        });
        craft.Box({0, -0.02f, 0}, {0.24f, 0.2f, 0.3f}, kGrey);
        craft.Box({-0.02f, 0, 0.21f}, {0.14f, 0.16f, 0.12f}, kSilver);
        craft.Box({-0.02f, 0, -0.21f}, {0.14f, 0.16f, 0.12f}, kSilver);
        for (const float side : {-1.0f, 1.0f}) {
            // The windows cut through the end of the cabin at x = 0.165, on the same side as the
            // ladder.
            craft.At({0.165f, 0.035f, 0.065f * side}, Quaternion::Euler(0, 0, 0), [&] {
                craft.Box({0, 0, 0}, {0.012f, 0.05f, 0.055f}, kBlack);
            });
            for (const float ahead : {-0.12f, 0.12f}) {
                craft.Cone({ahead, 0.02f, 0.27f * side}, {ahead, 0.02f, 0.31f * side}, 0.012f, 0.025f, kMetal, 10);
            }
        }
        craft.Box({0.168f, -0.08f, 0}, {0.02f, 0.09f, 0.09f}, kWhite);
        craft.Cone({0, 0.13f, 0}, {0, 0.17f, 0}, 0.06f, 0.055f, kMetal);
        craft.Rod({-0.08f, 0.1f, 0.12f}, {-0.1f, 0.26f, 0.16f}, 0.007f, kMetal);
        craft.At({-0.1f, 0.27f, 0.16f}, Quaternion::Euler(40, 30, 0),
                 [&] { craft.Dish(0.075f, 0.02f, kWhite, kWhite); });
    });
}

// Six wheels and a mast with two eyes; its power comes from the Sun or from the box at its back.
void BuildRover(Workshop& craft, bool hasWings) {
    constexpr float kWheel = 0.1f;
    // One radius above the ground, so the tyres just touch it; the treads below reach 0.004
    // further.
    const float axle = kGround + kWheel;
    for (const float side : {-1.0f, 1.0f}) {
        const float x = 0.31f * side;
        const Vector3 wheels[] = {{x, axle, 0.36f}, {x, axle, 0}, {x, axle, -0.36f}};
        for (const Vector3& wheel : wheels) {
            const Vector3 half{0.045f, 0, 0};
            craft.Cone(wheel - half, wheel + half, kWheel, kWheel, kTyre, 28);
            // A tenth longer than the tyre, so the hub stands out on both sides and is not hidden
            // in it.
            craft.Cone(wheel - half * 1.1f, wheel + half * 1.1f, 0.035f, 0.035f, kMetal, 12);
            for (int i = 0; i < 14; ++i) {
                craft.At(wheel, Quaternion::Euler(360.0f / 14 * static_cast<float>(i), 0, 0), [&] {
                    craft.Box({0, kWheel, 0}, {0.09f, 0.008f, 0.008f}, kTyre);
                });
            }
        }
        // Moves the rod ends from x = 0.31 to 0.24, the plane of hip and knee. The tyre's inner
        // face is at 0.265 and the rods are 0.013 thick about their axis, so they pass it freely.
        const Vector3 inward{-0.07f * side, 0, 0};
        const Vector3 hip{0.24f * side, -0.13f, 0.04f};
        const Vector3 knee{0.24f * side, -0.2f, -0.19f};
        craft.Rod(wheels[0] + inward, hip, 0.013f, kMetal, 8);
        craft.Rod(hip, knee, 0.013f, kMetal, 8);
        craft.Rod(knee, wheels[1] + inward, 0.013f, kMetal, 8);
        craft.Rod(knee, wheels[2] + inward, 0.013f, kMetal, 8);
    }
    craft.Box({0, -0.13f, 0}, {0.36f, 0.14f, 0.5f}, hasWings ? kGold : kWhite);
    craft.Box({0, -0.055f, 0}, {0.4f, 0.015f, 0.54f}, kWhite);
    if (hasWings) {
        craft.Plate({{-0.24f, -0.3f}, {0.24f, -0.3f}, {0.24f, 0.18f}, {-0.24f, 0.18f}}, 0.012f, kCells);
        for (const float side : {-1.0f, 1.0f}) {
            // The factor side mirrors the plate. It begins at 0.25, which leaves a slit of 0.01 to
            // the main plate, and the one at the back keeps the same distance.
            craft.Plate({{0.25f * side, -0.26f}, {0.52f * side, -0.14f}, {0.52f * side, 0.06f}, {0.25f * side, 0.14f}},
                        0.012f, kCells);
        }
        craft.Plate({{-0.2f, -0.31f}, {-0.1f, -0.52f}, {0.1f, -0.52f}, {0.2f, -0.31f}}, 0.012f, kCells);
        for (int i = 0; i < 5; ++i) {
            const float place = 0.1f * static_cast<float>(i - 2);
            // Strips at -0.2 to 0.2 in steps of 0.1 are centred on z = -0.06, the middle of the
            // main plate between -0.3 and 0.18. They are 0.47 long on a plate of 0.48.
            craft.Box({place, 0.007f, -0.06f}, {0.005f, 0.003f, 0.47f}, kWhite);
            craft.Box({0, 0.007f, place - 0.06f}, {0.47f, 0.003f, 0.005f}, kWhite);
        }
    } else {
        craft.At({0, -0.08f, -0.3f}, Quaternion::Euler(-55, 0, 0), [&] {
            craft.Cone({0, 0, 0}, {0, 0.2f, 0}, 0.06f, 0.06f, kBlack, 16);
            // The fins begin 0.055 from the axis, inside the cylinder of 0.06, so they are joined
            // to it.
            Around(craft, 8, 0, [&](int) { craft.Box({0.08f, 0.1f, 0}, {0.05f, 0.18f, 0.006f}, kWhite); });
        });
        craft.Box({-0.08f, -0.03f, -0.08f}, {0.14f, 0.04f, 0.18f}, kGrey);
        craft.At({0.12f, 0.02f, -0.1f}, Quaternion::Euler(-20, 30, 0),
                 [&] { craft.Plate(Polygon(6, 0.07f), 0.015f, kGrey); });
        craft.Rod({0.12f, -0.05f, -0.1f}, {0.12f, 0.02f, -0.1f}, 0.01f, kMetal);
    }
    // The foot of the mast; head and eyes are given relative to it, so moving this point moves
    // them along.
    const Vector3 mast{0.13f, -0.05f, 0.21f};
    craft.Rod(mast, mast + Vector3{0, 0.34f, 0}, 0.018f, kWhite, 12);
    // The head begins at 0.33 above the foot and the mast ends at 0.34, so the two overlap.
    craft.Box(mast + Vector3{0, 0.36f, 0.01f}, {0.15f, 0.06f, 0.08f}, kWhite);
    for (const float side : {-0.045f, 0.045f}) {
        // The front of the head is 0.01 + 0.04 = 0.05 ahead of the mast, and the eyes start on
        // that face.
        const Vector3 eye = mast + Vector3{side, 0.36f, 0.05f};
        craft.Cone(eye, eye + Vector3{0, 0, 0.012f}, 0.017f, 0.017f, kBlack, 14);
    }
    const Vector3 arm[] = {{-0.1f, -0.13f, 0.26f}, {-0.13f, -0.06f, 0.44f}, {-0.13f, -0.22f, 0.56f}};
    craft.Rod(arm[0], arm[1], 0.014f, kGrey, 8);
    craft.Rod(arm[1], arm[2], 0.012f, kGrey, 8);
    craft.Cone(arm[2], arm[2] + Vector3{0, -0.03f, 0.03f}, 0.035f, 0.04f, kMetal, 12);
}

}  // namespace

// The description is named after the last part of the path: "Missions/Sun/Probe" gives
// "Probe.json". A name without a slash is used whole, as npos + 1 is 0. The mesh is called Craft
// in any model, and the text and the name of the second file must agree on that.
void WriteCraft(const WriteModel& write, const std::string& name, const Engine::Mesh& mesh) {
    write(name,
          {{name.substr(name.rfind('/') + 1) + ".json",
            R"({"builder": "Model", "meshes": ["Craft"], "parts": [{"mesh": "Craft", "shader": "Space/Craft"}]})"},
           {"Craft.mesh", Engine::EncodeMesh(mesh)}});
}

void PackCraft(const WriteModel& write) {
    // Folders end with a slash because the name is simply appended. BuildRover takes a second
    // argument, so its two forms are wrapped in lambdas to fit the common type.
    const struct {
        const char* name;
        std::function<void(Workshop&)> build;
        std::vector<std::string> folders;
    } all[] = {{"Probe", BuildProbe, {"Missions/Saturn/", "Missions/Neptune/", "Missions/Sun/"}},
               {"Orbiter", BuildOrbiter, {"Missions/Moon/", "Missions/Mars/"}},
               {"Spinner", BuildSpinner, {"Missions/Jupiter/"}},
               {"Lander", BuildLander, {"Missions/Moon/", "Missions/Mars/"}},
               {"Module", BuildModule, {"Missions/Moon/", "Missions/Earth/"}},
               {"Rover", [](Workshop& craft) { BuildRover(craft, false); }, {"Missions/Mars/"}},
               {"SolarRover", [](Workshop& craft) { BuildRover(craft, true); }, {"Missions/Moon/", "Missions/Mars/"}},
               {"Default",
                BuildDefault,
                {"Missions/Moon/", "Missions/Mars/", "Missions/Earth/", "Missions/Sun/", "Missions/Ceres/"}},
               {"Saucer", BuildSaucer, {"UFOs/"}}};
    for (const auto& [name, build, folders] : all) {
        // A new Workshop for each craft, so no shapes of the one before get into the mesh. It is
        // built once and written for each of its folders.
        Workshop craft;
        build(craft);
        const auto mesh = craft.Finish();
        for (const std::string& folder : folders) WriteCraft(write, folder + name, *mesh);
    }
}
