#include "tools/deepsky/Figures.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyUtils.h"

namespace DeepSky {
namespace {

using namespace Tovu::Sky;
using Engine::Vector2;
using Engine::Vector3;
using Tovu::MathLib::QuaternionD;
using Tovu::MathLib::Vector3D;

template <class Record, class Name>
const Record& Find(const SkyObjectsDataProvider::List<Record>& all, const std::string& wanted, Name name) {
    const auto found = std::ranges::find(all, wanted, [&](const auto& record) { return (*record).*name; });
    if (found == all.end()) throw std::runtime_error("nobody knows " + wanted);
    return **found;
}

// From degrees to the west and to the north of a star to the plane of a constellation's picture.
class Plane {
public:
    Plane(const Constellation& constellation, const Data::Star& star)
        : star_(QuaternionD::LookRotation(SkyUtils::RaDecToWorld(star.Ra, star.Dec), SkyUtils::RaDecToWorld(0, 90))),
          back_(QuaternionD::LookRotation(constellation.ImageDirection()).Inverse()),
          scale_(Constellation::MagicDistance / constellation.RadiusInScene()) {}

    Vector2 operator()(const Vector2& degrees) const {
        const double unit = Tovu::MathLib::MathEx::Deg2Rad;
        const Vector3D seen = back_ * (star_ * Vector3D(degrees.x * unit, degrees.y * unit, 1));
        return {static_cast<float>(seen.x / seen.z * scale_), static_cast<float>(seen.y / seen.z * scale_)};
    }

private:
    QuaternionD star_;
    QuaternionD back_;
    double scale_;
};

// A smooth curve through all points, without loops at short pieces between long ones.
std::vector<Vector2> Curve(const std::vector<Vector2>& points) {
    constexpr int kSteps = 6;
    const auto last = static_cast<int>(points.size()) - 1;
    const bool isClosed = points.front() == points.back();
    const auto point = [&](int i) {
        if (i >= 0 && i <= last) return points[static_cast<std::size_t>(i)];
        if (isClosed) return points[static_cast<std::size_t>(i < 0 ? last - 1 : 1)];
        return i < 0 ? points[0] * 2 - points[1]
                     : points[static_cast<std::size_t>(last)] * 2 - points[static_cast<std::size_t>(last - 1)];
    };
    std::vector<Vector2> curve;
    for (int i = 0; i < last; ++i) {
        const Vector2 p[] = {point(i - 1), point(i), point(i + 1), point(i + 2)};
        float at[4] = {};
        for (int k = 1; k < 4; ++k) at[k] = at[k - 1] + std::sqrt(std::max(Length(p[k] - p[k - 1]), 1e-6f));
        for (int step = 0; step < kSteps; ++step) {
            const float t = std::lerp(at[1], at[2], static_cast<float>(step) / kSteps);
            const auto between = [&](const Vector2& a, const Vector2& b, int from, int to) {
                return a * ((at[to] - t) / (at[to] - at[from])) + b * ((t - at[from]) / (at[to] - at[from]));
            };
            const Vector2 a = between(p[0], p[1], 0, 1);
            const Vector2 b = between(p[1], p[2], 1, 2);
            const Vector2 c = between(p[2], p[3], 2, 3);
            curve.push_back(between(between(a, b, 0, 2), between(b, c, 1, 3), 1, 2));
        }
    }
    curve.push_back(points.back());
    return curve;
}

class Pen {
public:
    void Draw(const std::vector<Vector2>& points, float width) {
        const std::vector<Vector2> curve = Curve(points);
        const bool isClosed = points.front() == points.back();
        for (std::size_t i = 0; i < curve.size(); ++i) {
            const Vector2 way = curve[std::min(i + 1, curve.size() - 1)] - curve[i > 0 ? i - 1 : 0];
            const Vector2 along = way * (1 / std::max(Length(way), 1e-9f));
            // Open strokes begin and end lightly.
            const float done = static_cast<float>(i) / static_cast<float>(curve.size() - 1);
            const float pressure =
                isClosed ? 1 : 0.4f + 0.6f * std::sqrt(std::max(std::sin(std::numbers::pi_v<float> * done), 0.0f));
            const auto first = static_cast<std::uint32_t>(places_.size());
            for (const float side : {-1.0f, 1.0f}) {
                places_.push_back({curve[i].x, curve[i].y, 0});
                ways_.push_back({along.x, along.y, width * pressure});
                sides_.push_back({side, 0});
            }
            if (i == 0) continue;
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

// "1.3  -4.2,0.5 1,2": a width, and points.
void DrawStroke(const std::string& line, const Plane& plane, Pen& pen) {
    std::istringstream words(line);
    words.imbue(std::locale::classic());
    float width = 0;
    words >> width;
    std::vector<Vector2> points;
    char comma = 0;
    for (Vector2 point; words >> point.x >> comma >> point.y;) points.push_back(plane(point));
    if (!words.eof() || points.size() < 2) throw std::runtime_error("no stroke: " + line);
    pen.Draw(points, width);
}

}  // namespace

void DrawFigures(const std::string& text,
                 const std::function<void(const std::string& constellation, const Engine::Mesh&)>& draw) {
    SkyObjectsDataProvider records;
    const auto constellations = records.GetAll<Data::Constellation>();
    const auto stars = records.GetAll<Data::Star>();
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line.starts_with('#')) continue;
        const std::size_t comma = std::min(line.find(", "), line.size() - 2);
        const std::string name = line.substr(0, comma);
        const Constellation constellation(Find(constellations, name, &Data::Constellation::LatinName));
        const Plane plane(constellation, Find(stars, line.substr(comma + 2), &Data::Star::L10nTag));
        Pen pen;
        while (std::getline(lines, line) && !line.empty()) DrawStroke(line, plane, pen);
        Engine::Mesh mesh;
        draw(name, pen.Finish(mesh));
    }
}

}  // namespace DeepSky
