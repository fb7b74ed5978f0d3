/*
 * Prepare reads the address as a film and answers a frame later; Play then sets the start time,
 * from which each update works out the picture that is due and copies it into one render texture.
 * Without a film, the texture from the device's answers is shown once.
 */
#include "engine/device/VideoPlayer.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/device/Film.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Files.h"
#include "engine/render/Graphics.h"

namespace Engine {

void VideoPlayer::Prepare() {
    StartRoutine(Answer());
}

Routine VideoPlayer::Answer() {
    co_await NextFrame{};
    constexpr std::string_view kFile = "file://";
    const std::string path = address_.starts_with(kFile) ? address_.substr(kFile.size()) : address_;
    film_ = Film::Read(Files::Read(path).value_or(""));
    if (film_ || Global<SimulatedDevice>().answers.video) {
        Prepared();
    } else {
        Failed("This device cannot play " + address_);
    }
}

void VideoPlayer::Play() {
    startTime_ = Global<Clock>().RunningTime();
    shown_.reset();
    // Copied once here, because OnUpdate returns at once without a film.
    if (!film_ && Global<SimulatedDevice>().answers.video) Show(Global<SimulatedDevice>().answers.video);
    OnUpdate();
}

void VideoPlayer::OnUpdate() {
    if (!film_ || startTime_ < 0) return;
    const std::size_t due = film_->PictureAt(Global<Clock>().RunningTime() - startTime_);
    // Several frames may fall on one picture; it is decoded and uploaded only when the index
    // changes.
    if (shown_ == due) return;
    shown_ = due;
    if (std::optional<Image> image = film_->Picture(due)) Show(std::make_shared<Texture>(*std::move(image)));
}

void VideoPlayer::Show(const std::shared_ptr<Texture>& picture) {
    // The first picture sets the size for good.
    if (!picture_) picture_ = std::make_shared<RenderTexture>(picture->Width(), picture->Height());
    Global<Graphics>().Blit(picture, picture_);
}

}  // namespace Engine
