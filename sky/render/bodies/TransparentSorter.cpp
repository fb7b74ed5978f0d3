/*
 * Sorts the registered objects by their distance from this component's object, farthest first, and
 * tells their listeners their place in that order. OnEnable ties Sort to the camera's
 * BeforeRender, if there is a camera.
 */
#include "sky/render/bodies/TransparentSorter.h"

#include <algorithm>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

void TransparentSorter::AddObject(const Engine::Component& object, Listener listener, float shift) {
    entries_.push_back({&object, std::move(listener), shift * shift, 0});
}

void TransparentSorter::RemoveObject(const Engine::Component& object) {
    std::erase_if(entries_, [&](const Entry& entry) { return entry.object.Get() == &object; });
}

void TransparentSorter::OnEnable() {
    if (auto* camera = Object().Get<Engine::Camera>()) {
        beforeRender_ = camera->BeforeRender.Subscribe([this](Engine::Camera&) { Sort(); });
    }
}

void TransparentSorter::Sort() {
    std::erase_if(entries_, [](const Entry& entry) { return !entry.object; });
    for (Entry& entry : entries_) {
        const Engine::Vector3 away = Object().Position() - entry.object->Object().Position();
        // Squares are enough for sorting and save the root. At distance 10 with a shift of 6 this
        // gives 100 - 36 = 64, as if the object stood at 8.
        entry.sqrMagnitude = Dot(away, away) - entry.sqrShift;
    }
    std::ranges::stable_sort(entries_, std::ranges::greater{}, &Entry::sqrMagnitude);
    // A listener may add and remove objects.
    const std::vector<Entry> sorted = entries_;
    TransparentOrderInfo info;
    for (const Entry& entry : sorted) {
        // An earlier listener may have destroyed this object. Its number is then left out, and the
        // others still rise.
        if (entry.object) entry.listener(info);
        ++info.order;
    }
}

}  // namespace Tovu::Sky
