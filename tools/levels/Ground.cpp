/*
 * Builds a patch of ground for each body in a small table and hands it to the writer with a JSON
 * record. A height function of noise, dunes and craters is the one source for the shape: the soil
 * is sampled from it, and the stones are set on it. Soil and stones go into one set of arrays, so
 * each adds to what is there. The random numbers have fixed seeds, and the order of the draws
 * decides where things lie.
 */
#include "tools/levels/Ground.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/assets/MeshFile.h"
#include "engine/math/Color32.h"
#include "engine/math/Random.h"
#include "mathlib/Noise3.h"
#include "sky/render/surfaces/Shapes.h"
#include "tools/shared/Angles.h"

using Engine::Color;
using Engine::Color32;
using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr float kReach = 40;  // so far away it fades into the globe

struct Land {
    const char* body;
    Color color;
    Color stones;
    float craters;  // how many there are of each size
    float dunes;
    std::uint32_t gravel;
    bool hasSky;
};

constexpr Land kLands[] = {{"Mars", {0.67f, 0.46f, 0.32f}, {0.46f, 0.34f, 0.27f}, 0.35f, 1, 1500, true},
                           {"Moon", {0.52f, 0.51f, 0.5f}, {0.47f, 0.46f, 0.45f}, 1, 0.2f, 0, false}};

class Terrain {
public:
    explicit Terrain(const Land& land) : land_(land) {
        // Nine sizes, from 0.12 to about 3.1. With 26 craters for each, the Moon gets 234; Mars
        // gets 9 for each, as 9.1 is cut off.
        for (float size = 0.12f; size < 4; size *= 1.5f) {
            const int count = static_cast<int>(26 * land.craters);
            for (int i = 0; i < count; ++i) {
                // At least 1.6 sizes away, while the radius is at most 1.2 sizes, so no rim runs
                // over the middle.
                const float away = size * Between(1.6f, 14) + 0.7f;
                const float angle = Between(0, 2 * kPi);
                craters_.push_back({{away * std::cos(angle), away * std::sin(angle)}, size * Between(0.7f, 1.2f)});
            }
        }
    }

    // Flat where the spacecraft stands.
    float Height(Vector2 at) const {
        const float away = Length(at);
        const Vector3 place{at.x, 0, at.y};
        float height = 0.10f * noise_.Value(place * 0.6f) + 0.03f * noise_.Value(place * 2.1f) +
                       0.012f * noise_.Value(place * 5.3f) +
                       0.25f * noise_.Value(place * 0.11f) * std::min(away / 12, 1.0f);
        // Ridges across the wind.
        const float wind = at.x * 2.2f + at.y * 1.1f + 1.5f * noise_.Value(place * 0.5f);
        height += land_.dunes * 0.018f * std::pow(0.5f + 0.5f * std::sin(wind * 2.4f), 2.0f);
        // The depth goes with the radius: a crater of radius 2 is 0.32 deep in the middle, and its
        // rim rises by 0.1. Beyond two radii the rim has faded to almost nothing, so the cut
        // leaves no visible step.
        for (const Crater& crater : craters_) {
            const float part = Length(at - crater.middle) / crater.radius;
            if (part > 2) continue;
            const float bowl = 0.16f * (std::min(part * part, 1.0f) - 1);
            height += crater.radius * (bowl + 0.05f * std::exp(-14 * (part - 1) * (part - 1)));
        }
        // Exactly kGround up to 0.45 from the middle, and the full height from 1.65 on. At 1.05
        // the part is 0.5, and half of the height counts.
        const float free = std::clamp((away - 0.45f) / 1.2f, 0.0f, 1.0f);
        return kGround + height * free * free * (3 - 2 * free);
    }
    Vector3 Normal(Vector2 at) const {
        // The slope is taken between two points on both sides. They move apart with the distance,
        // from 0.01 to 0.41 each way at the edge, as the soil's rings get wider too.
        const float step = 0.01f + 0.01f * Length(at);
        const float x = Height(at + Vector2{step, 0}) - Height(at - Vector2{step, 0});
        const float z = Height(at + Vector2{0, step}) - Height(at - Vector2{0, step});
        return Normalized(Vector3{-x, 2 * step, -z});
    }
    Color32 ColorAt(Vector2 at) const {
        // Another slice of the noise than the one for the height, so that light and dark spots
        // don't follow the hills.
        const Vector3 place{at.x, 3, at.y};
        const float shade = 1 + 0.1f * noise_.Value(place * 0.9f) + 0.08f * noise_.Value(place * 3.7f);
        return Color{land_.color.r * shade, land_.color.g * shade, land_.color.b * shade};
    }
    // Each call moves the generator on. One more call anywhere shifts all that is placed after it.
    float Between(float least, float most) { return least + (most - least) * static_cast<float>(random_.NextDouble()); }

private:
    struct Crater {
        Vector2 middle;
        float radius;
    };
    // Refers to the table, which has to outlive the terrain.
    const Land& land_;
    Engine::Random random_{11};
    Tovu::MathLib::Noise3 noise_{Engine::Random(5)};
    std::vector<Crater> craters_;
};

struct Parts {
    std::vector<Vector3> places;
    std::vector<Vector3> normals;
    std::vector<Color32> colors;
    std::vector<std::uint32_t> triangles;

    std::string Encode() const {
        Engine::Mesh mesh;
        mesh.SetPositions(places);
        mesh.SetNormals(normals);
        mesh.SetColors(colors);
        mesh.SetTriangles(triangles);
        return Engine::EncodeMesh(mesh);
    }
};

// Rings that get wider with the distance.
void AddSoil(const Terrain& terrain, Parts& parts) {
    constexpr std::uint32_t kRings = 84;
    constexpr std::uint32_t kSectors = 112;
    for (std::uint32_t ring = 0; ring <= kRings; ++ring) {
        const float part = static_cast<float>(ring) / kRings;
        // Grows with the exponent: the first step is about 0.017 wide and the last about 2.3, so
        // the detail is where the spacecraft stands.
        const float away = kReach * (std::exp(part * 5) - 1) / (std::exp(5.0f) - 1);
        for (std::uint32_t sector = 0; sector <= kSectors; ++sector) {
            const float angle = 2 * kPi * static_cast<float>(sector) / kSectors;
            const Vector2 at{away * std::cos(angle), away * std::sin(angle)};
            const auto i = static_cast<std::uint32_t>(parts.places.size());
            parts.places.push_back({at.x, terrain.Height(at), at.y});
            parts.normals.push_back(terrain.Normal(at));
            parts.colors.push_back(terrain.ColorAt(at));
            // The last ring and the last sector only close the quads before them. The last sector
            // lies on the first one, but has corners of its own.
            if (ring == kRings || sector == kSectors) continue;
            const std::uint32_t out = i + kSectors + 1;
            parts.triangles.insert(parts.triangles.end(), {i, i + 1, out, out, i + 1, out + 1});
        }
    }
}

void AddStone(const Land& land, Terrain& terrain, Vector2 at, float size, int rings, std::uint32_t seed, Parts& parts) {
    const auto stone = Tovu::Sky::MakeRock(rings, seed);
    const auto first = static_cast<std::uint32_t>(parts.places.size());
    const float shade = terrain.Between(0.75f, 1.15f);
    const Color color{land.stones.r * shade, land.stones.g * shade, land.stones.b * shade};
    for (std::size_t i = 0; i < stone->Positions().size(); ++i) {
        const Vector3& p = stone->Positions()[i];
        // The whole stone takes the height under its middle, raised by a quarter of its size, so
        // the lower part sinks into the soil.
        parts.places.push_back(Vector3{at.x, terrain.Height(at) + 0.25f * size, at.y} + p * size);
        parts.normals.push_back(stone->Normals()[i]);
        parts.colors.push_back(color);
    }
    // The stone counts its corners from zero, so they are moved past those that are already there.
    for (const std::uint32_t i : stone->Triangles()) parts.triangles.push_back(first + i);
}

// Some large ones, and gravel between them.
void AddStones(const Land& land, Terrain& terrain, Parts& parts) {
    const auto add = [&](std::uint32_t count, float reach, float largest, int rings) {
        for (std::uint32_t seed = 0; seed < count; ++seed) {
            // The power draws stones towards the middle: a draw of 0.25 gives only an eighth of
            // the reach.
            const float away = 0.75f + reach * std::pow(terrain.Between(0, 1), 1.5f);
            const float angle = terrain.Between(0, 2 * kPi);
            // The cube keeps most stones small. Those farther away are larger, by 12 percent for
            // each unit of distance, so that they can still be seen.
            const float size = largest * (0.24f + std::pow(terrain.Between(0, 1), 3.0f)) * (1 + 0.12f * away);
            AddStone(land, terrain, {away * std::cos(angle), away * std::sin(angle)}, size, rings, seed, parts);
        }
    };
    add(90, 7, 0.05f, 7);
    // A count of zero, as on the Moon, adds nothing and draws no random numbers.
    add(land.gravel, 9, 0.018f, 3);
}

// A half sphere that is looked at from inside.
std::string Sky() {
    const auto globe = Tovu::Sky::MakeGlobe(12);
    Parts parts;
    // A globe of radius 1 becomes 36 here, while the soil goes on to 40, so no gap opens at the
    // horizon.
    for (const Vector3& place : globe->Positions()) parts.places.push_back(place * (kReach * 0.9f));
    parts.triangles = globe->Triangles();
    return parts.Encode();
}

}  // namespace

void PackGround(const WriteModel& write) {
    for (const Land& land : kLands) {
        // A new terrain starts with the same seeds, so a change to one body's row leaves the other
        // body as it was.
        Terrain terrain(land);
        Parts ground;
        AddSoil(terrain, ground);
        AddStones(land, terrain, ground);
        std::map<std::string, std::string> files = {{"Ground.mesh", ground.Encode()}};
        std::string record = R"({"builder": "Model", "meshes": ["Ground"], "parts": [)";
        if (land.hasSky) {
            files["Sky.mesh"] = Sky();
            // The names in the record are those of the files without their ending, so both have to
            // change together.
            record =
                R"({"builder": "Model", "meshes": ["Sky", "Ground"], "parts": [{"mesh": "Sky", "shader": "Space/DustySky"}, )";
        }
        const std::string shader = land.hasSky ? "Space/DustyGround" : "Space/Ground";
        files["FakeSurface.json"] = record + R"({"mesh": "Ground", "shader": ")" + shader + R"("}]})";
        write("Missions/" + std::string(land.body) + "/FakeSurface", files);
    }
}
