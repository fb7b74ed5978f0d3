/*
 * Sets up panels, services and a private data folder, so that tests can open a screen by its type
 * and see which place is current.
 */
#pragma once

#include "app/core/providers/ServiceProvider.h"
#include "app/templates/Templates.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/panels/PanelManager.h"
#include "common/screens/test/ScreensFixture.h"
#include "common/services/place/LocationManager.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Quenvar::UI {

// A phone on which nobody has chosen a place, with the cities that ship.
class PlacesTest : public Interface::ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        // The folder is redirected before the services are added, so that they find no data of an
        // earlier run.
        Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
        RegisterTemplates();
        Dispatcher::Instance();
        Engine::Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
        panels = &root->Object().Add<Interface::PanelManager>();
        panels->panelsParent = &root->Object();
    }

    // T is the type the manager knows the panel by, and Shown is the class expected behind it. A
    // panel of another class makes the cast throw std::bad_cast.
    template <class T, class Shown = T>
    Shown& Open() {
        panels->RegisterPanel<T>(Shown::Path);
        auto& panel = dynamic_cast<Shown&>(*panels->GetPanel<T>(true));
        panel.SetForcedScaleRecursive(1);
        return panel;
    }
    static const LocationService::Location& Place() { return ServiceProvider::LocationProvider()->CurrentLocation(); }

    Engine::TemporaryFolder data;
    // The root object owns the manager, so this pointer must not be deleted.
    Interface::PanelManager* panels = nullptr;
};

}  // namespace Tovu::Quenvar::UI
