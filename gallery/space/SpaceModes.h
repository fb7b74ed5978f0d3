#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {

class InteriorSurface;
class Space;

// What the visited body shows beyond its usual face: its ground in more detail as one comes near, and the names of its
// places; those of the spacecraft at it; or its inside.
class SpaceModes {
public:
    explicit SpaceModes(Space& space);

    void ToggleNames() { showsNames_ = !showsNames_; }
    void ToggleMissions() { showsMissions_ = !showsMissions_; }
    // The viewer comes to where one sees the inside.
    void ToggleInside();
    // Goes above the first place with a word that begins so.
    void GoTo(const std::string& place);
    // Above the place of the device.
    void GoHome(const SolarObject& earth);

    void Update();

    // Null unless the visited body is open.
    const InteriorSurface* Inside() const;

private:
    // The one whose ground is seen: beside a satellite that of the Earth.
    const SolarObject& World() const;
    std::string WantedMode() const;
    // Null for a body that is never more than a point.
    BaseBody* BodyOf(const SolarObject& object) const;
    void GoAbove(double longitude, double latitude);

    Space& space_;
    bool showsNames_ = false;
    bool showsMissions_ = false;
    const SolarObject* opened_ = nullptr;
    const SolarObject* target_ = nullptr;
    Engine::Ref<BaseBody> body_;
    std::string mode_;
};

}  // namespace Tovu::Sky
