/*
 * Sets up a compass sphere and a layer manager joined to it, and gives the tests short ways to
 * move the place, switch layers and count what is shown. Open builds both and leaves their
 * pointers in the fixture; after a Restart it must be called again to renew them.
 */
#pragma once

#include "app/compass/layers/CompassManager.h"
#include "app/core/test/CoreFixture.h"

namespace Tovu::Quenvar {

// The sphere of the sky with its layers, on a summer's noon in UTC.
class CompassTest : public CoreTest {
protected:
    CompassTest() { Open(); }

    void Open(std::vector<TableKind> enabledKinds = {TableKind::Sun_CurrentInfo, TableKind::Sun_DayInfo}) {
        using Engine::SceneObject;
        auto& scene = Engine::Global<Engine::Scene>();
        sphere_ = scene.Root().Instantiate(BuildCompass, "Sky").Get<CompassController>();
        const auto build = [&](SceneObject& object) {
            // Filled in while the object is being built, so that the listener is there before the
            // first states are told.
            layers_ = &object.Add<CompassManager>();
            layers_->controller = sphere_;
            layers_->defaultEnabledKinds = std::move(enabledKinds);
            layers_->KindStateLoaded.Add([this](TableKind kind, bool on) { loaded_.emplace_back(kind, on); });
        };
        scene.Root().Instantiate(build, "Layers");
        Frames(1);
    }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) Frame();
    }
    void GoTo(double latitude, double longitude) {
        Place().SetCurrentLocation({latitude, longitude, 0});
        // The manager takes up a new place during the frames, not at the call.
        Frames(2);
    }
    void SetAll(bool on) {
        for (const TableKind kind : TableKinds) layers_->SetKind(kind, on);
    }
    // Of a point that the folder holds.
    Engine::Vector3 PlaceOf(const std::string& point) const { return sphere_->pointsFolder->Find(point)->Position(); }
    int ActiveItems() const {
        int count = 0;
        // Counts direct children that are active themselves. The Milky Way is in none of these
        // folders and needs its own check.
        for (const auto* folder : {sphere_->pointsFolder, sphere_->linesFolder, sphere_->arrowsFolder}) {
            for (int i = 0; i < folder->ChildCount(); ++i) count += folder->Child(i)->IsActive();
        }
        return count;
    }

    CompassController* sphere_ = nullptr;
    CompassManager* layers_ = nullptr;
    std::vector<std::pair<TableKind, bool>> loaded_;
};

}  // namespace Tovu::Quenvar
