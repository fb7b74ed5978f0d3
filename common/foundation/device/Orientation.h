#pragma once

#include "common/foundation/startup/Singleton.h"

namespace Tovu {

// Tells what depends on the size of the screen that it has changed: the device was turned, or its window resized.
class Orientation : public Singleton<Orientation> {
public:
    Engine::Event<> OrientationChanged;

    void OnUpdate() override;

private:
    int width_ = -1;  // at the last frame; nobody knows at first
    int height_ = -1;
};

}  // namespace Tovu
