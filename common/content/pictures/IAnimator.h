#pragma once

#include "common/content/pictures/Scaler.h"
#include "engine/base/Event.h"

namespace Tovu::Interface::Media {

// Brings pictures into view, each in its own way; on the object of a MediaPicture.
class IAnimator {
public:
    virtual ~IAnimator() = default;

    Engine::Event<const TexturePtr&> PictureHid;  // nobody sees it any more
    Engine::Event<const TexturePtr&> PictureReady;
    Engine::Event<Vector2> ViewSizeChanged;  // in pixels

    // Shows nothing.
    virtual void ResetView() = 0;
    // Forced, the picture is there at once.
    virtual void Animate(const MaterialPtr& material, const TexturePtr& texture, bool force) = 0;
};

// On the same object, it can hold all fades for a while.
class AnimationPermission : public Engine::Component {
public:
    virtual bool AnimationAllowed() const { return true; }
};

}  // namespace Tovu::Interface::Media
