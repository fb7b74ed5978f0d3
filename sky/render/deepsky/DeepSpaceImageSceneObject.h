#pragma once

#include "sky/render/deepsky/DeepSpaceSceneObject.h"
#include "sky/render/resources/LodResource.h"

namespace Tovu::Sky {

// Its body is a picture, with a second one that says how much of the sky behind it is covered.
class DeepSpaceImageSceneObject : public DeepSpaceSceneObject {
public:
    // In wide views the picture steps back: from so many degrees on over as many more, by so much at most.
    float fadeFovRate = 40;
    float fadeFovMax = 0.7f;

    void OnUpdate() override;
    // A picture has one side only.
    void Rotate(const MathLib::QuaternionD&) override {}

protected:
    void LoadResources() override;

private:
    void Load(const char* folder, LodPtr<Engine::Texture> DeepSpaceImageSceneObject::*texture);

    bool hasPicture_ = true;  // others are seen by their stars
    LodPtr<Engine::Texture> lodTexture_;
    LodPtr<Engine::Texture> lodAlphaTexture_;
};

}  // namespace Tovu::Sky
