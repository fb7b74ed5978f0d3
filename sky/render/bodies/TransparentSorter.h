#pragma once

#include <functional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// Where something stands among all transparent things; the farthest is 0.
struct TransparentOrderInfo {
    int order = 0;
};

// Tells transparent objects, before the camera on the same object draws, in which order they have to be drawn.
//
//   sorter.AddObject(body, [&](const TransparentOrderInfo& info) { body.OnTransparentSort(info); });
class TransparentSorter : public Engine::Component {
public:
    using Listener = std::function<void(const TransparentOrderInfo&)>;

    // An object may be there several times. It counts as `shift` nearer: the square of that is taken off the square of
    // its distance.
    void AddObject(const Engine::Component& object, Listener listener, float shift = 0);
    // All that was added for it.
    void RemoveObject(const Engine::Component& object);

    void OnEnable() override;
    void OnDisable() override { beforeRender_.Cancel(); }
    void Sort();

private:
    struct Entry {
        Engine::Ref<const Engine::Component> object;
        Listener listener;
        float sqrShift;
        float sqrMagnitude;
    };
    std::vector<Entry> entries_;
    Engine::Subscription beforeRender_;
};

}  // namespace Tovu::Sky
