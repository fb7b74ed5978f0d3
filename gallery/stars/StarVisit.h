#pragma once

#include "gallery/space/SpaceViewer.h"
#include "sky/model/fixed/Star.h"
#include "sky/render/stars/StarSurface.h"

namespace Tovu::Sky {

// Goes to a star until it is a globe, and back. All other stars are too far away to move for that.
class StarVisit {
public:
    void Create(Engine::SceneObject& sky);
    // From the globe of another one by way of all the stars.
    void FlyTo(const Star& star);
    void Leave() { isThere_ = false; }
    // Or on the way there.
    bool IsThere() const { return isThere_; }
    bool IsOver() const { return !isThere_ && way_ == 0; }
    // How far one has come, up to 1.
    float Way() const { return way_; }
    // Of the globe, in pixels.
    float Radius() const { return way_ > 0 ? globe_->PixelSize() / 2 : 0; }

    // After the viewer has moved.
    void Update(const SpaceViewer& viewer, float seconds);

private:
    StarSurface* globe_ = nullptr;
    bool isThere_ = false;
    Engine::Vector3 direction_;
    Engine::Color color_;
    float way_ = 0;
};

}  // namespace Tovu::Sky
