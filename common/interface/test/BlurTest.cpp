/*
 * Blurs parts of a picture that is red on the left and green on the right, then reads single
 * pixels back. The border between the halves is the probe: a blur mixes both colours there, while
 * a wrong offset or scale moves it. After setting rectangles or a viewport a test has to draw
 * before it reads a pixel. Rectangles count y from the top and the pixels read count it from the
 * bottom, hence the subtractions from the height.
 */
#include <array>

#include "common/interface/display/BlurManager.h"
#include "common/interface/display/BlurredInterfaceDynamicObject.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu::Interface {
namespace {

using Engine::Image;
using Engine::Material;
using Engine::RenderTexture;
using Engine::Texture;

class BlurTest : public Engine::RenderTest {
protected:
    // Left half red, right half green, as large as the screen.
    static std::shared_ptr<Texture> Halves() {
        Image image{kWidth, kHeight, 4, std::vector<std::uint8_t>(kWidth * kHeight * 4, 255)};
        for (int i = 0; i < kWidth * kHeight; ++i) {
            // Clears green in the left half and red in the right one; alpha keeps its 255.
            image.pixels[static_cast<std::size_t>(i) * 4 + (i % kWidth < kWidth / 2 ? 1 : 0)] = 0;
            image.pixels[static_cast<std::size_t>(i) * 4 + 2] = 0;
        }
        return std::make_shared<Texture>(std::move(image));
    }
    int Red(int x, int y) const { return picture.At(x, y)[0]; }
};

TEST_F(BlurTest, TheWorkAreaHasAMarginAndIsSmaller) {
    const BlurManager::WorkArea area = BlurManager().AreaOf({10.5f, 20.5f, 100.4f, 50.6f});
    EXPECT_EQ(area.inner, (Engine::Rect{10, 20, 100, 51}));
    // The margin is 6 pixels on each side, so 10 to 110 becomes 4 to 116. The working size is half
    // of that, rounded up: 63 rows give 32.
    EXPECT_EQ(area.whole, (Engine::Rect{4, 14, 112, 63}));
    EXPECT_EQ(area.width, 56);
    EXPECT_EQ(area.height, 32);
}

TEST_F(BlurTest, TellsOnceWhenItBeginsAndEnds) {
    auto& blur = camera->Object().Add<BlurManager>();
    std::string calls;
    blur.onBeginBlur.Add([&](BlurManager&) { calls += "begin "; });
    blur.onEndBlur.Add([&](BlurManager&) { calls += "end "; });
    blur.SetBlurredRects({{0, 0, 10, 10}});
    // Setting equal rectangles again must not raise a second begin.
    blur.SetBlurredRects({{0, 0, 10, 10}});
    blur.SetBlurredRects({});
    EXPECT_EQ(calls, "begin end ");
}

TEST_F(BlurTest, BlursOnlyItsRectanglesAndMeetsThePictureWithoutASeam) {
    auto& blur = camera->Object().Add<BlurManager>();
    blur.screenTexture = Halves();
    for (const auto type :
         {BlurManager::BlurType::StandardGauss, BlurManager::BlurType::FastGauss, BlurManager::BlurType::SimpleBlur}) {
        blur.blurType = type;
        // Two of them, 20 pixels high: near the top, and in the lower half at half strength.
        blur.SetBlurredRects({{20, 10, 61, 20}, {20, 50, 61, 20, 0.5f}});
        // The second one draws what was blurred before, which the device has lost at the third.
        for (int frame = 0; frame < 3; ++frame) {
            if (frame == 2) Engine::Global<Engine::Graphics>().ForgetAll();
            Draw();
            const int top = kHeight - 20;
            const int bottom = kHeight - 60;
            const int between = kHeight - 40;
            // This row lies between the two rectangles, so the border must still be sharp.
            EXPECT_EQ(Red(49, between), 255);
            EXPECT_EQ(Red(50, between), 0);
            EXPECT_NEAR(Red(49, top) + Red(50, top), 255, 25);
            EXPECT_LT(Red(49, top), 190);
            EXPECT_GT(Red(50, top), 65);
            // Half strength is the mean of the sharp and the blurred pixel: 255 and 141 give 198.
            EXPECT_NEAR(Red(49, bottom), (255 + Red(49, top)) / 2, 2);
            // At its left and right ends the blurred picture is as far from the edge as the sharp one.
            EXPECT_NEAR(Red(20, top), 255, 2);
            EXPECT_NEAR(Red(80, top), 0, 2);
        }
        blur.SetBlurredRects({});
        Draw();
    }
    // Only the place differs, not the size. If the first blur were shown again at the second
    // place, column 35 would get what belongs to column 45, close to the green half.
    for (const float left : {20.0f, 10.0f}) {
        blur.SetBlurredRects({{left, 10, 31, 20}});
        Draw();
    }
    EXPECT_NEAR(Red(35, kHeight - 20), 255, 2) << "another place shows another part";
}

TEST_F(BlurTest, ABackdropFollowsTheViewportOfEachCamera) {
    const auto glass = std::make_shared<Material>("Backdrop");
    glass->SetMainTexture(Halves());
    auto& panel = AddSprite(Root(), {0, 0}, {400, 400}, {1, 1, 1, 1}, glass);
    panel.Object().Add<BlurredInterfaceDynamicObject>();
    for (const Engine::Rect& viewport : {Engine::Rect{0, 0, 1, 1}, {0.25f, 0, 0.5f, 1}, {-0.1f, 0, 1, 1}}) {
        camera->SetViewport(viewport);
        Draw();
        EXPECT_EQ(Red(45, 40), 255);
        EXPECT_EQ(Red(55, 40), 0);
    }
    const Engine::Vector4 part = panel.OwnMaterial()->GetVector("_ViewPort");
    EXPECT_NEAR(part.x, 0, 1e-6);
    // A viewport from -0.1 to 0.9 is cut to the screen, which leaves 0 to 0.9.
    EXPECT_NEAR(part.z, 0.9f, 1e-6);
}

}  // namespace
}  // namespace Tovu::Interface
