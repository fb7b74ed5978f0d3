/*
 * Builds a sleigh with its driver and a team of reindeer out of simple solids and hands them to
 * the writer as one mesh with a short JSON description. PackSleigh owns the Workshop and sets the
 * frame for each part, while Sleigh and Reindeer add solids in their own coordinates, with Ball
 * and Leg as helpers. Everything gathers in that one Workshop, so Finish has to come after the
 * last part.
 */
#include "tools/levels/Sleigh.h"

#include <cmath>

#include "engine/assets/MeshFile.h"
#include "tools/levels/Workshop.h"

// Here y leads up and z ahead. All of it is within a sphere of radius 1.

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;

namespace {

// First the color, then the roughness, which Workshop carries in the alpha of the color.
constexpr Stuff kRed{{0.78f, 0.08f, 0.07f}, 0.62f};
constexpr Stuff kGilt{{0.95f, 0.74f, 0.3f}, 0.35f};
constexpr Stuff kFur{{0.97f, 0.96f, 0.93f}, 0.9f};
constexpr Stuff kSkin{{0.93f, 0.7f, 0.56f}, 0.8f};
constexpr Stuff kSack{{0.45f, 0.3f, 0.17f}, 0.9f};
constexpr Stuff kCoat{{0.56f, 0.37f, 0.22f}, 0.85f};
constexpr Stuff kHorn{{0.86f, 0.74f, 0.56f}, 0.8f};
constexpr Stuff kLeather{{0.25f, 0.13f, 0.08f}, 0.6f};

// Turns half an ellipse around y. The outline runs from the lowest point to the highest because
// Lathe takes the right side of its way as the outside. Radius and height both count from the
// middle: 0.052 and 0.125 give a body 0.104 wide and 0.25 long.
void Ball(Workshop& craft, const Vector3& middle, float radius, float height, const Stuff& stuff, int sides = 16) {
    constexpr int kSteps = 8;
    std::vector<Vector2> outline;
    for (int i = 0; i <= kSteps; ++i) {
        const float angle = static_cast<float>(i) / kSteps * 3.14159265f;
        outline.push_back({radius * std::sin(angle), -height * std::cos(angle)});
    }
    craft.At(middle, {}, [&] { craft.Lathe(outline, stuff, sides); });
}

// In a gallop: two legs reach ahead, two push away.
void Leg(Workshop& craft, const Vector3& hip, const Vector3& knee, const Vector3& hoof) {
    craft.Cone(hip, knee, 0.022f, 0.012f, kCoat, 8);
    craft.Cone(knee, hoof, 0.011f, 0.008f, kCoat, 8);
    // The hoof goes on in the direction of the shin for 14 percent of its length, so a shin of
    // 0.0865 gets a hoof of about 0.012.
    craft.Cone(hoof, hoof + (hoof - knee) * 0.14f, 0.011f, 0.013f, kLeather, 8);
}

// A negative lean lifts the head. The flag changes nothing but the nose.
void Reindeer(Workshop& craft, const Vector3& place, float lean, bool leads) {
    craft.At(place, Quaternion::Euler(lean, 0, 0), [&] {
        // Ball is longest along y, so a quarter turn around x lays the body along z.
        craft.At({0, 0, 0}, Quaternion::Euler(90, 0, 0), [&] { Ball(craft, {0, 0, 0}, 0.052f, 0.125f, kCoat); });
        craft.Cone({0, 0.015f, 0.085f}, {0, 0.12f, 0.15f}, 0.034f, 0.022f, kCoat, 12);
        // More than a quarter turn, so the muzzle points ahead and a little down. Its end comes to
        // about y 0.116 and z 0.221, where the nose sits.
        craft.At({0, 0.135f, 0.175f}, Quaternion::Euler(112, 0, 0), [&] {
            Ball(craft, {0, 0, 0}, 0.024f, 0.05f, kCoat);
        });
        Ball(craft, {0, 0.118f, 0.226f}, 0.011f, 0.011f, leads ? Stuff{{1, 0.06f, 0.03f}, 0.5f} : kLeather, 10);
        Ball(craft, {0, 0.03f, -0.125f}, 0.016f, 0.024f, kFur, 10);
        craft.Cone({0, 0.028f, 0.098f}, {0, 0.04f, 0.106f}, 0.043f, 0.041f, kRed, 14);
        for (const float side : {-1.0f, 1.0f}) {
            const float ahead = 0.018f * side;  // no two legs are in step
            // On side 1 the front hoof is at z 0.243 and the hind one at -0.223; on side -1 they
            // are at 0.207 and -0.187.
            Leg(craft, {0.03f * side, -0.02f, 0.085f}, {0.032f * side, -0.075f, 0.15f + ahead},
                {0.032f * side, -0.05f + ahead, 0.225f + ahead});
            Leg(craft, {0.03f * side, -0.02f, -0.085f}, {0.032f * side, -0.085f, -0.125f - ahead},
                {0.032f * side, -0.125f, -0.205f - ahead});
            craft.Cone({0.016f * side, 0.165f, 0.155f}, {0.045f * side, 0.172f, 0.14f}, 0.009f, 0.003f, kCoat, 8);
            const Vector3 root{0.01f * side, 0.165f, 0.165f};
            const Vector3 bend{0.045f * side, 0.225f, 0.125f};
            const Vector3 tip{0.055f * side, 0.295f, 0.16f};
            // The beam of the antler goes back to the bend and then ahead to the tip. The thinner
            // points start on its center line, so no gap shows at their roots.
            craft.Cone(root, bend, 0.007f, 0.006f, kHorn, 7);
            craft.Cone(bend, tip, 0.006f, 0.003f, kHorn, 7);
            craft.Cone(bend, bend + Vector3{0.012f * side, 0.045f, -0.035f}, 0.005f, 0.002f, kHorn, 6);
            craft.Cone((bend + tip) / 2, (bend + tip) / 2 + Vector3{0.02f * side, 0.04f, -0.01f}, 0.004f, 0.002f, kHorn,
                       6);
            craft.Cone(root + (bend - root) * 0.3f, root + Vector3{0.016f * side, 0.04f, 0.04f}, 0.005f, 0.002f, kHorn,
                       6);
        }
    });
}

// Its outline from the side: heights, and places along the way.
const std::vector<Vector2> kSide = {{-0.02f, -0.2f}, {0.2f, -0.27f}, {0.25f, -0.24f}, {0.16f, -0.1f},
                                    {0.1f, 0.02f},   {0.1f, 0.12f},  {0.16f, 0.2f},   {0.19f, 0.25f},
                                    {0.12f, 0.26f},  {0.02f, 0.2f},  {-0.02f, 0.12f}};

void Sleigh(Workshop& craft) {
    for (const float side : {-1.0f, 1.0f}) {
        // The quarter turn around z makes the first number of a corner its height and leaves the
        // second along z, just as the rods below read them. The thickness then lies across the
        // sleigh.
        craft.At({0.12f * side, 0, 0}, Quaternion::Euler(0, 0, 90), [&] { craft.Plate(kSide, 0.016f, kRed); });
        for (std::size_t i = 0; i < kSide.size(); ++i) {
            // The remainder joins the last corner to the first, so the gilt edge is closed; the
            // runner below stays open.
            const Vector2 &a = kSide[i], &b = kSide[(i + 1) % kSide.size()];
            craft.Rod({0.12f * side, a.x, a.y}, {0.12f * side, b.x, b.y}, 0.011f, kGilt, 8);
        }
        const Vector2 runner[] = {{-0.1f, -0.32f}, {-0.11f, -0.1f}, {-0.11f, 0.2f}, {-0.08f, 0.3f},
                                  {-0.01f, 0.37f}, {0.06f, 0.36f},  {0.07f, 0.31f}};
        for (std::size_t i = 1; i < std::size(runner); ++i) {
            craft.Rod({0.12f * side, runner[i - 1].x, runner[i - 1].y}, {0.12f * side, runner[i].x, runner[i].y},
                      0.012f, kGilt, 8);
        }
        // Struts from the lower edge of the side, at -0.02, down to the runner at about -0.11.
        for (const float z : {-0.16f, 0.1f}) {
            craft.Rod({0.12f * side, -0.02f, z}, {0.12f * side, -0.11f, z - 0.02f}, 0.009f, kGilt, 8);
        }
    }
    // Box takes whole sizes, so 0.24 reaches from one side at -0.12 to the other at 0.12.
    craft.Box({0, -0.01f, -0.02f}, {0.24f, 0.02f, 0.36f}, kRed);
    craft.At({0, 0.1f, -0.235f}, Quaternion::Euler(-16, 0, 0), [&] {
        craft.Box({0, 0, 0}, {0.24f, 0.24f, 0.016f}, kRed);
    });
    craft.At({0, 0.08f, 0.22f}, Quaternion::Euler(22, 0, 0), [&] {
        craft.Box({0, 0, 0}, {0.24f, 0.18f, 0.016f}, kRed);
    });
    craft.Box({0, 0.06f, -0.01f}, {0.23f, 0.03f, 0.1f}, kLeather);

    // What he brings.
    Ball(craft, {0, 0.17f, -0.17f}, 0.115f, 0.15f, kSack, 20);
    // The neck of the sack starts inside the ball, whose top is at 0.32, and widens upwards.
    craft.Cone({0, 0.3f, -0.17f}, {0, 0.35f, -0.18f}, 0.03f, 0.05f, kSack, 14);
    craft.At({0.07f, 0.27f, -0.1f}, Quaternion::Euler(12, 30, 18), [&] {
        craft.Box({0, 0, 0}, {0.07f, 0.07f, 0.07f}, {{0.12f, 0.4f, 0.2f}, 0.6f});
        // The ribbon is 0.004 larger than the box and so stands out by 0.002 on each side. With
        // equal sizes the faces would lie in the same plane and flicker.
        craft.Box({0, 0, 0}, {0.074f, 0.074f, 0.014f}, kGilt);
    });
    craft.At({-0.075f, 0.28f, -0.13f}, Quaternion::Euler(-8, 12, -20), [&] {
        craft.Box({0, 0, 0}, {0.06f, 0.08f, 0.06f}, {{0.16f, 0.3f, 0.65f}, 0.6f});
        craft.Box({0, 0, 0}, {0.014f, 0.084f, 0.064f}, kFur);
    });

    // Himself.
    craft.At({0, 0.1f, 0.03f}, {}, [&] {
        Ball(craft, {0, 0.06f, 0}, 0.07f, 0.085f, kRed, 20);
        // Wider than the body at this height, which is below 0.07, so the belt shows all around.
        craft.Cone({0, 0.03f, 0}, {0, 0.045f, 0}, 0.073f, 0.073f, kLeather, 20);
        Ball(craft, {0, 0.16f, 0.01f}, 0.038f, 0.042f, kSkin);
        Ball(craft, {0, 0.135f, 0.03f}, 0.036f, 0.046f, kFur);
        craft.Cone({0, 0.182f, 0.005f}, {0, 0.2f, 0}, 0.042f, 0.041f, kFur, 18);
        craft.Cone({0, 0.2f, 0}, {0, 0.27f, -0.045f}, 0.037f, 0.01f, kRed, 18);
        Ball(craft, {0, 0.275f, -0.055f}, 0.016f, 0.016f, kFur, 12);
        for (const float side : {-1.0f, 1.0f}) {
            const Vector3 hand{0.05f * side, 0.075f, 0.13f};
            craft.Cone({0.06f * side, 0.1f, 0.01f}, hand, 0.026f, 0.02f, kRed, 12);
            Ball(craft, hand, 0.02f, 0.02f, kFur, 10);
            craft.Rod(hand, {0.07f * side, -0.03f, 0.5f}, 0.0035f, kLeather, 5);
            // The reins end beside the leading reindeer: with the offsets of the driver and the
            // sleigh, height 0.1 - 0.05 + 0.03 = 0.08 and z 0.03 - 0.6 + 1.2 = 0.63, while its
            // middle is at 0.09 and 0.7.
            craft.Rod({0.07f * side, -0.03f, 0.5f}, {0.07f * side, 0.03f, 1.2f}, 0.0035f, kLeather, 5);
        }
    });
}

}  // namespace

void PackSleigh(const WriteModel& write) {
    Workshop craft;
    // The sky turns it so that it flies with its head to the outside.
    craft.At({0, 0, 0}, Quaternion::Euler(-90, 180, 0).Inverse(), [&] {
        craft.At({0, -0.05f, -0.6f}, {}, [&] { Sleigh(craft); });
        for (const float side : {-1.0f, 1.0f}) {
            // The leans are -6 and -2 here, -4 and -8 in the next pair, so that no two animals
            // look alike.
            Reindeer(craft, {0.085f * side, 0.02f, 0}, -4 + 2 * side, false);
            Reindeer(craft, {0.085f * side, 0.05f, 0.36f}, -6 - 2 * side, false);
        }
        Reindeer(craft, {0, 0.09f, 0.7f}, -9, true);
    });
    write("Santa/Sleigh", {{"Sleigh.json", R"({"builder": "Sleigh", "meshes": ["Craft"]})"},
                           {"Craft.mesh", Engine::EncodeMesh(*craft.Finish())}});
}
