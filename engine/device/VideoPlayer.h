#pragma once

#include <memory>
#include <string>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {

// Plays a video into a texture. Here nothing is decoded: SimulatedDevice::answers.video says what all videos show.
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

private:
    Routine Answer();

    std::string address_;
    std::shared_ptr<RenderTexture> picture_;
};

}  // namespace Engine
