/*
 * Chooses the surface mode of the visited world and moves the viewer to places on it. The toggles
 * only set flags, apart from the inside, which also moves the viewer; Update turns them into a
 * mode in the next call. It first takes over a new world, then asks WantedMode, and switches the
 * body only if the mode has changed. A flight in progress always gets the usual mode.
 */
#include "gallery/space/SpaceModes.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "gallery/space/Space.h"
#include "mathlib/MathEx.h"
#include "sky/render/atlas/AtlasProvider.h"
#include "sky/render/bodies/SolarSceneObject.h"
#include "sky/render/bodies/SurfaceLoader.h"
#include "sky/render/surfaces/InteriorSurface.h"
#include "sky/render/surfaces/Interiors.h"

namespace Tovu::Sky {

using Atlas::AtlasProvider;
using Engine::Global;

namespace {

constexpr const char* kUsual = "BaseMode";
constexpr const char* kGround = "GroundMode";
constexpr const char* kNames = "AtlasMode";
constexpr const char* kMissions = "MissionsMode";
constexpr const char* kInside = "InteriorMode";
// Of the shorter side of the screen: from here on places have names.
constexpr float kNear = 1.4f;
// At which the name of a place shows: a part of the longer side.
constexpr double kNameSize = 0.14;

// Who has tiles of its ground and names of its places, and from which size on the ground gets finer. The Earth's usual
// map is as fine as the screen while it shows all of it, and drawn in half the time.
constexpr std::pair<std::string_view, float> kGrounds[] = {{"Earth", 1.0f}, {"Moon", 0.3f}, {"Mars", 0.3f}};
const auto* GroundOf(const SolarObject& body) {
    const auto* ground = std::ranges::find(kGrounds, body.name, &std::pair<std::string_view, float>::first);
    return ground == std::end(kGrounds) ? nullptr : ground;
}

}  // namespace

SpaceModes::SpaceModes(Space& space) : space_(space) {
    Global<SurfaceLoader>().surfaceModes[kGround] = {std::string(SurfaceLoader::kMain), "HD"};
}

void SpaceModes::ToggleInside() {
    const SolarObject& target = *space_.flight.Target();
    const Interior* interior = InteriorOf(target.name);
    if (!interior) return;
    opened_ = opened_ == &target ? nullptr : &target;
    const double reach = SpaceFlight::Reach(target);  // its rings are away meanwhile
    // The factors are inverse to each other: a reach of 2 gives 0.5 on opening and 2 on closing.
    space_.flight.Approach(opened_ ? 1 / reach : reach);
    // 50 degrees from the edge where the cut opens, the viewer looks into it, as ShownAxis needs
    // for the names of the layers.
    if (opened_) GoAbove(interior->opensAt - 50, 24);
}

void SpaceModes::GoTo(const std::string& place) {
    auto& provider = Global<AtlasProvider>();
    if (!GroundOf(*space_.flight.Target())) return;
    provider.UpdateSearchResults(place);
    if (provider.GetItemsCount(0) == 0) return;
    provider.SelectItem(0, 0);
    const Atlas::FeatureData& found = provider.GetFeatureData(0, 0);
    GoAbove(found.lon, found.lat);
    const auto& screen = Global<Engine::Screen>();
    const double side = std::max(screen.Width(), screen.Height());
    // Solves size / distance * height / (2 * Tan) = kNameSize * side for the distance. On a screen
    // of 1000 by 2000 pixels the name then takes 0.14 * 2000 = 280 of them.
    space_.flight.SetDistance(found.drawSize * screen.Height() / (2 * side * kNameSize * space_.viewer.Tan()));
}

void SpaceModes::GoHome(const SolarObject& earth) {
    const auto& place = Quenvar::ServiceProvider::LocationProvider()->CurrentLocation();
    // Comes before GoAbove, which turns the place with the rotation of the flight's target.
    space_.flight.Look(earth);
    GoAbove(place.Longitude, place.Latitude);
}

void SpaceModes::GoAbove(double longitude, double latitude) {
    const auto local = MathLib::MathEx::LonLatDegToDecart(longitude, latitude);
    space_.flight.GoAbove(space_.flight.Target()->LocalRotation(space_.time.Jd()) * local);
}

const InteriorSurface* SpaceModes::Inside() const {
    return body_ && body_->SurfaceEnabled("Interior") ? static_cast<InteriorSurface*>(body_->GetSurface("Interior"))
                                                      : nullptr;
}

const SolarObject& SpaceModes::World() const {
    const SolarObject& target = *space_.flight.Target();
    return target.type() == SkyObjectType::Satellite ? *target.Parent(space_.time.Jd()) : target;
}

std::string SpaceModes::WantedMode() const {
    const SolarObject& target = World();
    // The order is the precedence: the inside wins over the missions, and those over names and
    // ground. Neither of the first two needs an entry in kGrounds.
    if (opened_ == &target) return kInside;
    if (showsMissions_) return kMissions;
    const auto& screen = Global<Engine::Screen>();
    const auto side = static_cast<float>(std::min(screen.Width(), screen.Height()));
    const float size = space_.viewer.PixelSize(target, space_.time.Jd()) / side;
    const auto* ground = GroundOf(target);
    if (!ground) return kUsual;
    // Names come by themselves only to whoever visits the world itself, not a satellite of it. At
    // 0.5 of the shorter side Mars has its finer ground while the Earth keeps the usual map; at
    // 1.5 both have names.
    if (showsNames_ || (size > kNear && &target == space_.flight.Target())) return kNames;
    return size > ground->second ? kGround : kUsual;
}

BaseBody* SpaceModes::BodyOf(const SolarObject& object) const {
    for (const SolarSceneObject* body : space_.Object().GetAllBelow<SolarSceneObject>()) {
        if (body->GetSkyObject() == &object) return body->BodyObject();
    }
    return nullptr;
}

void SpaceModes::Update() {
    const SolarObject& target = World();
    if (target_ != &target) {
        target_ = &target;
        if (body_) body_->SetSurfaceMode("");
        if (GroundOf(target)) {
            Global<AtlasProvider>().LoadAtlasForPlanet(target.name, static_cast<float>(target.Radius()));
        }
        // Has to be cleared before WantedMode reads it, so that a world is closed again when one
        // comes back.
        opened_ = nullptr;
        body_ = BodyOf(target);
        mode_ = kUsual;
    }
    const bool isFlying = space_.flight.IsFlying();
    const std::string atRest = WantedMode();
    auto& tiled = space_.viewer.tiled;
    // Cleared only at rest: in flight the world that one leaves stays in the set while the next
    // one joins it.
    if (!isFlying) tiled.clear();
    if (atRest == kGround || atRest == kNames) tiled.insert(&target);
    const std::string wanted = isFlying ? kUsual : atRest;
    if (!body_ || mode_ == wanted) return;
    body_->SetSurfaceMode(wanted);
    mode_ = wanted;
}

}  // namespace Tovu::Sky
