#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Tovu::Interface {

// Stands on a sprite that shows a picture of the screen (shader "Backdrop") and tells its material which part of the
// screen each camera draws to.
class BlurredInterfaceDynamicObject : public Engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override { beforeDraw_.Cancel(); }

private:
    Engine::Subscription beforeDraw_;
};

}  // namespace Tovu::Interface
