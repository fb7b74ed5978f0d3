/*
 * Drives the cutaway view of a planet's inside on Earth and checks how it opens, turns its light,
 * loads and drops its parts, and maps its points to the screen. The fixture stops the clock and
 * puts the viewer beside the planet; the tests then step frames by hand. Of the two halves, o1
 * stays in place and o2 swings open. The opening is checked by frame counts, so waiting for the
 * surface to be enabled has to come before the counted frames.
 */
#include <array>

#include "mathlib/MathEx.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/render/surfaces/InteriorSurface.h"
#include "sky/render/surfaces/Interiors.h"
#include "sky/render/test/BodyFixture.h"

namespace Tovu::Sky {
namespace {

using Engine::Vector3;
using MathLib::Vector3D;

class InteriorTest : public BodyTest {
protected:
    void SetUp() override {
        BodyTest::SetUp();
        // A stopped clock keeps the planet in one place, so toViewer and the viewer's place stay
        // right for the whole test.
        time.SetJdSpeed(0);
        earth = Planet(3, "Earth");
        // Seen from the side, so that the light has a quarter turn to go.
        const Vector3D place = earth->GetPosition(time.Jd(), navigator);
        toViewer = Vector3D::Cross(place, Vector3D::up).Normalized();
        viewer.place = place + toViewer * 4;
        viewer.turn = MathLib::QuaternionD::LookRotation(-toViewer);
        body = &AddBody(*earth, {"NewSolid"});
        RunUntil([&] { return body->IsReady(); });
    }
    InteriorSurface& Interior() const { return static_cast<InteriorSurface&>(*body->GetSurface("Interior")); }
    // The moving half's own turn about y, in degrees: 0 is closed and 100 fully open.
    float Opened() const { return Interior().o2->Object().LocalRotation().EulerAngles().y; }
    // Between the light on the half that stays and a direction, in degrees.
    double FromLight(const Vector3D& direction) const {
        // The material holds _LightDir in the surface's own axes, so the surface's rotation must
        // be applied before it can be compared with a direction in the sky.
        const Engine::Material& ground = *Interior().o1->SharedMaterials().front();
        const Vector3 light = Interior().Object().Rotation() * ground.GetVector("_LightDir").XYZ();
        return Vector3D::Angle(Vector3D(light), direction) * MathLib::MathEx::Rad2Deg;
    }

    std::shared_ptr<PlanetSolarObject> earth;
    Vector3D toViewer;
    BaseBody* body = nullptr;
};

TEST_F(InteriorTest, OpensInTwoSecondsWhileTheLightTurnsToTheViewer) {
    std::vector<std::string> changes;
    SkyHost host;
    host.OnSurfaceChanged = [&](BaseBody&, const std::string& name) { changes.push_back(name); };
    body->SetSurfaceMode("InteriorMode");
    RunUntil([&] { return body->SurfaceEnabled("Interior"); });
    EXPECT_FALSE(body->SurfaceEnabled("NewSolid"));
    // Places are measured from the sun, so the negative of the planet's place points to the sun,
    // where the light starts.
    EXPECT_LT(FromLight(-earth->GetPosition(time.Jd(), navigator)), 1);
    RunFrames(10);
    // The half is still on its way here while the light has almost arrived: the light runs ahead
    // of the opening.
    EXPECT_GT(Opened(), 20);
    EXPECT_LT(Opened(), 80);
    EXPECT_LT(FromLight(toViewer), 3);
    // Interior is not reported yet, although it is enabled; its report comes once the half has
    // stopped.
    EXPECT_EQ(changes, std::vector<std::string>{"NewSolid"});
    RunFrames(12);
    EXPECT_NEAR(Opened(), 100, 0.01);
    EXPECT_LT(FromLight(toViewer), 0.1);
    EXPECT_EQ(changes.back(), "Interior");
    // The ground does not turn with the half.
    const Engine::Material& ground = *Interior().o2->SharedMaterials().front();
    // A turn of 100 degrees is 100/360 of the map's width, so an offset of about -0.278 takes back
    // what the half has turned.
    EXPECT_NEAR(ground.GetVector("_MainTexPlace").z, -100 / 360.0f, 1e-5);

    // It gives way to another object, but not to itself.
    body->SetOpacity(1);
    // With the opacity at 1, the alpha shows the fade alone: 0.25 while another or no object is
    // told about, 1 while it is this planet.
    Engine::Global<RenderShared>().surfaceFade = 0.25f;
    for (const bool isTold : {false, true}) {
        Engine::Global<InfoState>().skyObject = isTold ? earth : nullptr;
        RunFrames(1);
        EXPECT_EQ(ground.GetColor("_Color").a, isTold ? 1 : 0.25f);
    }

    body->SetSurfaceMode("BaseMode");
    RunFrames(10);
    EXPECT_TRUE(body->SurfaceEnabled("Interior")) << "it closes first";
    RunFrames(15);
    EXPECT_FALSE(body->SurfaceEnabled("Interior"));
    EXPECT_TRUE(body->SurfaceEnabled("NewSolid"));
    EXPECT_EQ(Opened(), 0);
}

TEST_F(InteriorTest, ShowsTheCoreThroughTheOpeningAndTheGroundBesideIt) {
    camera->SetPerspective(53);
    AddDarkroom();
    const Vector3D place = earth->GetPosition(time.Jd(), navigator);
    const float opensAt = InteriorOf("Earth")->opensAt;
    // Moves the viewer above a longitude at 20 degrees north, then turns the camera and shifts the
    // body to match, since the body stands relative to the viewer. The middle pixel then shows
    // that spot.
    const auto look = [&](double longitude) {
        const Vector3D above = MathLib::MathEx::LonLatDegToDecart(longitude, 20);
        const Vector3D direction = earth->LocalRotation(time.Jd()) * above;
        viewer.place = place + direction * 4;
        viewer.turn = MathLib::QuaternionD::LookRotation(-direction);
        camera->Object().SetLocalRotation(Engine::Quaternion(viewer.turn));
        body->Object().SetLocalPosition(Vector3(place - viewer.place));
        RunFrames(1);
        const std::uint8_t* pixel = Draw().At(kWidth / 2, kHeight / 2);
        return std::array<int, 3>{pixel[0], pixel[1], pixel[2]};
    };
    body->SetOpacity(1);
    body->SetSurfaceMode("InteriorMode");
    RunUntil([&] { return body->SurfaceEnabled("Interior"); });
    RunFrames(25);
    // The opening is 100 degrees wide, so 50 back from its edge is its middle, and 130 forward is
    // exactly opposite.
    for (const int part : look(opensAt - 50)) EXPECT_GT(part, 180) << "white hot";
    for (const int part : look(opensAt + 130)) EXPECT_LT(part, 180) << "the other side is as ever";
}

TEST_F(InteriorTest, WhatWasUnloadedMeanwhileDoesNotCount) {
    auto& interior = static_cast<InteriorSurface&>(*body->AddSurface("Interior", false));
    body->SetVisible(false);
    // Answers to the first load may arrive after the unload; if they counted, the surface would be
    // ready too early. The extra load must not double the parts either.
    interior.LoadResources();
    interior.UnloadResources();
    interior.LoadResources();
    interior.LoadResources();
    RunUntil([&] { return interior.IsReady(); });
    RunFrames(20);
    EXPECT_TRUE(interior.IsReady()) << "each part came once";
    // Only a weak pointer is kept, so the mesh can expire once the surface lets go.
    const std::weak_ptr<Engine::Mesh> half = interior.o1->SharedMesh();
    interior.UnloadResources();
    EXPECT_FALSE(interior.IsReady());
    RunUntil([&] { return half.expired(); });
}

TEST_F(InteriorTest, KnowsWhereItsPlacesAreOnTheScreen) {
    auto& interior = static_cast<InteriorSurface&>(*body->AddSurface("Interior", false));
    RunFrames(1);
    const Vector3D local{0.3, 0.2, -0.1};
    EXPECT_LT(Vector3D::Distance(interior.InverseTransformPoint(interior.TransformPoint(local)), local), 1e-6);
    const Engine::Vector2 middle = interior.LocalPointToScreenCentered({});
    EXPECT_NEAR(Length(middle), 0, 0.01);
    // The pole stands above the middle, 4 radii away: half the height of the picture is 2 radii there.
    const Vector3D pole = interior.Object().Rotation() * Vector3(0, 1, 0);
    const double up = Vector3D::Dot(pole, viewer.turn * Vector3D::up);
    const double nearer = Vector3D::Dot(pole, toViewer);
    // Perspective divides the height by the distance left, 4 - nearer. With up 0.9 and nearer 0.1
    // that is 0.9 / 3.9 / 0.5, or about 0.46 of half the picture.
    EXPECT_NEAR(interior.LocalPointToScreenCentered({0, 1, 0}).y, up / (4 - nearer) / 0.5 * kHeight / 2, 0.01);
}

}  // namespace
}  // namespace Tovu::Sky
