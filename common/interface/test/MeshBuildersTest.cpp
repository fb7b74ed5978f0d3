/*
 * Builds meshes from pushed vertices and compares the results with counts and indices worked out
 * by hand. Vertices gather in a builder, a split cuts them into meshes that wait there, and Pop
 * hands these out from the last to the first until it returns null. The label tests then turn text
 * into quads, bend them round a cylinder and join labels by texture. They draw on the global
 * fonts, so global state is reset around them.
 */
#include <gtest/gtest.h>

#include "common/foundation/test/LogCapture.h"
#include "common/interface/meshes/POIMeshBuilder.h"
#include "common/interface/meshes/ProceduralMesh.h"
#include "engine/base/Global.h"
#include "engine/render/Texture.h"
#include "engine/text/Font.h"

namespace Tovu {
namespace {

using Engine::Global;
using Engine::Mesh;
using Engine::Vector3;
using SceneLib::ProceduralMesh;

TEST(ProceduralMeshTest, CutsMeshesAtWholeQuads) {
    struct Case {
        int positions;
        std::vector<int> vertices;  // from the last mesh to the first
    };
    // A mesh holds at most 65000 vertices here, and an unfinished quad is dropped: 65007 leaves 7
    // after the first mesh, of which 4 make a quad and 3 are lost.
    const Case cases[] = {{0, {}}, {3, {}}, {65000, {65000}}, {65004, {4, 65000}}, {65007, {4, 65000}}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.positions);
        ProceduralMesh builder;
        builder.PushPosition({1, 2, 3}, c.positions);
        builder.SplitQuads();
        std::vector<int> vertices;
        while (const auto mesh = builder.Pop()) {
            vertices.push_back(mesh->VertexCount());
            EXPECT_EQ(mesh->TriangleCount(), mesh->VertexCount() / 2);
            EXPECT_TRUE(mesh->Colors().empty());
        }
        EXPECT_EQ(vertices, c.vertices);
    }
}

TEST(ProceduralMeshTest, JoinsTheStepsOfAStrip) {
    ProceduralMesh builder;
    for (int i = 0; i < 6; ++i) {
        builder.PushPosition({static_cast<float>(i), 0, 0});
        builder.PushNormal({0, 0, static_cast<float>(i)});
    }
    // Six vertices with five colours give a mesh without colours, not a short array. The six
    // normals are complete and stay.
    builder.PushColor(Engine::Color{1, 0, 0, 1}, 5);  // one too few
    builder.SplitStrip();
    EXPECT_EQ(builder.Count(), 1);
    const auto mesh = builder.Pop();
    // Each step shares an edge with the one before: vertices 0 to 3 make the first quad, 2 to 5
    // the second, so six vertices give four triangles.
    EXPECT_EQ(mesh->Triangles(), (std::vector<std::uint32_t>{0, 1, 2, 3, 2, 1, 2, 3, 4, 5, 4, 3}));
    EXPECT_EQ(mesh->Normals()[5], Vector3(0, 0, 5));
    EXPECT_TRUE(mesh->Colors().empty());
}

TEST(ProceduralMeshTest, WarnsOfMeshesThatNobodyTook) {
    const LogCapture log;
    ProceduralMesh builder;
    builder.Discard(true);
    EXPECT_TRUE(log.Lines().empty());
    builder.PushPosition({}, 4);
    builder.SplitQuads();
    builder.Discard(true);
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"ProceduralMesh generated too many meshes!"});
    EXPECT_EQ(builder.Pop(), nullptr);
}

TEST(TextLabelTest, HasAQuadForEachCharacterAndBends) {
    const auto label = POIMeshBuilder::BuildPlainTextMesh("Mon", Global<Engine::Fonts>().Default(), 40);
    Mesh& mesh = *label.mesh;
    EXPECT_TRUE(label.texture);
    EXPECT_EQ(mesh.VertexCount(), 12);
    EXPECT_EQ(mesh.Triangles().size(), 18u);
    const Engine::Bounds flat = mesh.GetBounds();
    EXPECT_NEAR(flat.center.x, 0, 3);
    EXPECT_NEAR(flat.center.y, 0, 8);
    EXPECT_GT(flat.extents.x, 30);

    constexpr float kRadius = 100;
    std::vector<Vector3> positions = mesh.Positions();
    // Heights become arc lengths: a point at height y ends at radius * sin(y / radius), so 10
    // above the middle is a turn of a tenth of a radian.
    positions[0] = {7, flat.center.y, 0};
    positions[1] = {7, flat.center.y + kRadius * 0.1f, 0};
    positions[2] = {7, flat.center.y - kRadius * 0.1f, 0};
    mesh.SetPositions(positions);
    POIMeshBuilder::MakeCylindricalMesh(0, kRadius, mesh);
    EXPECT_NEAR(mesh.Positions()[0].y, kRadius * std::sin(flat.center.y / kRadius), 1e-3f);
    for (const Vector3& p : mesh.Positions()) EXPECT_NEAR(std::hypot(p.y, p.z), kRadius, 1e-3f);
    EXPECT_LT(mesh.GetBounds().center.z, -90);
    Engine::ResetGlobals();
}

TEST(POIMeshBuilderTest, JoinsLabelsOfOneTexture) {
    Engine::ResetGlobals();
    const Engine::Font& font = Global<Engine::Fonts>().Default();
    const auto make = [&](const char* text) { return POIMeshBuilder::BuildPlainTextMesh(text, font, 20); };
    std::vector<POIMeshBuilder::TextLabel> labels{make("12"), {}, make("345"), make("6")};
    // Labels 0 and 3 still share a texture and are joined although they are not neighbours. The
    // empty label adds nothing.
    labels[2].texture = std::make_shared<Engine::Texture>(4, 4);  // as when the first one was full
    const auto joined = POIMeshBuilder::JoinLabels(labels);
    ASSERT_EQ(joined.size(), 2u);
    EXPECT_EQ(joined[0].texture, labels[0].texture);
    EXPECT_EQ(joined[0].mesh->VertexCount(), 12);
    // "12" fills vertices 0 to 7 and indices 0 to 11, so "6" starts at vertex 8 and index 12, with
    // its indices raised by 8.
    EXPECT_EQ(joined[0].mesh->Positions()[8], labels[3].mesh->Positions()[0]);
    EXPECT_EQ(joined[0].mesh->Triangles()[12], 8 + labels[3].mesh->Triangles()[0]);
    EXPECT_EQ(joined[1].mesh->Uv(), labels[2].mesh->Uv());
}

}  // namespace
}  // namespace Tovu
