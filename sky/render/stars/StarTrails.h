#pragma once

#include "engine/base/Event.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// What the stars leave behind while time runs fast: arcs around the pole. Its object stands in the star field and
// shares a mesh with it.
class StarTrails : public Engine::Component {
public:
    // Set in the template.
    float baseWidth = 4;  // in points
    float transparency = 1;
    float maxTailAngle = 4;  // degrees

    // By how much the sky turned, in degrees. The trails follow from frame to frame, and their object is active as long
    // as there are any.
    void SetTailAngle(float angle);
    // Of the trails, against the turn of the sky.
    float TailAngle() const { return tailAngle_; }
    // From 0 to 1: how much of a star's light its trail has taken over.
    float Share() const;

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    void BeforeDraw(const Engine::Camera& camera);

    float tailAngle_ = 0;
    Engine::Subscription beforeDraw_;
};

}  // namespace Tovu::Sky
