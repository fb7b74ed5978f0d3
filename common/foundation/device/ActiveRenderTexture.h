#pragma once

#include "engine/base/Global.h"
#include "engine/render/Graphics.h"

namespace Tovu {

// Draws to another target while it lives, and puts the old one back; null is the screen. May be nested.
class ActiveRenderTexture {
public:
    explicit ActiveRenderTexture(std::shared_ptr<Engine::RenderTexture> target)
        : previous_(Engine::Global<Engine::Graphics>().Target()) {
        Engine::Global<Engine::Graphics>().SetTarget(std::move(target));
    }
    ActiveRenderTexture(const ActiveRenderTexture&) = delete;
    ActiveRenderTexture& operator=(const ActiveRenderTexture&) = delete;
    ~ActiveRenderTexture() { Engine::Global<Engine::Graphics>().SetTarget(std::move(previous_)); }

private:
    std::shared_ptr<Engine::RenderTexture> previous_;
};

}  // namespace Tovu
