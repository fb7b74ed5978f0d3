/*
 * Plays a thousand random actions on the compass screen, from touches and turns of the screen to
 * jumps in time and place, and checks after each that the view is still usable. The actions don't
 * wait for one another: a move may come without a touch before it, and one to three frames pass
 * between two actions, so movements may overlap. The random numbers start from a fixed seed, and
 * each check names its step, so that a failure can be played again.
 */
#include <cmath>

#include "app/compass/test/CompassFixture.h"
#include "engine/base/Screen.h"
#include "engine/math/Random.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Vector2;

class RandomHandsTest : public CompassTest {
protected:
    // Asks for the size on each call, because one of the actions turns the screen.
    Vector2 AnyPlace() {
        const Vector2 screen = Engine::Global<Engine::Screen>().Size();
        return {static_cast<float>(random_.NextDouble()) * screen.x,
                static_cast<float>(random_.NextDouble()) * screen.y};
    }
    double Any(double from, double to) { return from + random_.NextDouble() * (to - from); }
    float AnyAngle(double most) { return static_cast<float>(Any(-most, most)); }
    bool Perhaps() { return random_.Next(2) == 0; }

    void DoSomething() {
        switch (random_.Next(13)) {
            case 0:
                return layers_->OnBegin(AnyPlace());
            case 1:
                return layers_->OnEnd();
            case 2:
                return layers_->OnClick(AnyPlace());
            case 3:
                // The second pair are the movements, drawn without regard to the places, so they
                // can be as long as the whole screen.
                return layers_->OnMove2({AnyPlace(), AnyPlace()}, {AnyPlace(), AnyPlace()});
            case 4:
                layers_->OnWheel(static_cast<float>(Any(-5, 5)));
                return;
            case 5:
                sphere_->SetMode(Perhaps(), Perhaps(), Perhaps() ? 0.5f : 0);
                return;
            case 6:
                // Counted from the present date, so the jumps add up and can lead years away.
                return Time().SetJd(Time().Jd() + Any(-400, 400));
            case 7:
                return Place().SetCurrentLocation({Any(-90, 90), Any(-180, 180), 0});
            case 8:
                // The 12 must not exceed the number of entries in TableKinds.
                return layers_->SetKind(TableKinds[static_cast<std::size_t>(random_.Next(12))], Perhaps());
            case 9:
                return Engine::Global<Engine::Screen>().Turn();
            case 11:
                Phone().answers.attitude =
                    Engine::SimulatedDevice::Attitude(AnyAngle(360), AnyAngle(90), AnyAngle(180));
                return;
            case 10:
                return sphere_->SetUpperHalfOnly(Perhaps());
            default:
                // The difference of two places gives a movement in any direction.
                return layers_->OnMove(AnyPlace(), AnyPlace() - AnyPlace());
        }
    }

    Engine::Random random_{7};
};

TEST_F(RandomHandsTest, KeepTheViewWhole) {
    for (int i = 0; i < 1000; ++i) {
        DoSomething();
        Frames(1 + random_.Next(3));
        const Engine::SceneObject& eye = sphere_->mainCamera->Object();
        const MathLib::Vector3D forward = eye.Rotation() * Engine::Vector3{0, 0, 1};
        // A rotation that is no longer of unit length would stretch this vector. NaN fails here
        // too, since it is near nothing.
        ASSERT_NEAR(forward.Magnitude(), 1, 1e-3) << i;
        ASSERT_TRUE(std::isfinite(eye.Position().x)) << i;
        ASSERT_GT(sphere_->mainCamera->FieldOfView(), 1) << i;
        ASSERT_LT(sphere_->mainCamera->FieldOfView(), 150) << i;
        ASSERT_GE(sphere_->Alpha(), 0) << i;
        ASSERT_LE(sphere_->Alpha(), 1) << i;
    }
    EXPECT_EQ(log_.Errors(), Texts{});
}

}  // namespace
}  // namespace Tovu::Quenvar
