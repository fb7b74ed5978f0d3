/*
 * Drives the compass through its controller, the touch layers and a simulated phone, and checks
 * where the camera ends up and what is shown. Most cases choose a view with SetMode, often with a
 * duration of 0 to skip the fade, then send touches or set the phone's attitude, let frames pass
 * and compare rotations. The frames are needed because the view follows its targets with a delay.
 * Further cases check the arithmetic of the field of view and the points and lines of a day.
 */
#include <cmath>

#include "app/compass/orientation/SceneCore.h"
#include "app/compass/test/CompassFixture.h"
#include "common/foundation/device/AndroidPermissions.h"
#include "engine/base/Screen.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Quaternion;
using Engine::Vector2;

// Each frame lasts 1/60 s here, so the frame counts in the cases are times: 30 frames are the half
// second of a change of view.
class CompassControllerTest : public CompassTest {
protected:
    CompassControllerTest() { Engine::Global<Engine::Clock>().SetFixedStep(1 / 60.0); }

    Engine::SceneObject& Eye() const { return sphere_->mainCamera->Object(); }
    // In degrees, as the limits in the cases are; Angle itself gives radians.
    static float Difference(const Quaternion& a, const Quaternion& b) {
        return static_cast<float>(MathLib::QuaternionD::Angle(a, b) * MathLib::MathEx::Rad2Deg);
    }
};

TEST_F(CompassControllerTest, FadesIntoTheOtherViewInHalfASecond) {
    int ends = 0;
    // This view is already shown, so the call must return false and its callback must not run: the
    // count at the end is 1, from the second call.
    EXPECT_FALSE(sphere_->SetMode(false, false, 0.5f, [&] { ++ends; }));
    EXPECT_TRUE(sphere_->SetMode(true, true, 0.5f, [&] { ++ends; }));
    float highestStep = 0;
    float alpha = sphere_->Alpha();
    bool wasInside = false;
    // 33 frames are 0.55 s, a little more than the fade.
    for (int i = 0; i < 33; ++i) {
        Frame();
        // While the fade runs another change must be refused. From frame 28 on the call is left
        // out, since near the end it could be accepted and start a fade back.
        EXPECT_FALSE(i < 28 && sphere_->SetMode(false, false, 0.5f));
        highestStep = std::max(highestStep, std::abs(sphere_->Alpha() - alpha));
        alpha = sphere_->Alpha();
        if (sphere_->InsideMode() && !wasInside) {
            // The views may change places only while almost nothing is to be seen.
            EXPECT_LT(alpha, 0.05f);
        }
        wasInside = sphere_->InsideMode();
    }
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(alpha, 1);
    // Down to 0 and up again in 30 frames is about 0.07 a frame if even; 0.2 leaves room for
    // easing but not for a jump.
    EXPECT_LT(highestStep, 0.2f);
    EXPECT_EQ(Eye().Position(), Engine::Vector3{});
    EXPECT_LT(Difference(Eye().Rotation(), SceneCore::GyroCompass().OutputRotation()), 0.1f);
}

TEST_F(CompassControllerTest, AllOfTheSkyFadesTogether) {
    SetAll(true);
    for (const bool inside : {false, true}) {
        sphere_->SetMode(inside, false, 0);
        Frame();
        sphere_->SetAlpha(0.25f);
        int count = 0;
        for (const auto* renderer : sphere_->Object().GetAllBelow<Engine::MeshRenderer>()) {
            const Engine::Material& look = *renderer->SharedMaterial();
            // What is not active is not drawn, and the renderer named Picture is not held to the
            // sky's alpha.
            if (!renderer->Object().IsActiveInHierarchy() || renderer->Object().Name() == "Picture") continue;
            const auto alpha =
                std::min(look.HasProperty("_Alpha") ? look.GetFloat("_Alpha") : 1, look.GetColor("_Color").a);
            EXPECT_LE(alpha, 0.25f) << renderer->Object().Name() << (inside ? " inside" : " outside");
            ++count;
        }
        // Without enough renderers the loop would pass with nothing checked; the 72 balls of the
        // Milky Way alone are too few.
        EXPECT_GT(count, 100);
        sphere_->SetAlpha(1);
    }
}

// Goes through all four pairs of view and half. The first pole depends on the view alone; the
// second one and the gradient also need the lower half.
TEST_F(CompassControllerTest, OnlyTheWholeSkyFromInsideHasANadir) {
    for (const bool inside : {false, true}) {
        for (const bool upperHalf : {false, true}) {
            sphere_->SetMode(inside, false, 0);
            sphere_->SetUpperHalfOnly(upperHalf);
            EXPECT_EQ(sphere_->poles[0]->IsActive(), inside);
            EXPECT_EQ(sphere_->poles[1]->IsActive(), inside && !upperHalf);
            EXPECT_EQ(sphere_->gradient->IsActive(), inside && !upperHalf);
        }
    }
}

TEST_F(CompassControllerTest, TurnsOverToTheDeviceAndBackWithoutAJump) {
    for (const bool byDevice : {true, false}) {
        EXPECT_TRUE(sphere_->SetMode(false, byDevice, 0.5f));
        // 40 frames go past the 30 of the change, so its end is checked for a jump too. The limit
        // of 25 degrees is for a single frame, not for the whole way.
        for (int i = 0; i < 40; ++i) {
            const Quaternion before = Eye().Rotation();
            Frame();
            EXPECT_LT(Difference(before, Eye().Rotation()), 25) << i;
        }
    }
}

TEST_F(CompassControllerTest, ACameraThatLookedUpLooksDownFromOutside) {
    sphere_->SetMode(true, false, 0);
    // A negative x looks up. Outside, 30 up must become 30 down, and the heading 40 must become
    // -40, which is read as 320.
    Eye().SetLocalRotation(Quaternion::Euler(-30, 40, 0));
    sphere_->SetMode(false, false, 0);
    const Engine::Vector3 angles = Eye().LocalRotation().EulerAngles();
    EXPECT_NEAR(angles.x, 30, 1e-3);
    EXPECT_NEAR(angles.y, 320, 1e-3);
}

TEST_F(CompassControllerTest, TheHandTakesOverWhereTheDeviceLookedUp) {
    // Altitudes on both sides of the horizon: -30 must end as 30 and 40 as 40, with the heading of
    // 200 kept.
    for (const float altitude : {-30.0f, 10.0f, 40.0f}) {
        Phone().answers.attitude = Engine::SimulatedDevice::Attitude(200, altitude, 0);
        sphere_->SetMode(false, true, 0);
        Frames(2);
        sphere_->SetMode(false, false, 0.5f);
        // More than three seconds, far beyond the change of half a second, so that the view has
        // come to rest.
        Frames(200);
        const Engine::Vector3 angles = Eye().LocalRotation().EulerAngles();
        EXPECT_NEAR(angles.x, std::abs(altitude), 1) << "down by the same angle";
        EXPECT_NEAR(angles.y, 200, 1);
    }
}

// Nearly flat, as a compass lies in a hand: a little to one side it looks where its side points.
TEST_F(CompassControllerTest, TheGlobeStaysWhenTheHandTakesOverFromAPhoneThatLiesFlat) {
    for (const float roll : {0.0f, 45.0f, 90.0f, -90.0f, 170.0f}) {
        // 7 degrees from straight down. There a small tilt changes the heading a lot, so the whole
        // rotation is compared and not its angles.
        Phone().answers.attitude = Engine::SimulatedDevice::Attitude(120, -83, roll);
        sphere_->SetMode(false, true, 0);
        Frames(2);
        const Quaternion before = Eye().Rotation();
        sphere_->SetMode(false, false, 0.5f);
        Frames(200);
        EXPECT_LT(Difference(before, Eye().Rotation()), 15) << roll;
    }
}

TEST_F(CompassControllerTest, TheSkyStaysUnderTheFingerFromInside) {
    sphere_->SetMode(true, false, 0);
    Frame();
    const Vector2 middle = Engine::Global<Engine::Screen>().Size() / 2.0f;
    const Vector2 end = middle + Vector2{200, 150};
    // The direction in the sky that the finger takes hold of; at the end it must lie under the
    // finger's last place.
    const Engine::Vector3 touched = sphere_->mainCamera->ScreenRay(middle).direction;
    layers_->OnBegin(middle);
    for (int i = 1; i <= 20; ++i) {
        // 20 steps of 10 and 7.5 pixels add up to the 200 and 150 of the end.
        layers_->OnMove(middle + Vector2{10.0f * static_cast<float>(i), 7.5f * static_cast<float>(i)}, {10, 7.5f});
        Frame();
    }
    // The finger stays down, so the view catches up with it but does not glide on.
    Frames(60);
    const Engine::Vector3 under = sphere_->mainCamera->ScreenRay(end).direction;
    EXPECT_LT(MathLib::Vector3D::Angle(touched, under) * MathLib::MathEx::Rad2Deg, 3);
}

TEST_F(CompassControllerTest, TurnsWithTheDeviceAlsoWhenTheViewHasChangedUnderTwoFingers) {
    const auto pull = [&] {
        layers_->OnMove2({Vector2{300, 500}, {500, 500}}, {Vector2{10, 0}, {10, 0}});
        Frame();
    };
    sphere_->SetMode(true, true, 0);
    pull();
    // The view changes between two pulls of one gesture, with no OnEnd in between, so whatever the
    // gesture has begun must outlast the change or be dropped cleanly.
    sphere_->SetMode(false, true, 0);
    pull();
    layers_->OnEnd();
    const Quaternion before = Eye().Rotation();
    Phone().answers.attitude = Engine::SimulatedDevice::Attitude(90, 0, 0);
    Frames(2);
    // Compared with the rotation just before the phone turns, so a heading set by the pulls does
    // not count.
    EXPECT_NEAR(Difference(before, Eye().Rotation()), 90, 1);
}

TEST_F(CompassControllerTest, OnlyTwoFingersThatDragTogetherSetTheHeading) {
    struct Case {
        const char* what;
        Vector2 first;
        Vector2 second;  // of both the way in each frame
        bool turns;
    };
    // The slow pair makes just 20 pixels in 20 frames and must still count; a thumb that moves 0.2
    // pixels a frame must not.
    const Case cases[] = {
        {"together", {10, 0}, {10, 1}, true},
        {"slowly", {1, 0}, {1, 0}, true},
        {"apart", {-10, 0}, {10, 0}, false},
        {"away from a resting thumb", {0, 0}, {10, 0}, false},
        {"away from a thumb that trembles", {0.2f, 0}, {10, 0}, false},
    };
    sphere_->SetMode(true, true, 0);
    for (const Case& c : cases) {
        std::array<Vector2, 2> fingers{Vector2{300, 500}, {500, 500}};
        for (int i = 0; i < 20; ++i) {
            fingers = {fingers[0] + c.first, fingers[1] + c.second};
            // The places already include this frame's way, as OnMove2 takes the new places
            // together with the steps that led there.
            layers_->OnMove2(fingers, {c.first, c.second});
            Frame();
        }
        layers_->OnEnd();
        EXPECT_EQ(std::abs(sphere_->CalibrationDelta()) > 0.1f, c.turns) << c.what;
        // Each case starts from a heading of zero; a rest from the one before would pass for a
        // turn.
        sphere_->ResetCalibration();
    }
}

TEST_F(CompassControllerTest, ATapTellsItsPlaceInTheSky) {
    AzimuthAltitude tapped;
    const auto token = sphere_->OnClickEvent.Subscribe([&](float a, float h) { tapped = {a, h}; });
    sphere_->SetMode(true, false, 0);
    Frame();
    const Engine::Vector3 east(AzimuthAltitudeToDecart(90, 20));
    Eye().SetLocalRotation(Quaternion::Euler(-20, 90, 0));
    // The way there and back: a known direction becomes a pixel, and the tap on this pixel must
    // give the direction again. The camera is turned towards it first, so that it lies on the
    // screen.
    const Engine::Vector3 place = sphere_->mainCamera->WorldToScreen(east);
    sphere_->OnClick({place.x, place.y});
    EXPECT_NEAR(tapped.azimuth, 90, 0.1);
    EXPECT_NEAR(tapped.altitude, 20, 0.1);
}

TEST_F(CompassControllerTest, AWideScreenShowsAsMuchAcrossAsATallOneUp) {
    // The second argument is height by width: at 0.5 half the tangent of 30 degrees remains,
    // 0.289, which makes 32.2 degrees. On a tall screen, as with 2, the angle stays as it is.
    EXPECT_NEAR(CompassController::CameraFovByUniversal(60, 0.5), 32.2, 0.05);
    EXPECT_NEAR(CompassController::UniversalFovByCamera(CompassController::CameraFovByUniversal(60, 0.5), 0.5), 60,
                1e-9);
    EXPECT_EQ(CompassController::CameraFovByUniversal(60, 2), 60);
}

TEST_F(CompassControllerTest, TheSkyIsAsLargeAsInThePictureOfTheCamera) {
    AndroidPermissions::Request(AndroidPermissions::Camera(), [](Engine::PermissionAnswer) {});
    Frames(2);
    sphere_->SetMode(true, true, 0);
    const auto* picture = sphere_->realityPlane->Object().GetBelow<Engine::MeshRenderer>();
    const double reach = std::tan(30 * MathLib::MathEx::Deg2Rad);  // of the camera, along its longer side
    // From tall over square to wide, so that the longer side changes from height to width.
    for (const auto& [width, height] : {std::pair(1080, 1920), {900, 1200}, {1000, 1000}, {1200, 900}, {2400, 1080}}) {
        Engine::Global<Engine::Screen>().Set(width, height, 420, {});
        Frames(2);
        const Engine::Vector3 half = picture->WorldBounds().extents;
        const double lens = std::tan(sphere_->mainCamera->FieldOfView() / 2 * MathLib::MathEx::Deg2Rad);
        // Both sides are a focal length in pixels: half the size divided by the tangent of half
        // the angle, once for the drawn sky and once for the picture. If they are equal, a star
        // lies on its image.
        EXPECT_NEAR(height / 2.0 / lens, std::max(half.x, half.y) / reach, 1) << width << " x " << height;
    }
}

TEST_F(CompassControllerTest, HoursOfADayStandOnItsWay) {
    const SkyParams day = ServiceProvider::SkyDataProvider()->CurrentDayParam();
    const auto& moon = ServiceProvider::SkyDataProvider()->MoonDataCalculator();
    const int before = sphere_->pointsFolder->ChildCount();
    // All 25 points go under one name, so a single removal must take them all.
    sphere_->AddPointsOfHours("hours", moon, day, 25, 6, {1, 1, 1, 1});
    EXPECT_EQ(sphere_->pointsFolder->ChildCount(), before + 25);
    sphere_->RemoveStaticPoint("hours");
    // Removing a name that is already gone must do nothing.
    sphere_->RemoveStaticPoint("hours");
    // The children are counted after a further frame, which gives the removed objects time to
    // leave the folder.
    Frame();
    EXPECT_EQ(sphere_->pointsFolder->ChildCount(), before);
}

TEST_F(CompassControllerTest, EveryLineOfADayHasAColour) {
    const SkyParams noon = ServiceProvider::SkyDataProvider()->CurrentParam();
    GoTo(30, 83);  // where all lights of a day come
    sphere_->AddStaticLinesOfSun("sun", noon, 2);
    sphere_->AddStaticLinesOfMoon("moon", noon, 2);
    EXPECT_GE(sphere_->linesFolder->ChildCount(), 13);
    // No line is asked for its colour; a missing one is expected to show as an error in the log.
    EXPECT_EQ(log_.Errors(), Texts{});
    // The names are independent: taking the Sun's lines away must leave the Moon's.
    sphere_->RemoveStaticLine("sun");
    EXPECT_FALSE(sphere_->ContainsStaticLine("sun"));
    EXPECT_TRUE(sphere_->ContainsStaticLine("moon"));
}

}  // namespace
}  // namespace Tovu::Quenvar
