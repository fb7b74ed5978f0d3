/*
 * Takes pictures of the running application and judges them by their pixels. SmallSky draws the
 * cameras into one texture and shrinks the part with the sky, so that single pixels matter little.
 * One test compares the result with an approved picture, the other looks at the brightness of a
 * few rows.
 */
#include "app/screens/test/ApplicationFixture.h"
#include "engine/render/ActiveCameras.h"
#include "engine/render/Graphics.h"
#include "engine/render/Image.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Image;

class PictureTest : public ApplicationTest {
protected:
    // What the screen shows between its bars, each block of pixels as one.
    static Image SmallSky() {
        constexpr int kBlock = 6;
        // The edges count in blocks of 6 pixels, so the sky covers pixels 0 to 311 across and 204
        // to 551 upwards, and the small picture has 52 by 58 pixels.
        constexpr struct { int left, bottom, right, top; } kSky{0, 34, 52, 92};
        const auto& screen = Global<Engine::Screen>();
        auto& graphics = Global<Engine::Graphics>();
        const auto target = std::make_shared<Engine::RenderTexture>(screen.Width(), screen.Height(),
                                                                    Engine::RenderTexture::DepthBuffer::Bits24);
        // This is a copy, so sorting does not disturb the engine's own list. Cameras draw in order
        // of depth, later ones over earlier ones, and the stable sort keeps the order of equals.
        std::vector<Engine::Camera*> cameras = Global<Engine::ActiveCameras>().all;
        std::ranges::stable_sort(cameras, {}, &Engine::Camera::Depth);
        for (Engine::Camera* camera : cameras) {
            // A camera with a target draws into a texture of its own and is no direct part of the
            // screen.
            if (camera->Target()) continue;
            camera->SetTarget(target);
            camera->Render();
        }
        graphics.SetTarget(target);
        const Image all = graphics.ReadPixels();
        graphics.SetTarget(nullptr);

        Image small{kSky.right - kSky.left, kSky.top - kSky.bottom, 3, {}};
        for (int y = kSky.bottom; y < kSky.top; ++y) {
            for (int x = kSky.left; x < kSky.right; ++x) {
                for (int c = 0; c < 3; ++c) {
                    int sum = 0;
                    for (int i = 0; i < kBlock * kBlock; ++i) {
                        // The remainder gives the column and the quotient the row within the
                        // block: i = 13 is column 1, row 2.
                        sum += all.At(x * kBlock + i % kBlock, y * kBlock + i / kBlock)[c];
                    }
                    small.pixels.push_back(static_cast<std::uint8_t>(sum / (kBlock * kBlock)));
                }
            }
        }
        return small;
    }

    // Whoever changes the looks on purpose copies the new picture over the approved one.
    static void ExpectLooksLike(const Image& picture, const std::string& name) {
        constexpr int kTolerance = 32;  // of 255: letters differ with the release of their font
        const std::string path = Beside("pictures/" + name);
        const std::string own = testing::TempDir() + name;
        // The picture is written before anything is compared, so it is there to look at, or to
        // copy, when the comparison fails.
        Engine::Files::Write(own, Engine::EncodePng(picture));
        // A missing file becomes an empty text, which cannot be decoded, so it is reported with
        // its path.
        const auto approved = Engine::DecodeImage(Engine::Files::Read(path).value_or(""));
        ASSERT_TRUE(approved) << path;
        // Without equal sizes the loops below could read past the end of the approved picture.
        ASSERT_EQ(approved->pixels.size(), picture.pixels.size());
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) {
                for (int c = 0; c < 3; ++c) {
                    ASSERT_NEAR(picture.At(x, y)[c], approved->At(x, y)[c], kTolerance)
                        << x << ", " << y << ": " << own << " is not like " << path;
                }
            }
        }
    }
};

TEST_F(PictureTest, TheMainScreenShowsTheWholeMilkyWay) {
    Engine::RenderTest::TestWindow();
    GoToReykjavik();
    Start("2026-07-18T01:00Z");
    EXPECT_EQ(Do("wait 8"), "");
    // The place changes while the application runs, so the picture also depends on the sky
    // following the new location.
    ServiceProvider::LocationProvider()->SetCurrentLocation({32.65, -16.91, 0});
    EXPECT_EQ(Do("wait 3"), "");
    ExpectLooksLike(SmallSky(), "milky-way.png");
}

TEST_F(PictureTest, TheGlobeIsDarkBelowItsGround) {
    Engine::RenderTest::TestWindow();
    GoToReykjavik();
    Start("2026-07-18T01:00Z");
    // The view follows the device, which is held low.
    EXPECT_EQ(Do("wait 8\ntap 84,678\nwait 1\nhold 0,6\nwait 1"), "");
    const Image sky = SmallSky();
    // Rows 14 to 22 at column 12 are pixels 288 to 341 upwards and 72 to 77 across. Index 1 is
    // green, which has to stay below 30 of 255.
    for (int y = 14; y < 23; ++y) EXPECT_LT(sky.At(12, y)[1], 30) << "row " << y;
}

}  // namespace
}  // namespace Tovu::Quenvar
