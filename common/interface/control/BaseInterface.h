#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// The root of an interface: polls touch and keys and lays the tree out, once a frame and after everything else has
// moved.
//
// It draws over what is there. An object with a camera keeps it, with its background; what stands in space under the
// interface belongs on the layer "World", what stands behind that on "Backdrop", and what covers everything on
// "Overlay": only cameras of their own draw them.
class BaseInterface : public Control {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kInterface;
    static constexpr const char* WorldLayer = "World";
    static constexpr const char* BackdropLayer = "Backdrop";
    static constexpr const char* OverlayLayer = "Overlay";

    BaseInterface() { anchor = {Anchor::BothSides, Anchor::BothSides}; }

    // Of several interfaces at once, the one that is drawn last has the fingers and keys.
    bool IsUppermost() const;

    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
};

}  // namespace Tovu::Interface
