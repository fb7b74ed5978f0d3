#pragma once

#include <string>

#include "common/interface/control/Control.h"
#include "engine/render/ClipArea.h"

namespace Tovu::Interface {

// Shows its content only inside its own rectangle. The content lies beside it: on its layer, below its parent object.
class ClippingPanel : public Control, public Engine::ClipArea {
public:
    std::string layerName = "List";

    const Engine::SceneObject* ContentRoot() const override;
    int ContentLayer() const override { return layer_; }
    Engine::Rect ScreenRect() const override { return ScreenClipping(position_, size_); }

    void OnCreate() override;

    // The screen rectangle of a control by its centre and size; a negative size counts by its extent.
    static Engine::Rect ScreenClipping(Vector2 pos, Vector2 size);

private:
    int layer_ = 0;
};

}  // namespace Tovu::Interface
