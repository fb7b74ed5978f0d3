#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {

class Space;

// What the visited body shows beyond its usual face: its ground in more detail as one comes near, and the names of its
// places; or its inside.
class SpaceModes {
public:
    explicit SpaceModes(Space& space);

    void ToggleNames() { showsNames_ = !showsNames_; }
    // The viewer comes to where one sees the inside.
    void ToggleInside();
    // Goes above the first place with a word that begins so.
    void GoTo(const std::string& place);

    void Update();

private:
    std::string WantedMode() const;
    void GoAbove(double longitude, double latitude);

    Space& space_;
    bool showsNames_ = false;
    const SolarObject* opened_ = nullptr;
    Engine::Ref<BaseBody> body_;
    std::string mode_;
};

}  // namespace Tovu::Sky
