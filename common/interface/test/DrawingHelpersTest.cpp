/*
 * Checks small helpers for drawing: colors as hex text, conversions between screen, viewport and
 * world points, the screen rectangle of an object, paths and layers of a subtree, the matrix for
 * drawing and the quad mesh. The fixture adds a camera with a field of view of 90 degrees, which
 * keeps the numbers simple: at distance d the screen shows 2 * d units from bottom to top. The
 * screen has 1000 x 2000 pixels, and centred points count from its middle.
 */
#include "common/interface/display/GLExt.h"
#include "common/interface/look/ColorHexExtension.h"
#include "common/interface/meshes/CameraExtensions.h"
#include "common/interface/meshes/SceneObjectExtensions.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/render/MeshRenderer.h"

namespace Tovu::Interface {
namespace {

using Engine::Vector3;

TEST(ColorHexTest, WritesTwoDigitsForEachPart) {
    // 0.5 * 255 = 127.5 is rounded to 128, which is 80 in hex.
    EXPECT_EQ(Hex({1, 0.5f, 0, 1}), "ff8000ff");
    EXPECT_EQ(Hex({1, 1, 1, 1}), "ffffffff");
    // Parts outside 0 to 1 are clamped, and 0.04 * 255 = 10.2 gives 0a with its leading zero.
    EXPECT_EQ(Hex({-1, 2, 0.04f, 0}), "00ff0a00");
}

class DrawingHelpersTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        camera = &Engine::Global<Engine::Scene>().Add("eye").Add<Engine::Camera>();
        camera->SetPerspective(90);
    }

    // A cube with sides of 2.
    Engine::SceneObject& Cube(const Vector3& place) {
        Engine::SceneObject& object = Engine::Global<Engine::Scene>().Add("cube");
        object.SetLocalPosition(place);
        // Two opposite corners are enough to span the bounding box. The expected rectangle needs
        // the box, as the far corner (1, 1, 1) alone would appear nearer to the middle than the
        // near face's edge.
        object.Add<Engine::MeshRenderer>().GetMesh().SetPositions(std::array<Vector3, 2>{{{-1, -1, -1}, {1, 1, 1}}});
        return object;
    }

    Engine::Camera* camera = nullptr;
};

TEST_F(DrawingHelpersTest, CentredPointsGoThereAndBack) {
    const Vector3 ahead{0, 0, 10};
    EXPECT_EQ(WorldToScreenCenteredPoint(*camera, ahead), Vector3(0, 0, 10));
    // This is the screen point (620, 660); z is the depth and passes through unchanged.
    const Vector3 point{120, -340, 7};
    EXPECT_EQ(ScreenToScreenCenteredPoint(*camera, ScreenCenteredToScreenPoint(*camera, point)), point);
    // The way through the world projects and unprojects, so it is compared with a tolerance,
    // unlike the plain shift above.
    const Vector3 world = ScreenCenteredToWorldPoint(*camera, point);
    EXPECT_NEAR(WorldToScreenCenteredPoint(*camera, world).x, point.x, 1e-2f);
    EXPECT_NEAR(WorldToScreenCenteredPoint(*camera, world).y, point.y, 1e-2f);
    EXPECT_EQ(ScreenCenteredViewPortToScreenPoint(*camera, {1, -1, 3}), Vector3(1000, 0, 3));
    EXPECT_EQ(ViewportToScreenCenteredPoint(*camera, {1, 0, 3}), Vector3(500, -1000, 3));
    EXPECT_EQ(ScreenCenteredToViewportPoint(*camera, {500, -1000, 3}), Vector3(1, 0, 3));
}

TEST_F(DrawingHelpersTest, ObjectsCoverARectangle) {
    // The near face is 4 away, where the screen's 2000 pixels show 8 units.
    const Engine::Rect middle = GetObjectScreenRect(Cube({0, 0, 5}), *camera, 10);
    // One unit is 250 pixels here. The face reaches from 500 - 250 to 500 + 250, and the margin of
    // 10 on both sides makes it 240 to 760.
    EXPECT_NEAR(middle.x, 240, 0.01f);
    EXPECT_NEAR(middle.y, 740, 0.01f);
    EXPECT_NEAR(middle.width, 520, 0.01f);
    EXPECT_NEAR(middle.height, 520, 0.01f);
    const Engine::Rect right = GetObjectScreenRect(Cube({50, 0, 5}), *camera);
    // Both edges lie beyond the right border and are clamped to 1000, which leaves no width.
    EXPECT_EQ(right.x, 1000);
    EXPECT_EQ(right.width, 0);
    // An object behind the camera gives an empty rectangle, not a mirrored one.
    EXPECT_EQ(GetObjectScreenRect(Cube({0, 0, -5}), *camera), Engine::Rect{});
}

TEST_F(DrawingHelpersTest, NamesTheWholePath) {
    auto& middle = Make(*root, "Mid");
    auto& leaf = Make(middle, "Leaf");
    EXPECT_EQ(FullName(leaf.Object()), "root/Mid/Leaf");
    EXPECT_EQ(FullName(root->Object()), "root");
}

TEST_F(DrawingHelpersTest, ALayerReachesAllDescendants) {
    auto& middle = Make(*root, "Mid");
    auto& leaf = Make(middle, "Leaf");
    auto& other = Make(*root, "Other");
    // The layer must reach inactive objects too, or they would show up on the old one once they
    // are switched on.
    leaf.Object().SetActive(false);
    middle.Object().SetLayerOfSubtree(7);
    EXPECT_EQ(leaf.Object().Layer(), 7);
    EXPECT_EQ(other.Object().Layer(), 0);
}

TEST_F(DrawingHelpersTest, MatricesLeadToThePicture) {
    const Engine::SceneObject& cube = Cube({0, 0, 5});
    // The cube's near upper edge: 1 of 4 units.
    const Engine::Vector4 corner = MVP(*camera, cube) * Engine::Vector4{0, 1, -1, 1};
    // The corner lies at (0, 1, 4) in the world, so w is 4 and the division gives 1 / 4.
    EXPECT_FLOAT_EQ(corner.y / corner.w, 0.25f);
}

TEST(GLExt, AQuadShowsAWholeTexture) {
    const auto mesh = CreateQuadMesh({1, 2, 3, 4});
    // The rectangle starts at (1, 2) and is 3 wide and 4 high, so it ends at (4, 6). The corners
    // go up the left side, then up the right.
    EXPECT_EQ(mesh->Positions(), (std::vector<Vector3>{{1, 2, 0.1f}, {1, 6, 0.1f}, {4, 2, 0.1f}, {4, 6, 0.1f}}));
    EXPECT_EQ(mesh->Uv(), (std::vector<Vector2>{{0, 0}, {0, 1}, {1, 0}, {1, 1}}));
    // Both triangles share the edge between corners 1 and 2 and run the same way round; otherwise
    // culling could drop one half.
    EXPECT_EQ(mesh->Triangles(), (std::vector<std::uint32_t>{0, 1, 2, 2, 1, 3}));
}

}  // namespace
}  // namespace Tovu::Interface
