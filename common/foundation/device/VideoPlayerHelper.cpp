/*
 * Finds out whether videos really appear in a render texture, by playing a test video with four
 * coloured quarters and reading pixels back. Callers queue up behind one running check, which ends
 * in Finish: it logs the answer, may keep it in the preferences and calls everyone who waits. A
 * kept answer or an old system level settles the question without playing.
 */
#include "common/foundation/device/VideoPlayerHelper.h"

#include <algorithm>
#include <cstdlib>

#include "common/foundation/device/ActiveRenderTexture.h"
#include "common/foundation/metrics/Analytics.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/render/RenderTexture.h"

namespace Tovu {
namespace {

using Engine::Global;

constexpr const char* kKey = "Tovu.VideoPlayerHelper.IsSupported";
constexpr int kLastLevelWithout = 20;
constexpr double kPause = 0.5;
constexpr int kMostSamples = 8;
constexpr double kPatience = 4;

// Lower left blue, upper left white, lower right green, upper right red.
bool ShowsTheColors(const std::shared_ptr<Engine::RenderTexture>& picture) {
    if (!picture) return false;
    // Reading takes the pixels of the current target, so the picture is made the target for as
    // long as this object lives.
    const ActiveRenderTexture active(picture);
    const Engine::Image image = Global<Engine::Graphics>().ReadPixels();
    struct Sample {
        int x, y;
        std::uint8_t color[3];
    };
    constexpr Sample kSamples[] = {
        {1, 1, {0, 0, 255}}, {1, 3, {255, 255, 255}}, {3, 1, {0, 255, 0}}, {3, 3, {255, 0, 0}}};
    return std::ranges::all_of(kSamples, [&](const Sample& sample) {
        constexpr int kTolerance = 51;
        // Samples lie at a quarter and three quarters of each side, the middles of the four
        // fields: in a picture of 640 by 360, {1, 3} is the pixel (160, 270).
        const std::uint8_t* pixel = image.At(image.width * sample.x / 4, image.height * sample.y / 4);
        return std::ranges::all_of(std::array{0, 1, 2},
                                   [&](int i) { return std::abs(pixel[i] - sample.color[i]) < kTolerance; });
    });
}

}  // namespace

void VideoPlayerHelper::CheckIsSupported(Completion completion) {
    checkCompletions_.push_back(std::move(completion));
    if (checkCompletions_.size() > 1) return;  // the running check answers this one too
    const auto& preferences = Global<Engine::Preferences>();
    if (preferences.HasKey(kKey)) return Finish(preferences.GetInt(kKey) != 0, false, Keep::No);
    const int level = Global<Engine::DeviceServices>().facts.apiLevel;
    // A level of 0 or less does not decide, and the check goes on to the video.
    if (level > 0 && level <= kLastLevelWithout) return Finish(false, true, Keep::Yes);
    StartRoutine(Check());
}

void VideoPlayerHelper::Finish(bool isSupported, bool isAsync, Keep keep) {
    const char* name = isSupported ? "True" : "False";
    Engine::Log::Info(std::string("VideoPlayerHelper.CheckIsSupported: RESULT: ") + name);
    isSupported_ = isSupported;
    if (keep == Keep::Yes) {
        Global<Engine::Preferences>().SetInt(kKey, isSupported);
        Global<Engine::Preferences>().Save();
    }
    // The list is emptied first, so that a completion may ask again without changing the list that
    // is being walked.
    for (const Completion& completion : std::exchange(checkCompletions_, {})) {
        Metrics::Analytics::LogEvent("Settings", "SceneVideoPlayerSupported", name);
        if (completion) completion(isSupported, isAsync);
    }
}

Engine::Routine VideoPlayerHelper::Check() {
    enum class Answer { None, Prepared, Failed };
    // Shared, so that it lasts as long as the player's handlers, even beyond this routine.
    const auto answer = std::make_shared<Answer>(Answer::None);
    Engine::SceneObject& object = Global<Engine::Scene>().Add("VideoPlayerHelper_CheckIsSupported");
    const Engine::Ref<Engine::VideoPlayer> player = &object.Add<Engine::VideoPlayer>();
    player->SetAddress(Engine::Files::Join(Global<Engine::Folders>().ReadOnlyData(), "Video/Test_Color.mp4"));
    player->Prepared.Add([answer] { *answer = Answer::Prepared; });
    player->Failed.Add([answer](const std::string& message) {
        Engine::Log::Info("VideoPlayerHelper.AddVideoPlayer: errorReceived: " + message);
        *answer = Answer::Failed;
    });
    player->Prepare();
    const double end = Global<Engine::Clock>().RunningTime() + kPatience;
    co_await Engine::Until([&] { return *answer != Answer::None || Global<Engine::Clock>().RunningTime() > end; });

    // A player that does not even begin may have its reasons today, so that only what was seen is kept.
    bool isSupported = false;
    // The reference is tested after each wait, because the object can be gone by then.
    const bool hasPlayed = *answer == Answer::Prepared && player;
    if (hasPlayed) player->Play();
    // Looks up to eight times, half a second apart, so a slow start costs about 4 s at most, and
    // the first good picture ends it.
    for (int i = 0; hasPlayed && !isSupported && i < kMostSamples; ++i) {
        co_await Engine::Seconds{kPause};
        isSupported = player && ShowsTheColors(player->Picture());
    }
    if (player) player->Object().Destroy();
    Finish(isSupported, true, hasPlayed ? Keep::Yes : Keep::No);
}

}  // namespace Tovu
