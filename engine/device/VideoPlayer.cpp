#include "engine/device/VideoPlayer.h"

#include "engine/base/Global.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/render/Graphics.h"

namespace Engine {

void VideoPlayer::Prepare() {
    StartRoutine(Answer());
}

Routine VideoPlayer::Answer() {
    co_await NextFrame{};
    if (Global<SimulatedDevice>().answers.video) {
        Prepared();
    } else {
        Failed("This device cannot play " + address_);
    }
}

void VideoPlayer::Play() {
    const std::shared_ptr<Texture>& video = Global<SimulatedDevice>().answers.video;
    if (!video) return;
    picture_ = std::make_shared<RenderTexture>(video->Width(), video->Height());
    Global<Graphics>().Blit(video, picture_);
}

}  // namespace Engine
