/*
 * Checks the meshes that draw orbits and tails: what each vertex carries, which pixels come out,
 * and where the object stands relative to the viewer. Samples are handed to GenerateMesh with a
 * range of indices and a base point, from which the vertices are measured. The shader then widens
 * the line, so width, gaps and dots can be seen in drawn pixels alone. Tests that move the viewer
 * go through a frame update first, because the object is placed again there.
 */
#include "sky/model/frames/SkyHost.h"
#include "sky/render/lines/LineMesh.h"

#include <map>
#include <numbers>

#include "engine/render/test/RenderFixture.h"
#include "sky/model/frames/ITrajectoryObject.h"
#include "sky/model/test/StillViewer.h"

namespace Tovu::Sky {
namespace {

using Engine::Vector2;
using Engine::Vector3;
using Engine::Vector4;
using MathLib::QuaternionD;
using MathLib::Vector3D;

// Wide enough to show every sample of the tests that use it, whose indices stay between 0 and 101.
constexpr LineMesh::Range kAll{.from = 1000, .firstVisible = 0, .lastVisible = 1000};

// The index of the first sample may be other than 0, even negative, and the range given to
// GenerateMesh counts in the same indices.
MathLib::IndexedDeque<Vector3D> Samples(const std::vector<Vector3D>& places, int firstIndex = 0) {
    MathLib::IndexedDeque<Vector3D> samples;
    for (const Vector3D& place : places) samples.AddLast(place);
    samples.SetFirstIndex(firstIndex);
    return samples;
}

// On a screen at one pixel a design point.
class LineMeshTest : public Engine::RenderTest {
protected:
    template <class T = LineMesh>
    static T& Add() {
        return Root().AddChild("line").Add<T>();
    }
    static const Engine::Mesh& MeshOf(const LineMesh& line) {
        return line.Object().Get<Engine::MeshRenderer>()->GetMesh();
    }
    static Engine::Material& MaterialOf(const LineMesh& line) {
        return *line.Object().Get<Engine::MeshRenderer>()->SharedMaterial();
    }
    // The scene has to be updated before drawing, so that lines can follow a viewer that has
    // moved.
    const Engine::Image& DrawNext() {
        Engine::Global<Engine::Scene>().BeginFrame();
        Engine::Global<Engine::Scene>().Update();
        return Draw();
    }
};

TEST_F(LineMeshTest, EachSampleKnowsItsNeighboursAndItsIndex) {
    LineMesh& line = Add();
    // Far away single precision would not tell these two apart.
    const Vector3D far{1e9, 0, 0};
    // At 1e9 neighbouring floats are 64 apart, so the base point must be subtracted in double
    // precision, before the places are narrowed.
    line.GenerateMesh(0, Samples({far, far + Vector3D{2, 1, 0}}, 100), kAll, far, {});
    const Engine::Mesh& mesh = MeshOf(line);
    EXPECT_EQ(mesh.VertexCount(), 8);
    EXPECT_EQ(mesh.Triangles(), (std::vector<std::uint32_t>{0, 1, 2, 2, 1, 3, 4, 5, 6, 6, 5, 7}));
    // All four corners of a sample share one position. The normal carries the sample before, the
    // tangent the one after and, in w, the index. At the ends the missing neighbour is mirrored: 2
    // * (0, 0, 0) - (2, 1, 0) gives (-2, -1, 0), and 2 * (2, 1, 0) - (0, 0, 0) gives (4, 2, 0).
    for (std::size_t corner = 0; corner < 4; ++corner) {
        EXPECT_EQ(mesh.Positions()[corner], Vector3());
        EXPECT_EQ(mesh.Normals()[corner], Vector3(-2, -1, 0)) << "mirrored before the first";
        EXPECT_EQ(mesh.Tangents()[corner], Vector4(2, 1, 0, 100));
        EXPECT_EQ(mesh.Positions()[4 + corner], Vector3(2, 1, 0));
        EXPECT_EQ(mesh.Normals()[4 + corner], Vector3());
        EXPECT_EQ(mesh.Tangents()[4 + corner], Vector4(4, 2, 0, 101)) << "mirrored behind the last";
        EXPECT_EQ(mesh.Uv()[4 + corner], mesh.Uv()[corner]);
    }
}

TEST_F(LineMeshTest, FollowsItsSamplesAsTheyGrowAndShrink) {
    LineMesh& line = Add();
    // The counts go up and down, so a shorter line follows a longer one in the same mesh. The uv
    // list may stay longer than needed, but triangles and bounds must fit the new count.
    for (const int count : {3, 7, 2, 5}) {
        std::vector<Vector3D> places;
        for (int i = 0; i < count; ++i) places.emplace_back(i, 0, 0);
        line.GenerateMesh(0, Samples(places), kAll, {}, {});
        EXPECT_EQ(MeshOf(line).TriangleCount(), 2 * count);
        EXPECT_EQ(MeshOf(line).GetBounds().Max().x, static_cast<float>(count - 1)) << "nothing is left of longer ones";
        EXPECT_GE(MeshOf(line).Uv().size(), static_cast<std::size_t>(4 * count));
    }
    // A single sample has no direction to draw in, so the mesh comes out empty.
    line.GenerateMesh(0, Samples({{}}), kAll, {}, {});
    EXPECT_TRUE(MeshOf(line).IsEmpty());
}

TEST_F(LineMeshTest, KeepsItsWidthAndHidesWhatIsOutOfRangeAtAnyZoom) {
    camera->Object().SetLocalPosition({0, 0, -10});
    camera->SetRange(0.1f, 100);
    LineMesh& line = Add();
    line.lineWidth = 6;
    line.lineColor = {1, 0, 0, 0.8f};
    line.alpha = 0.5f;
    // The samples have indices 10 to 14, and 12 to 14 are visible: the part from x = 0 to x = 1.
    line.GenerateMesh(0, Samples({{-1, 0, 0}, {-0.5, 0, 0}, {}, {0.5, 0, 0}, {1, 0, 0}}, 10), {14, 12, 14}, {1, 0, 0},
                      {});
    line.Object().SetLocalPosition(Vector3(line.BasePosition()));
    // The half of the line that shows is 20, then 40 pixels long.
    for (const float degrees : {22.62f, 11.42f}) {
        camera->SetPerspective(degrees);
        DrawNext();
        // Line alpha and overall alpha multiply: 0.8 * 0.5 * 255 is 102, or 66 in hex, over black.
        EXPECT_EQ(At(-2, 0) + At(5, 0), "000000660000") << degrees;
        // A width of 6 covers the rows -3 to 2, so 3 and -4 stay black at both zooms.
        EXPECT_EQ(At(5, 2) + At(5, 3) + At(5, -3) + At(5, -4), "660000000000660000000000") << degrees;
    }
    EXPECT_EQ(At(39, 0) + At(41, 0), "660000000000");
}

TEST_F(LineMeshTest, ABentLineHasNeitherGapsNorOverlaps) {
    std::vector<Vector3D> circle;
    for (int i = 0; i <= 40; ++i) {
        const double angle = 2 * std::numbers::pi * i / 40;
        circle.emplace_back(30 * std::cos(angle), 30 * std::sin(angle), 0);
    }
    LineMesh& line = Add();
    line.lineWidth = 10;
    line.lineColor = {1, 0, 0, 0.4f};
    line.GenerateMesh(0, Samples(circle), {40, 0, 40}, {}, {});
    DrawNext();
    std::map<std::string, int> found;
    for (int x = -36; x < 20; ++x) {  // the ends meet at the right
        for (int y = -36; y < 36; ++y) {
            const double radius = std::hypot(x + 0.5, y + 0.5);
            // The line covers radii 25 to 35; one pixel is left out at each edge. A gap would show
            // as black, and an overlap would blend twice and come out brighter than 66, so one
            // colour proves both absent.
            if (radius > 26 && radius < 34) ++found[At(static_cast<float>(x), static_cast<float>(y))];
        }
    }
    EXPECT_EQ(found.size(), 1u);
    EXPECT_EQ(found.count("660000"), 1u);
}

TEST_F(LineMeshTest, DotsKeepTheirPlacesOnBothSidesOfTheFirstSample) {
    LineMesh& line = Add();
    line.dotWidth = 4;
    line.dotColor = {0, 1, 0, 1};
    std::vector<Vector3D> places;
    for (int i = -4; i <= 4; ++i) places.emplace_back(4 * i, 0, 0);
    // Every second one shows.
    line.GenerateMesh(0, Samples(places, -4), {-5, -4, 4}, {}, {});
    DrawNext();
    std::string row;
    for (int i = -4; i <= 4; ++i) row += At(static_cast<float>(4 * i), 0) == "00ff00" ? "o" : ".";
    EXPECT_EQ(row, "o.o.o.o.o");
}

// A path that lies across the sky's axes.
struct TurnedPath : ITrajectoryObject {
    const SolarOrbit* TrajectoryOrbit(double) const override { return nullptr; }
    const SolarObject* TrajectoryParent(double) const override { return nullptr; }
    void SetTrajectoryParent(const SolarObject*) override {}
    Vector3D TrajectoryPosition(double) const override { return {}; }
    Vector3D TrajectoryFocus(double, const IViewer&) const override { return {}; }
    QuaternionD TrajectoryRotation(double jd) const override { return QuaternionD::YRotation(jd); }
    double TrajectoryPeriod(double) const override { return 0; }
    double TrajectorySize(double) const override { return 0; }
    double TrajectoryObjectSize(double) const override { return 0; }
    NearFar TrajectoryLocalNearFar(const Vector3D&, double, const IViewer&) const override { return {}; }
};

std::string PlaceOf(const LineMesh& line) {
    return Vector3D(line.Object().LocalPosition()).ToString(3);
}

TEST_F(LineMeshTest, StandsWhereItsPathPassesTheViewer) {
    LineMesh& line = Add();
    const TurnedPath path;
    StillViewer viewer;
    line.trajectoryObject = &path;
    line.viewer = &viewer;
    constexpr double kQuarter = std::numbers::pi / 2;  // turns z to x
    // The quarter turn takes the base point (0, 0, 4) to (4, 0, 0), and the offset (0, 1, 0) is
    // added unturned.
    line.GenerateMesh(kQuarter, Samples({{0, 0, 4}, {0, 0, 5}}), kAll, {0, 0, 4}, {0, 1, 0});
    EXPECT_EQ(PlaceOf(line), "(4.000, 1.000, 0.000)");
    EXPECT_NEAR((line.Object().LocalRotation() * Vector3{0, 0, 1}).x, 1, 1e-6);

    viewer.place = {3, 0, 0};
    DrawNext();
    EXPECT_EQ(PlaceOf(line), "(1.000, 1.000, 0.000)") << "the line stays while the viewer moves";

    // The mesh stays as it is; only what the shader takes for the present place goes on.
    line.RefreshParameters(0, kAll, {0, 0, 4.5}, {});
    EXPECT_EQ(PlaceOf(line), "(-3.000, 0.000, 4.000)");
    EXPECT_EQ(MaterialOf(line).GetVector("_FromPoint"), Vector4(0, 0, 0.5f, 0));
}

TEST_F(LineMeshTest, ATailRunsFromTheOldestPlaceToThePresentOne) {
    StillViewer viewer;
    viewer.place = {0, 5, 0};
    SkyHost host;
    host.GetViewer = [&] { return &viewer; };
    auto& tail = Add<PlainLineMesh>();
    const Vector3D ring[] = {{30, 0, 0}, {99, 0, 0}, {10, 0, 0}, {20, 0, 0}};
    // The oldest entry is at 2, so the ring is read as 10, 20, 30; the last slot, 99, gives way to
    // the present place 40. Measured from 40 that makes -30, -20, -10 and 0.
    tail.GenerateMesh(ring, 2, {40, 0, 0});
    std::vector<float> way;
    for (std::size_t i = 0; i < 16; i += 4) way.push_back(MeshOf(tail).Positions()[i].x);
    EXPECT_EQ(way, (std::vector<float>{-30, -20, -10, 0}));
    EXPECT_EQ(PlaceOf(tail), "(40.000, -5.000, 0.000)");
    EXPECT_EQ(MaterialOf(tail).GetInt("_From"), 3);
}

}  // namespace
}  // namespace Tovu::Sky
