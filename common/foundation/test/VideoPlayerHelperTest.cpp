/*
 * Checks whether video is judged usable by the colors a film shows, and that the verdict is kept
 * for later starts. Ask() acts out a whole start with two questions and returns the answers as
 * text, so a test is a row of such starts with different films. Two more tests cover the text size
 * of the device and the log file.
 */
#include "common/foundation/device/VideoPlayerHelper.h"

#include "common/foundation/device/Accessibility.h"
#include "common/foundation/metrics/FileLogger.h"
#include "common/foundation/test/Fixture.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu {
namespace {

using Engine::Global;

class VideoPlayerHelperTest : public ServicesTest {
protected:
    VideoPlayerHelperTest() { Engine::RenderTest::TestWindow(); }

    // Each answer, "True" or "False", with a star when it came later.
    std::string Ask() {
        // A new start, but on the same data folder: an answer stored by an earlier Ask() can come
        // back without a star.
        Reset();
        Global<Engine::Clock>().SetFixedStep(0.1);
        // Points the program to a folder without the shipped film, so that video_ alone decides
        // what is played.
        if (!hasFilm_) Global<Engine::Folders>().SetReadOnlyData(data_.Path());
        Phone().answers.video = video_;
        std::string answers;
        // The second question comes while the first may still be waiting; neither may be lost.
        for (int i = 0; i < 2; ++i) {
            VideoPlayerHelper::Instance()->CheckIsSupported([&](bool isSupported, bool isAsync) {
                answers += (isSupported ? "True" : "False") + std::string(isAsync ? "* " : " ");
            });
        }
        // Waits up to 60 frames, six seconds, and stops at the first answer, so both answers have
        // to arrive in the same frame.
        for (int i = 0; i < 60 && answers.empty(); ++i) Frame();
        return answers;
    }

    std::shared_ptr<Engine::Texture> video_;
    bool hasFilm_ = false;
};

TEST_F(VideoPlayerHelperTest, TheShippedFilmShowsItsColors) {
    hasFilm_ = true;
    EXPECT_EQ(Ask(), "True* True* ");
    EXPECT_EQ(Ask(), "True True ");
}

TEST_F(VideoPlayerHelperTest, LooksAtTheColorsOnce) {
    EXPECT_EQ(Ask(), "False* False* ");  // nothing can be played, which may change
    // Four pixels of three bytes: blue and green in the first row, white and red in the second.
    video_ =
        std::make_shared<Engine::Texture>(Engine::Image{2, 2, 3, {0, 0, 255, 0, 255, 0, 255, 255, 255, 255, 0, 0}});
    // Without the point filter the four colors would blend where they meet.
    video_->SetFilter(Engine::TextureFilter::Point);
    EXPECT_EQ(Ask(), "True* True* ");
    video_ = nullptr;
    // There is no film to play any more, so this answer comes from what was stored.
    EXPECT_EQ(Ask(), "True True ");
}

TEST_F(VideoPlayerHelperTest, OtherColorsAreNoVideo) {
    video_ = std::make_shared<Engine::Texture>(Engine::Image{1, 1, 3, {0, 0, 0}});
    EXPECT_EQ(Ask(), "False* False* ");
    // A film that plays in the wrong colors is a lasting no, unlike the case above where nothing
    // could be played.
    EXPECT_EQ(Ask(), "False False ");
}

TEST_F(ServicesTest, TheSizeOfTextsIsAskedForAgainAfterAPause) {
    auto& accessibility = Global<Engine::Scene>().Add("Accessibility").Add<Accessibility>();
    int changes = 0;
    const auto token = accessibility.PreferredContentSizeChanged.Subscribe([&] { ++changes; });
    // The scale of 1.0 is no change and raises no event; 1.3 raises the one that is counted.
    for (const float scale : {1.0f, 1.3f}) {
        Phone().facts.fontScale = scale;
        Global<Engine::Scene>().Pause(true);
        Global<Engine::Scene>().Pause(false);
    }
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(accessibility.PreferredContentSizeMultiplier(), 1.3f);
}

TEST_F(ServicesTest, TheLogGoesToAFileWithoutGoingRound) {
    FileLogger& logger = *FileLogger::Instance();
    logger.StartLog();
    Engine::Log::Info("first");  // there is no dispatcher, which is an error line of its own
    Engine::Log::Warning("second");
    logger.StopLog();
    Engine::Log::Info("late");
    // Lines are numbered from 0. Neither the line logged after StopLog() nor the error about the
    // dispatcher may be in the file.
    EXPECT_EQ(Engine::Files::Read(FileLogger::LogPath()), "0: Log: first stack: \n1: Warning: second stack: \n");
    // A second start keeps the log of the first one under PrevLogPath().
    logger.StartLog();
    EXPECT_TRUE(Engine::Files::Exists(FileLogger::PrevLogPath()));
}

}  // namespace
}  // namespace Tovu
