#pragma once

#include <memory>

#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/device/Cameras.h"
#include "engine/render/Material.h"

namespace Engine {

// The moving picture of a camera, which runs as long as somebody keeps this. Here it shows a landscape, seen as the
// device is held.
class CameraPicture {
public:
    CameraPicture(const Cameras::Camera& camera, int width, int height);
    ~CameraPicture();
    CameraPicture(const CameraPicture&) = delete;

    std::shared_ptr<Texture> GetTexture() const;
    // Clockwise degrees that set the picture upright on the screen as it stands now.
    int Rotation() const;
    // Whether top and bottom of the texture are exchanged. Undo that first, then rotate.
    bool IsMirrored() const { return camera_.isMirrored; }

private:
    void Draw();

    Cameras::Camera camera_;
    std::shared_ptr<RenderTexture> picture_;
    Material landscape_{"Landscape"};
    Properties shown_;  // what the picture was drawn with
    double nextTime_ = 0;
    Subscription frameBegins_;
    Subscription picturesLost_;
};

}  // namespace Engine
