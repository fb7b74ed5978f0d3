/*
 * Keeps one component as the root of the application's services and lets static getters reach them
 * from anywhere. OnCreate puts the component in a global first, then makes its services; until
 * then the getters find no root and return null. A second component that is created takes the
 * global over from the first.
 */
#include "app/core/providers/ServiceProvider.h"

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {
namespace {

struct Current {
    Engine::Ref<ServiceProvider> root;
};

ServiceProvider* Root() {
    return Engine::Global<Current>().root.Get();
}

}  // namespace

LocationProvider* ServiceProvider::LocationProvider() {
    return Root() ? Root()->locationProvider_.Get() : nullptr;
}

TimeProvider* ServiceProvider::TimeProvider() {
    return Root() ? Root()->timeProvider_.Get() : nullptr;
}

SkyDataProvider* ServiceProvider::SkyDataProvider() {
    return Root() && Root()->skyDataProvider_ ? &*Root()->skyDataProvider_ : nullptr;
}

Services::AnalyticsHelper* ServiceProvider::AnalyticsHelper() {
    return Root() && Root()->analyticsHelper_ ? &*Root()->analyticsHelper_ : nullptr;
}

void ServiceProvider::OnCreate() {
    Engine::Global<Current>().root = this;
    Dispatcher::Instance();  // work on other threads comes back through it
    locationProvider_ = &Object().AddChild("LocationProvider").Add<Quenvar::LocationProvider>();
    // The location provider has to come first: this constructor asks it for the zone at once, to
    // find the start of the day.
    timeProvider_ = &Object().AddChild("TimeProvider").Add<Quenvar::TimeProvider>(*locationProvider_);
    skyDataProvider_.emplace();
    analyticsHelper_.emplace();
}

}  // namespace Tovu::Quenvar
