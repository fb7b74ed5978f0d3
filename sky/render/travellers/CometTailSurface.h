#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Color.h"
#include "sky/render/surfaces/SpriteSurface.h"
#include "sky/render/travellers/CometMesh.h"

namespace Tovu::Sky {

// What one sees of a comet from afar: the coma about its nucleus, a straight tail of gas that leads away from the Sun,
// and one of dust that lags behind on the comet's way.
class CometTailSurface : public SpriteSurface {
public:
    // Each on an object of its own below this one.
    Engine::Ref<CometMesh> dustTail;
    Engine::Ref<CometMesh> gasTail;
    Engine::Color dustColor;
    Engine::Color gasColor;

    float TailAlpha() const { return tailAlpha_; }

    void OnUpdate() override;
    void UpdateMaterial() override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

protected:
    virtual void SetAlpha(CometMesh* tail, const Engine::Color& color, float value);

private:
    // From the Sun.
    Vector3D Place(double jd) const;

    double scaleCorrection_ = 1;
    float tailAlpha_ = 0;
    float comaWidth_ = 0;  // as a part of the screen's height
};

}  // namespace Tovu::Sky
