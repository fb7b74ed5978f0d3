/*
 * Fits a picture of 200 by 100 into a frame of 100 by 100 and compares the size of the sprite and
 * the part of the texture it shows. All cases share one sprite, so what a case leaves behind is
 * the start of the next.
 */
#include "common/content/pictures/Scaler.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface {
namespace {

class ScalerTest : public InterfaceTest {
protected:
    // The base has to go first, since the frame hangs below its root. FitPicture needs the
    // material, or it does nothing.
    void SetUp() override {
        InterfaceTest::SetUp();
        frame = &Make(*root, "Frame", {100, 100});
        sprite = &Make<Sprite>(*frame, "Picture");
        sprite->SetMaterial(std::make_shared<Engine::Material>("Sprite"));
        sprite->SetTexture(std::make_shared<Engine::Texture>(200, 100));
        Frame();
    }

    Control* frame = nullptr;
    Sprite* sprite = nullptr;
};

TEST_F(ScalerTest, PicturesFillFramesFitIntoThemOrBlendBetweenBoth) {
    // In each row the offset is (uv - 1) / 2, which centres the picture: 2 gives 0.5. Halfway
    // between filling and fitting, uv is 1.5 and the height 100 / 1.5 = 66.7. The Calinfo mode
    // adds 0.2 and 0.1 to uv at progress 0, and a quarter of that at 0.5.
    const struct {
        ScaleMode mode;
        float progress;
        Vector2 uv;
        Vector2 offset;
        Vector2 size;
    } cases[] = {
        {ScaleMode::ScaleFill, 0.5f, {1, 1}, {0, 0}, {200, 100}},
        {ScaleMode::AspectFill, 0.5f, {2, 1}, {0.5f, 0}, {100, 100}},
        {ScaleMode::AspectFit, 0.5f, {1, 1}, {0, 0}, {100, 50}},
        {ScaleMode::AspectFillToFit, 0, {2, 1}, {0.5f, 0}, {100, 100}},
        {ScaleMode::AspectFillToFit, 0.5f, {1.5f, 1}, {0.25f, 0}, {100, 66.7f}},
        {ScaleMode::AspectFillToFit, 1, {1, 1}, {0, 0}, {100, 50}},
        {ScaleMode::AspectFillToFitCalinfo, 0, {2.2f, 1.1f}, {0.6f, 0.05f}, {100, 100}},
        {ScaleMode::AspectFillToFitCalinfo, 0.5f, {1.55f, 1.025f}, {0.275f, 0.0125f}, {100, 66.7f}},
        {ScaleMode::AspectFillPixelPerf, 0, {2, 1}, {0.5f, 0}, {100, 100}},
        {ScaleMode::AspectFillPixelPerfToFit, 1, {1, 1}, {0, 0}, {100, 50}},
        {ScaleMode::Default, 0, {1, 1}, {0, 0}, {100, 50}},  // as the one before left it
    };
    for (const auto& [mode, progress, uv, offset, size] : cases) {
        FitPicture(sprite, {200, 100}, *frame, mode, progress);
        const std::string name = "mode " + std::to_string(static_cast<int>(mode));
        EXPECT_NEAR(sprite->uv_size.x, uv.x, 1e-5) << name;
        EXPECT_NEAR(sprite->uv_size.y, uv.y, 1e-5) << name;
        EXPECT_NEAR(sprite->uv_left, offset.x, 1e-5) << name;
        EXPECT_NEAR(sprite->uv_top, offset.y, 1e-5) << name;
        // The tolerance is wider than above because 66.7 is a rounded value.
        EXPECT_NEAR(sprite->designSize.x, size.x, 0.05) << name;
        EXPECT_NEAR(sprite->designSize.y, size.y, 0.05) << name;
    }
}

TEST_F(ScalerTest, TheMiddleOfAWidePictureShows) {
    FitPicture(sprite, {200, 100}, *frame, ScaleMode::AspectFill, 0);
    // A uv size of 2 means that half the width shows, from 0.5 / 2 = 0.25 on: a quarter is cut off
    // at either side.
    const Engine::Rect shown = sprite->UvRect();
    EXPECT_NEAR(shown.x, 0.25f, 1e-5);
    EXPECT_NEAR(shown.width, 0.5f, 1e-5);
    EXPECT_NEAR(shown.height, 1, 1e-5);
}

TEST_F(ScalerTest, WithoutASizeOrAMaterialNothingHappens) {
    const Vector2 before = sprite->designSize;
    // This case must come before the material is taken away, or it would not show that a missing
    // size alone is enough to change nothing.
    FitPicture(sprite, {}, *frame, ScaleMode::AspectFit, 0);
    sprite->SetMaterial(nullptr);
    FitPicture(sprite, {200, 100}, *frame, ScaleMode::AspectFit, 0);
    FitPicture(nullptr, {200, 100}, *frame, ScaleMode::AspectFit, 0);
    EXPECT_EQ(sprite->designSize, before);
}

}  // namespace
}  // namespace Tovu::Interface
