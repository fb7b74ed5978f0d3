/*
 * Turns the strokes of constellation figures into flat meshes. Plane lays the directions of a
 * stroke onto the constellation's picture, Curve rounds them, Nibs adds the way and breadth of the
 * pen, and AddNeeded drops the places that a straight line can replace. Pen collects the remaining
 * places of one figure's strokes, and DrawFigures hands each finished mesh to its caller.
 */
#include "tools/deepsky/Figures.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>
#include <stdexcept>
#include <vector>

#include "mathlib/QuaternionD.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyUtils.h"
#include "tools/shared/FigureText.h"

namespace DeepSky {
namespace {

using namespace Tovu::Sky;
using Engine::Vector2;
using Engine::Vector3;
using Tovu::MathLib::QuaternionD;
using Tovu::MathLib::Vector3D;

// Gives the first record whose member equals the wanted text, and throws if there is none. The
// result refers to a record behind the list, not to a copy.
template <class Record, class Name>
const Record& Find(const SkyObjectsDataProvider::List<Record>& all, const std::string& wanted, Name name) {
    const auto found = std::ranges::find(all, wanted, [&](const auto& record) { return (*record).*name; });
    if (found == all.end()) throw std::runtime_error("nobody knows " + wanted);
    return **found;
}

// The plane of a constellation's picture, which reaches from -1 to 1.
class Plane {
public:
    // back_ turns the middle of the picture onto the z axis, and scale_ stretches the plane so
    // that the picture's radius becomes 1.
    explicit Plane(const Constellation& constellation)
        : back_(QuaternionD::LookRotation(constellation.ImageDirection()).Inverse()),
          scale_(Constellation::MagicDistance / constellation.RadiusInScene()) {}

    Vector2 operator()(const Vector3D& direction) const {
        const Vector3D seen = back_ * direction;
        // Dividing by z projects onto a flat plane: a direction at the angle a from the middle
        // lands at tan(a) times the scale. It must be less than 90 degrees away.
        return {static_cast<float>(seen.x / seen.z * scale_), static_cast<float>(seen.y / seen.z * scale_)};
    }

private:
    QuaternionD back_;
    double scale_;
};

// A smooth curve through all points, without loops at short pieces between long ones.
std::vector<Vector2> Curve(const std::vector<Vector2>& points) {
    constexpr int kSteps = 6;
    const auto last = static_cast<int>(points.size()) - 1;
    const bool isClosed = points.front() == points.back();
    const auto point = [&](int i) {
        // The curve needs one neighbour beyond either end. A closed stroke has its first point
        // again as its last, so the neighbours are the last but one and the second; an open stroke
        // is continued by mirroring.
        if (i >= 0 && i <= last) return points[static_cast<std::size_t>(i)];
        if (isClosed) return points[static_cast<std::size_t>(i < 0 ? last - 1 : 1)];
        return i < 0 ? points[0] * 2 - points[1]
                     : points[static_cast<std::size_t>(last)] * 2 - points[static_cast<std::size_t>(last - 1)];
    };
    std::vector<Vector2> curve;
    for (int i = 0; i < last; ++i) {
        const Vector2 p[] = {point(i - 1), point(i), point(i + 1), point(i + 2)};
        float at[4] = {};
        // The knots lie apart by the square root of the distance, which is what prevents the
        // loops. The least distance keeps equal points from causing a division by zero below.
        for (int k = 1; k < 4; ++k) at[k] = at[k - 1] + std::sqrt(std::max(Length(p[k] - p[k - 1]), 1e-6f));
        for (int step = 0; step < kSteps; ++step) {
            const float t = std::lerp(at[1], at[2], static_cast<float>(step) / kSteps);
            const auto between = [&](const Vector2& a, const Vector2& b, int from, int to) {
                return a * ((at[to] - t) / (at[to] - at[from])) + b * ((t - at[from]) / (at[to] - at[from]));
            };
            const Vector2 a = between(p[0], p[1], 0, 1);
            const Vector2 b = between(p[1], p[2], 1, 2);
            const Vector2 c = between(p[2], p[3], 2, 3);
            // At step 0 this gives p[1] itself, so the curve meets the points. The end of a piece
            // is left to the next one, and the last point is added after the loop: 5 points give 4
            // * 6 + 1 = 25 places.
            curve.push_back(between(between(a, b, 0, 2), between(b, c, 1, 3), 1, 2));
        }
    }
    curve.push_back(points.back());
    return curve;
}

// Where a pen is, where it leads, and how broad its stroke is there.
struct Nib {
    Vector2 place;
    Vector2 along;
    float width;
};

std::vector<Nib> Nibs(const std::vector<Vector2>& points, float width) {
    const std::vector<Vector2> curve = Curve(points);
    const bool isClosed = points.front() == points.back();
    std::vector<Nib> nibs;
    for (std::size_t i = 0; i < curve.size(); ++i) {
        const Vector2 way = curve[std::min(i + 1, curve.size() - 1)] - curve[i > 0 ? i - 1 : 0];
        // Open strokes begin and end lightly.
        const float done = static_cast<float>(i) / static_cast<float>(curve.size() - 1);
        // The breadth rises from 0.4 at the ends to 1 in the middle. The sine of a rounded pi can
        // fall just below 0, where the root would be no number.
        const float pressure =
            isClosed ? 1 : 0.4f + 0.6f * std::sqrt(std::max(std::sin(std::numbers::pi_v<float> * done), 0.0f));
        nibs.push_back({curve[i], way * (1 / std::max(Length(way), 1e-9f)), width * pressure});
    }
    return nibs;
}

// Between two places a stroke is straight. Adds those that it needs behind the first, up to the last.
void AddNeeded(std::span<const Nib> nibs, std::vector<Nib>& needed) {
    constexpr float kFinest = 0.001f;   // of the picture's radius
    constexpr float kBreadth = 0.005f;  // as much as a point of breadth
    const Nib& first = nibs.front();
    const Nib& last = nibs.back();
    const Vector2 chord = last.place - first.place;
    const auto lost = [&](const Nib& nib) {
        const Vector2 way = nib.place - first.place;
        // In a closed stroke the chord has no length; the part is then 0, and the distance is
        // taken from the first place.
        const float part = std::clamp(Dot(way, chord) / std::max(Dot(chord, chord), 1e-12f), 0.0f, 1.0f);
        return std::max(Length(way - chord * part),
                        kBreadth * std::abs(nib.width - std::lerp(first.width, last.width, part)));
    };
    const auto farthest = std::ranges::max_element(nibs, {}, lost);
    // Adds only the last place, as the caller already has the first.
    if (lost(*farthest) <= kFinest) return needed.push_back(last);
    const auto middle = static_cast<std::size_t>(farthest - nibs.begin());
    // Both halves contain the middle, but it is added once: as the last of the first half, while
    // the second half skips its own first.
    AddNeeded(nibs.first(middle + 1), needed);
    AddNeeded(nibs.subspan(middle), needed);
}

class Pen {
public:
    void Draw(const std::vector<Vector2>& points, float width) {
        const std::vector<Nib> nibs = Nibs(points, width);
        std::vector<Nib> needed = {nibs.front()};
        AddNeeded(nibs, needed);
        for (const Nib& nib : needed) {
            const auto first = static_cast<std::uint32_t>(places_.size());
            // Both vertices lie on the middle line; the side, the way and the width go along with
            // them to tell where the edges are.
            for (const float side : {-1.0f, 1.0f}) {
                places_.push_back({nib.place.x, nib.place.y, 0});
                ways_.push_back({nib.along.x, nib.along.y, nib.width});
                sides_.push_back({side, 0});
            }
            // A stroke's first nib has nothing before it, so strokes in the same mesh stay apart.
            // For the second nib, with first at 2, the triangles are 0 2 1 and 1 2 3.
            if (&nib == &needed.front()) continue;
            triangles_.insert(triangles_.end(), {first - 2, first, first - 1, first - 1, first, first + 1});
        }
    }

    Engine::Mesh& Finish(Engine::Mesh& mesh) const {
        mesh.SetPositions(places_);
        mesh.SetNormals(ways_);
        mesh.SetUv(sides_);
        mesh.SetTriangles(triangles_);
        return mesh;
    }

private:
    std::vector<Vector3> places_;
    std::vector<Vector3> ways_;
    std::vector<Vector2> sides_;
    std::vector<std::uint32_t> triangles_;
};

}  // namespace

void DrawFigures(const std::string& text,
                 const std::function<void(const std::string& constellation, const Engine::Mesh&)>& draw) {
    SkyObjectsDataProvider records;
    const auto constellations = records.GetAll<Data::Constellation>();
    const auto stars = records.GetAll<Data::Star>();
    const auto placeOf = [&](const std::string& name) {
        // An unknown star throws here and ends the drawing, as does an unknown constellation
        // below.
        const Data::Star& star = Find(stars, name, &Data::Star::L10nTag);
        return SkyUtils::RaDecToWorld(star.Ra, star.Dec);
    };
    for (const FigureText& figure : ReadFigures(text, placeOf)) {
        const Plane plane(Constellation(Find(constellations, figure.constellation, &Data::Constellation::LatinName)));
        Pen pen;
        for (const FigureText::Stroke& stroke : figure.strokes) {
            std::vector<Vector2> points;
            for (const Vector3D& point : stroke.points) points.push_back(plane(point));
            pen.Draw(points, stroke.width);
        }
        Engine::Mesh mesh;
        // The mesh lives only during this call, so draw must not keep the reference.
        draw(figure.constellation, pen.Finish(mesh));
    }
}

}  // namespace DeepSky
