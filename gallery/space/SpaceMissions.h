#pragma once

#include <memory>
#include <vector>

#include "gallery/guide/CatalogueMissions.h"
#include "gallery/space/SpaceFlight.h"
#include "sky/model/frames/SkyHost.h"

namespace Tovu::Sky {

// Spacecraft in the developer scene: who knows about them, and the ground under those that have landed, which shows
// while somebody is near.
class SpaceMissions {
public:
    SpaceMissions();
    ~SpaceMissions();
    SpaceMissions(const SpaceMissions&) = delete;

    const IMissionsProvider& Provider() const { return *provider_; }
    // The body whose spacecraft have their names now, or null.
    const SkyObject* NamedAt() const { return namedAt_; }
    // Spacecraft are too small to be seen from afar: they show with their names, and to those who visit one of them.
    bool IsShown(const SolarObject& craft, const SpaceFlight& flight, double jd) const;
    // To be called in each frame.
    static void Update(const SpaceFlight& flight, const std::vector<std::shared_ptr<SolarObject>>& bodies);

private:
    std::shared_ptr<CatalogueMissions> provider_ = std::make_shared<CatalogueMissions>();
    const SkyObject* namedAt_ = nullptr;
    SkyHost host_;
};

}  // namespace Tovu::Sky
