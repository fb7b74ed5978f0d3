#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {

// Plays a video into a texture, once and without its sound. The simulated phone knows the files that Film can read;
// SimulatedDevice::answers.video stands for any other.
class VideoPlayer : public Component {
public:
    // One of them answers Prepare, in a later frame.
    Event<> Prepared;
    Event<const std::string&> Failed;

    void SetAddress(std::string address) { address_ = std::move(address); }
    void Prepare();
    void Play();

    // Null until it plays.
    const std::shared_ptr<RenderTexture>& Picture() const { return picture_; }

    void OnUpdate() override;

private:
    Routine Answer();
    void Show(const std::shared_ptr<Texture>& picture);

    std::string address_;
    std::shared_ptr<const Film> film_;
    std::optional<std::size_t> shown_;  // the film's picture
    double startTime_ = -1;             // negative until it plays
    std::shared_ptr<RenderTexture> picture_;
};

}  // namespace Engine
