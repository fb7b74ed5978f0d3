/*
 * Builds the icons out of simple shapes: lines, arcs, discs and boxes joined, cut or outlined by
 * the shared shape functions. Small helpers make the motifs that recur, such as arrows, moons and
 * the horizon, and the list functions combine them into named icons. Icons joins three of these
 * lists, while Applications and Target stand apart. Icons are laid out on a square of 24 by 24
 * with y growing downwards, so angles turn clockwise: 0 is right, 90 is down and 270 is up.
 */
#include "tools/pictures/Icons.h"
#include "tools/shared/Angles.h"

#include <cmath>
#include <numbers>

namespace Pictures {
namespace {

constexpr Vector2 kMiddle{12, 12};

Shape Dot(Vector2 center, float radius = 1.25f) {
    return Disc(center, radius);
}

// Runs from x = 3 to 21, which is where an arc of radius 9 around the middle of the line comes
// down. The dome in Sky and the one in gridAzimuthal rely on that.
Shape Horizon(float y = 20) {
    return Line({{3, y}, {21, y}});
}

// An arrow from one point to another, with a head of this length.
Shape Arrow(Vector2 from, Vector2 to, float head = 3) {
    // Points from the tip back along the shaft. The two points must differ, or there is no
    // direction to take.
    const Vector2 back = Normalized(from - to) * head;
    // As long as back and at right angles to it, so the head opens at 45 degrees to each side. An
    // arrow from (12, 10) to (12, 3) gets a head from (9, 6) over the tip to (15, 6).
    const Vector2 side{-back.y, back.x};
    return Union({Line({from, to}), Line({to + back + side, to, to + back - side})});
}

// The upper half of a sun on the horizon.
Shape LowSun(float horizon, float radius = 5) {
    // From 180 to 360 the arc passes through 270, which is up here. Its two ends rest on the
    // horizon.
    return Arc({12, horizon}, radius, 180, 360);
}

// Part of an ellipse that is turned about its centre.
Shape Curve(Vector2 center, Vector2 radii, float tilt, float from, float to, float width) {
    // The curve is a line of 24 straight pieces. The loop includes the last step, so that both
    // ends are reached and a full turn closes.
    constexpr int kSteps = 24;
    std::vector<Vector2> points;
    for (int i = 0; i <= kSteps; ++i) {
        const float turn = (from + (to - from) * static_cast<float>(i) / kSteps) * kRadians;
        // The ellipse is shaped along its own axes first and turned afterwards. The other order
        // would stretch the turned figure and change its slant.
        const Vector2 flat{radii.x * std::cos(turn), radii.y * std::sin(turn)};
        const float c = std::cos(tilt * kRadians);
        const float s = std::sin(tilt * kRadians);
        // A positive tilt turns clockwise on the screen. With radii (8, 2.8) and a tilt of 31 the
        // right end lands near (18.9, 16.1), which puts the ellipse of gridEquatorial square to
        // its axis.
        points.push_back(center + Vector2{flat.x * c - flat.y * s, flat.x * s + flat.y * c});
    }
    return Line(points, width);
}

// Filled, for places where an outline has no room.
Shape SmallMoon(Vector2 center, float radius) {
    // The disc that is cut away sits up and to the right, so the lit side faces down and to the
    // left. It reaches about 0.18 of the radius past the centre, which leaves the crescent about
    // 0.82 of the radius thick at its widest.
    const Vector2 toward = Vector2{0.52f, -0.38f} * radius;
    return Without(Disc(center, radius), Disc(center + toward, radius * 0.82f));
}

Shape Crescent(Vector2 center, float radius) {
    return Outline(SmallMoon(center, radius));
}

// A track with a knob.
Shape Slot(float y, float knob) {
    // The track is cut out under the knob with the same radius as the ring; otherwise the line
    // would show through the ring's open middle.
    return Union({Without(Line({{3, y}, {21, y}}), Disc({knob, y}, 3)), Ring({knob, y}, 3)});
}

Shape Bell() {
    // The pieces meet end to end: the left side stops at (6, 10), the dome spans from there to
    // (18, 10), and the right side goes on down and back along the rim to (4, 17). The last arc
    // hangs below as the clapper. If one of these points moves, its neighbour has to follow.
    return Union({Line({{4, 17}, {6, 14}, {6, 10}}), Arc({12, 10}, 6, 180, 360),
                  Line({{18, 10}, {18, 14}, {20, 17}, {4, 17}}), Arc({12, 18.5f}, 2, 20, 160)});
}

// A core with two arms, seen at a slant.
Shape Galaxy(Vector2 center, float size, float width = kStroke) {
    // In radians, unlike the tilt of Curve. Being negative, it lifts the right side.
    constexpr float kTilt = -0.5f;
    constexpr int kSteps = 14;
    std::vector<Shape> parts{Disc(center, size * 0.2f)};
    for (const float side : {1.0f, -1.0f}) {
        std::vector<Vector2> arm;
        for (int i = 0; i <= kSteps; ++i) {
            const float t = static_cast<float>(i) / kSteps;
            // An arm winds through 3.4 radians, a little more than half a turn.
            const float turn = 3.4f * t;
            // A negative side flips both coordinates, so the second arm is the first one turned by
            // half a circle. Arms begin at 0.42 of the size and the core ends at 0.2, which keeps
            // a gap between them.
            const float reach = side * size * (0.42f + 0.58f * t);
            // Flattened before the tilt is applied, for the same reason as in Curve.
            const Vector2 flat{reach * std::cos(turn), reach * std::sin(turn) * 0.62f};
            arm.push_back(center + Vector2{flat.x * std::cos(kTilt) - flat.y * std::sin(kTilt),
                                           flat.x * std::sin(kTilt) + flat.y * std::cos(kTilt)});
        }
        parts.push_back(Line(arm, width));
    }
    return Union(std::move(parts));
}

Shape Star(Vector2 center, float radius) {
    std::vector<Vector2> points;
    for (int i = 0; i < 10; ++i) {
        // Steps of 36 degrees, beginning at -90, so the first tip points straight up. Even points
        // are tips and odd ones are notches at half the radius.
        const float turn = std::numbers::pi_v<float> * (static_cast<float>(i) / 5 - 0.5f);
        points.push_back(center + Vector2{std::cos(turn), std::sin(turn)} * (i % 2 == 0 ? radius : radius * 0.5f));
    }
    return Polygon(points);
}

// An entry holds a name, a shape and a list of characters that may be empty. No character occurs
// twice in this list and Measures together, and the other lists give none, so a new entry with a
// character needs one that is still free.
std::vector<Icon> Sky() {
    // The dome over the horizon, shared by the three path icons, which differ only in what stands
    // on it.
    const Shape sky = Union({Horizon(), Arc({12, 20}, 9, 180, 360)});
    // Cuts make the parts of the Moon: illumination keeps the half of the disc right of x = 12,
    // and moonPhase takes away a disc moved 4 to the left, which leaves a crescent from x = 16 to
    // 20 at middle height. In trails, angles go beyond 360 so that an arc can cross the right-hand
    // side in one piece.
    return {
        {"sun", Union({Ring(kMiddle, 4), Rays(kMiddle, 8, 9.5f, 8)}), {U'\u0541'}},
        {"sunPath", Union({sky, Disc({12, 15}, 2.5f)}), {U'\u0542'}},
        {"sunrise", Union({Horizon(), LowSun(20), Arrow({12, 10}, {12, 3})}), {U'\u0543'}},
        {"sunset", Union({Horizon(), LowSun(20), Arrow({12, 3}, {12, 10})}), {U'\u0544'}},
        {"noon", Union({Horizon(), Ring({12, 9}, 4), Rays({12, 9}, 7.5f, 7.6f, 8)}), {U'\u053C'}},
        {"goldenHour", Union({Ring({12, 9}, 4), Line({{3, 16}, {21, 16}}), Line({{7, 20}, {17, 20}})}), {U'\u0532'}},
        // The Sun is below the line, so that nobody takes them for sunrise and sunset.
        {"twilight", Union({Arc({12, 14}, 9, 225, 315), Horizon(12), Disc({12, 18}, 3)}), {U'\u0523'}},
        {"dawn", Union({Horizon(5), Disc({8, 14.5f}, 3.5f), Arrow({17, 20}, {17, 10})}), {U'\u0524'}},
        {"dusk", Union({Horizon(5), Disc({8, 14.5f}, 3.5f), Arrow({17, 10}, {17, 20})}), {U'\u0527'}},
        {"dayLength",
         Union({Ring({12, 8.5f}, 3.5f), Rays({12, 8.5f}, 7, 7.1f, 8), Arrow({12, 20}, {4, 20}, 2.5f),
                Arrow({12, 20}, {20, 20}, 2.5f)}),
         {U'\u0525'}},
        {"moon", Crescent({11.5f, 12.5f}, 8.5f), {U'\u0538'}},
        {"moonPath", Union({sky, SmallMoon({11.8f, 15.3f}, 3)}), {U'\u0539'}},
        {"moonrise", Union({Horizon(), SmallMoon({8.5f, 10.5f}, 5.5f), Arrow({19, 15}, {19, 5})}), {U'\u053A'}},
        {"moonset", Union({Horizon(), SmallMoon({8.5f, 10.5f}, 5.5f), Arrow({19, 5}, {19, 15})}), {U'\u053B'}},
        {"moonAge", Union({SmallMoon({9, 12}, 7), Dot({19, 6}), Dot({19, 12}), Dot({19, 18})}), {U'\u0520'}},
        {"illumination", Union({Ring(kMiddle, 8), Both(Disc(kMiddle, 8), Box({12, 0}, {24, 24}, 0))}), {U'\u0533'}},
        {"moonPhase", Union({Ring(kMiddle, 8), Without(Disc(kMiddle, 8), Disc({8, 12}, 8))}), {U'\u053D'}},
        {"milkyWay", Union({Galaxy(kMiddle, 9), Dot({5, 5}), Dot({19, 19})}), {U'\u0537'}},
        {"milkyWayPath", Union({sky, Dot({8.8f, 16.6f}), Dot({12, 15}), Dot({15.2f, 13.4f})}), {U'\u0534'}},
        {"milkyWayRise", Union({Horizon(), Galaxy({8, 10}, 5.5f, 1.5f), Arrow({19, 15}, {19, 5})}), {U'\u0535'}},
        {"milkyWaySet", Union({Horizon(), Galaxy({8, 10}, 5.5f, 1.5f), Arrow({19, 5}, {19, 15})}), {U'\u0536'}},
        {"star", Outline(Grown(Star({12, 12.5f}, 8), 0.8f)), {}},
        {"figure",
         Union({Line({{3, 7}, {8, 16}, {12.5f, 10}, {17, 17}, {21, 6}}, 1.5f), Dot({3, 7}, 2), Dot({8, 16}, 2),
                Dot({12.5f, 10}, 2), Dot({17, 17}, 2), Dot({21, 6}, 2)}),
         {}},
        {"trails",
         Union({Dot(kMiddle, 1.5f), Arc(kMiddle, 5, 100, 200), Arc(kMiddle, 5, 280, 380), Arc(kMiddle, 9.5f, 140, 230),
                Arc(kMiddle, 9.5f, 320, 410)}),
         {}},
        {"hills", Line({{12.5f, 14}, {9, 8}, {3, 19}, {21, 19}, {16, 11}, {13, 15.5f}}), {}},
        {"starFilled", Grown(Star({12, 12.5f}, 8), 1.8f), {}},
    };
}

std::vector<Icon> Measures() {
    // Arcs that mark an angle end on the lines beside them, so both must change together. In
    // altitude the line from (4, 20) to (16, 5) rises at about 51 degrees, hence 309 to 360. In
    // azimuth the second line lies at about 326 and the arrow at 270. The eye is the overlap of
    // two discs of radius 12 whose centres are 14 apart, a lens from y = 7 to 17. The arc of place
    // ends at 155 and 385, where its two straight sides begin.
    return {
        {"altitude", Union({Horizon(), Line({{4, 20}, {16, 5}}), Arc({4, 20}, 11, 309, 360)}), {U'\u0521'}},
        {"azimuth", Union({Arrow({6, 20}, {6, 4}), Line({{6, 20}, {21, 10}}), Arc({6, 20}, 9, 270, 326)}), {U'\u0522'}},
        {"shadowRatio",
         Union({Line({{7, 4}, {7, 20}, {20, 20}}), Dot({11, 9}), Dot({14.5f, 13}), Dot({18, 17})}),
         {U'\u053E'}},
        {"size", Union({Ring(kMiddle, 9), Arrow(kMiddle, {7, 12}, 2), Arrow(kMiddle, {17, 12}, 2)}), {U'\u053F'}},
        {"duration",
         Union({Ring({12, 13}, 8), Line({{12, 13}, {12, 9}}), Line({{10, 2.5f}, {14, 2.5f}})}),
         {U'\u0526'}},
        {"begin", Union({Line({{4, 5}, {4, 19}}), Arrow({9, 12}, {20, 12}, 4)}), {U'\u0540'}},
        {"end", Union({Line({{20, 5}, {20, 19}}), Arrow({4, 12}, {15, 12}, 4)}), {U'\u0531'}},
        {"eye", Union({Outline(Both(Disc({12, 19}, 12), Disc({12, 5}, 12))), Ring(kMiddle, 2.5f)}), {U'\u0545'}},
        {"compass", Union({Ring(kMiddle, 9), Polygon({{16, 8}, {13.4f, 13.4f}, {8, 16}, {10.6f, 10.6f}})}), {}},
        {"clock", Union({Ring(kMiddle, 9), Line({{12, 7}, {12, 12}, {15, 14}})}), {}},
        {"calendar",
         Union({Outline(Box({4, 5}, {20, 20}, 3)), Line({{4, 10}, {20, 10}}), Line({{8, 3}, {8, 6}}),
                Line({{16, 3}, {16, 6}}), Dot({8.5f, 15}, 1.5f)}),
         {}},
        {"now",
         Union({Arc(kMiddle, 8, 200, 485), Line({{2.5f, 5.5f}, {4.5f, 9.3f}, {8.6f, 7.9f}}), Dot(kMiddle, 2.5f)}),
         {}},
        {"place",
         Union({Arc({12, 10}, 7, 155, 385), Line({{5.65f, 12.95f}, {12, 21}, {18.35f, 12.95f}}), Ring({12, 10}, 2)}),
         {}},
        {"gridAzimuthal",
         Union({Horizon(18), Arc({12, 18}, 9, 180, 360), Curve({12, 18}, {4.5f, 9}, 0, 180, 360, 1.5f),
                Line({{12, 9}, {12, 18}}, 1.5f)}),
         {}},
        {"gridEquatorial",
         Union({Ring(kMiddle, 8), Line({{6.5f, 21}, {17.5f, 3}}), Curve(kMiddle, {8, 2.8f}, 31, 0, 360, 1.5f)}),
         {}},
        {"gridOff", Union({Ring(kMiddle, 9), Line({{6, 18}, {18, 6}})}), {}},
        {"halfSphere", Union({Horizon(18), Both(Disc({12, 18}, 9), Box({0, 0}, {24, 18}, 0))}), {}},
        {"wholeSphere", Union({Ring(kMiddle, 9), Line({{3, 12}, {21, 12}})}), {}},
        {"sky", Union({Ring(kMiddle, 9), Curve({12, 12}, {9, 4}, 0, 0, 180, kStroke), Dot({15, 8.5f}, 1.8f)}), {}},
        {"crosshair", Union({Ring(kMiddle, 6), Rays(kMiddle, 6, 9.5f, 4), Dot(kMiddle, 1.5f)}), {}},
    };
}

std::vector<Icon> Actions() {
    // Many outlines here are joined by matching numbers. The fingertip of hand is an arc from x =
    // 8.25 to 11.75, the first and last x of its line, and the arc of lock ends at x = 8 and 16,
    // where the two uprights start. In checkAll the second tick lacks most of its short stroke, so
    // it seems to lie behind the first. bellFilled draws the outline again over its filling, which
    // keeps the outer edge and the clapper the same as in bell.
    return {
        {"hand",
         Union({Arc({10, 5}, 1.75f, 180, 360), Line({{11.75f, 5},
                                                     {11.75f, 11},
                                                     {17.5f, 12.2f},
                                                     {19, 14},
                                                     {18.3f, 18},
                                                     {16.5f, 21},
                                                     {10.5f, 21},
                                                     {5, 14.6f},
                                                     {6.2f, 13.4f},
                                                     {8.25f, 15},
                                                     {8.25f, 5}})}),
         {}},
        {"camera", Union({Outline(Box({3, 7}, {21, 19}, 3)), Ring({12, 13}, 3), Line({{9, 5}, {15, 5}})}), {}},
        {"share", Union({Line({{18, 5}, {6, 12}, {18, 19}}), Dot({18, 5}, 3), Dot({6, 12}, 3), Dot({18, 19}, 3)}), {}},
        {"settings", Union({Slot(7, 15.5f), Slot(17, 8.5f)}), {}},
        {"menu", Union({Line({{4, 6}, {20, 6}}), Line({{4, 12}, {20, 12}}), Line({{4, 18}, {15, 18}})}), {}},
        {"apps",
         Union({Outline(Box({5, 5}, {9, 9}, 1)), Outline(Box({15, 5}, {19, 9}, 1)), Outline(Box({5, 15}, {9, 19}, 1)),
                Outline(Box({15, 15}, {19, 19}, 1))}),
         {}},
        {"mail", Union({Outline(Box({3, 5}, {21, 19}, 2)), Line({{4, 7}, {12, 13}, {20, 7}})}), {}},
        {"eventBefore", Union({Line({{6, 5}, {6, 19}}), Line({{18, 5}, {11, 12}, {18, 19}})}), {}},
        {"nextEvent", Union({Line({{18, 5}, {18, 19}}), Line({{6, 5}, {13, 12}, {6, 19}})}), {}},
        {"back", Union({Line({{5, 12}, {20, 12}}), Line({{11, 5}, {4, 12}, {11, 19}})}), {}},
        {"close", Union({Line({{6, 6}, {18, 18}}), Line({{18, 6}, {6, 18}})}), {}},
        {"check", Line({{5, 13}, {10, 18}, {19, 7}}), {}},
        {"checkAll", Union({Line({{2, 13}, {7, 18}, {16, 7}}), Line({{11.5f, 17.5f}, {12, 18}, {21, 7}})}), {}},
        {"down", Arrow({12, 4}, {12, 20}, 6), {}},
        {"chevronLeft", Line({{15, 5}, {8, 12}, {15, 19}}), {}},
        {"chevronRight", Line({{9, 5}, {16, 12}, {9, 19}}), {}},
        {"chevronUp", Line({{5, 15}, {12, 8}, {19, 15}}), {}},
        {"chevronDown", Line({{5, 9}, {12, 16}, {19, 9}}), {}},
        {"plus", Union({Line({{12, 5}, {12, 19}}), Line({{5, 12}, {19, 12}})}), {}},
        {"minus", Line({{5, 12}, {19, 12}}), {}},
        {"search", Union({Ring({10.5f, 10.5f}, 6.5f), Line({{15.2f, 15.2f}, {20, 20}})}), {}},
        {"microphone",
         Union({Outline(Box({9, 3}, {15, 14}, 3)), Arc({12, 11}, 7, 0, 180), Line({{12, 18}, {12, 21}}),
                Line({{8.5f, 21}, {15.5f, 21}})}),
         {}},
        {"voice",
         Union({Line({{3, 11}, {3, 13}}), Line({{7.5f, 8}, {7.5f, 16}}), Line({{12, 4}, {12, 20}}),
                Line({{16.5f, 8}, {16.5f, 16}}), Line({{21, 11}, {21, 13}})}),
         {}},
        {"bell", Bell(), {}},
        {"bellFilled",
         Union({Bell(), Disc({12, 10}, 6), Polygon({{6, 10}, {18, 10}, {18, 14}, {20, 17}, {4, 17}, {6, 14}})}),
         {}},
        {"info", Union({Ring(kMiddle, 9), Line({{12, 11.5f}, {12, 16}}), Dot({12, 7.8f})}), {}},
        {"help",
         Union({Ring(kMiddle, 9), Arc({12, 9.7f}, 2.5f, 190, 400), Line({{13.9f, 11.3f}, {12, 13.5f}}),
                Dot({12, 16.8f})}),
         {}},
        {"lock",
         Union({Outline(Box({5, 11}, {19, 20}, 2.5f)), Arc({12, 8}, 4, 180, 360), Line({{8, 8}, {8, 11}}),
                Line({{16, 8}, {16, 11}}), Dot({12, 15.5f}, 1.5f)}),
         {}},
        {"trash",
         Union({Line({{4, 6}, {20, 6}}), Line({{9, 3}, {15, 3}}), Line({{6, 6}, {7, 20}, {17, 20}, {18, 6}}),
                Line({{10, 10}, {10, 16}}), Line({{14, 10}, {14, 16}})}),
         {}},
        {"edit", Union({Line({{4, 20}, {5, 15}, {16, 4}, {20, 8}, {9, 19}, {4, 20}}), Line({{13, 7}, {17, 11}})}), {}},
        {"letter", Union({Line({{5, 19}, {12, 4}, {19, 19}}), Line({{8, 14}, {16, 14}})}), {}},
        {"play", Grown(Polygon({{8, 6}, {18, 12}, {8, 18}}), 1), {}},
        {"pause", Union({Line({{8, 6}, {8, 18}}, 4), Line({{16, 6}, {16, 18}}, 4)}), {}},
    };
}

}  // namespace

std::vector<Icon> Icons() {
    std::vector<Icon> icons = Sky();
    // The order is kept: Sky, then Measures, then Actions. Applications is not part of the result,
    // so a caller that wants those icons asks for them separately.
    for (auto list : {Measures(), Actions()}) icons.insert(icons.end(), list.begin(), list.end());
    return icons;
}

std::vector<Icon> Applications() {
    // Gaps keep small parts readable. In orrery the orbits are cut with discs wider than the
    // planets, 3 against 1.5 and 3.8 against 2.2, so a clear rim of about 1.5 surrounds each
    // planet. In passes a box removes the top of the arc, where the body of the satellite stands.
    // The waves of tides are arcs from 45 to 135, which sag because 90 is down.
    return {
        {"orrery",
         Union({Disc(kMiddle, 2.5f), Without(Ring(kMiddle, 6), Disc({7.7f, 7.7f}, 3)), Dot({7.7f, 7.7f}, 1.5f),
                Without(Ring(kMiddle, 10), Disc({20.6f, 17}, 3.8f)), Dot({20.6f, 17}, 2.2f)}),
         {}},
        {"tides",
         Union({SmallMoon({12, 7}, 4.5f), Arc({7.5f, 11.2f}, 5.5f, 45, 135), Arc({16.5f, 11.2f}, 5.5f, 45, 135),
                Arc({7.5f, 16.2f}, 5.5f, 45, 135), Arc({16.5f, 16.2f}, 5.5f, 45, 135)}),
         {}},
        {"passes",
         Union({Horizon(21), Without(Arc({12, 21}, 10.5f, 195, 345), Box({7.5f, 7}, {16.5f, 14}, 0)),
                Box({10.5f, 8}, {13.5f, 13}, 0.5f), Outline(Box({3, 8.5f}, {7, 12.5f}, 0.5f)),
                Outline(Box({17, 8.5f}, {21, 12.5f}, 0.5f)), Line({{7, 10.5f}, {17, 10.5f}})}),
         {}},
    };
}

// Of the camera view: a ring that is open at its four sides, and a cross in its middle.
Shape Target() {
    // This one is laid out on a square of 116, not 24. The ring's radius of 56.5 leaves 1.5 to the
    // border.
    constexpr Vector2 middle{58, 58};
    std::vector<Shape> parts;
    for (const float quarter : {0.0f, 90.0f, 180.0f, 270.0f}) {
        // Each arc covers 66 degrees and the next begins 24 degrees after it ends, so the openings
        // lie exactly at right, bottom, left and top.
        parts.push_back(Arc(middle, 56.5f, quarter + 12, quarter + 78));
        // Arc takes degrees, but the sine and cosine below need radians.
        const float turn = quarter * std::numbers::pi_v<float> / 180;
        const Vector2 outward{std::cos(turn), std::sin(turn)};
        // The strokes point at the openings and begin 5 away from the middle, so what is aimed at
        // stays uncovered.
        parts.push_back(Line({middle + outward * 5, middle + outward * 10}));
    }
    return Union(std::move(parts));
}

}  // namespace Pictures
