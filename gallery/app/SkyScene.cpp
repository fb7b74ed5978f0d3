/*
 * Shows the full sphere of the sky under a panel of plain overlay buttons that switch its layers,
 * view, grid and place. The sphere is built first and its controller given to the layers, and the
 * panel reaches both through the layers. The buttons are not objects: each is drawn and asked for
 * a press in one call, so the whole panel is gone through again in every frame.
 */
#include "gallery/app/SkyScene.h"

#include <algorithm>
#include <array>

#include "app/compass/layers/CompassManager.h"
#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/device/PixelScale.h"
#include "common/interface/control/BaseInterface.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/host/Overlay.h"
#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "gallery/app/ViewChoice.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using Engine::SceneObject;
using Interface::Anchor;

constexpr float kFade = 0.5f;

// Buttons at both edges; the first one hides the others.
class SkyPanel : public Engine::Component {
public:
    // Set by the builder as soon as the panel is added. OnUpdate uses it and its controller
    // without a check, so both must be there before the first frame.
    CompassManager* layers = nullptr;

    // Moves the view on even while the panel is hidden. The row counters are then cleared, since
    // every Add in the frame takes the next row of its column. A press on the first button counts
    // at once: the others appear or vanish in the same frame.
    void OnUpdate() override {
        choice_.Update(*layers->controller, kFade);
        next_ = {0, 0};
        if (Add(0, isOpen_ ? "Hide" : "Show")) isOpen_ = !isOpen_;
        if (!isOpen_) return;
        AddLayers();
        AddViews();
        AddPlaces();
    }

private:
    // Draws a button in the next row of a column, 0 at the left edge and 1 at the right, and tells
    // whether it was pressed. The counter grows before use, so the first row starts one height
    // down. With a scale of 2 and a screen 900 high, the height is min(68, 60) = 60 and the rows
    // start at 60, 120 and so on. The limit of a fifteenth leaves space for 14 rows.
    bool Add(int column, const std::string& text) {
        const float scale = PixelScale(1);
        const Engine::Vector2 screen = Global<Engine::Screen>().Size();
        const float height = std::min(34 * scale, screen.y / 15);
        const float width = 118 * scale;
        const float x = column == 0 ? 0 : screen.x - width;
        const float y = height * static_cast<float>(++next_[static_cast<std::size_t>(column)]);
        // The button takes 92 percent of its row, which leaves a gap before the next.
        return Global<Engine::Overlay>().Button({x, y, width, height * 0.92f}, text, Engine::Truncate<int>(9 * scale));
    }
    bool AddSwitch(int column, bool isOn, const std::string& text) { return Add(column, (isOn ? "- " : "+ ") + text); }

    void AddLayers() {
        for (const TableKind kind : TableKinds) {
            const bool isOn = layers->IsKindEnabled(kind);
            std::string name(Quenvar::Name(kind));
            std::ranges::replace(name, '_', ' ');
            // The mark in the text is the state from before the press, so a change shows in the
            // next frame.
            if (AddSwitch(0, isOn, name)) layers->SetKind(kind, !isOn);
        }
    }

    void AddViews() {
        CompassController& sphere = *layers->controller;
        if (Add(1, "Hand")) choice_.Choose(false, false);
        if (Add(1, "Compass")) choice_.Choose(false, true);
        if (Add(1, "Camera")) {
            // The answer may come after the panel is gone, so the callback holds a reference that
            // can be tested instead of the bare pointer. If the camera is refused, the view stays
            // as it was.
            sphere.realityPlane->TryToOpen([self = Engine::Ref(this)](bool isAllowed) {
                if (isAllowed && self) self->choice_.Choose(true, true);
            });
        }
        if (Add(1, "Inside by hand")) choice_.Choose(true, false);
        if (AddSwitch(1, sphere.GridOn(), "Grid")) sphere.SetGridOn(!sphere.GridOn());
        // The text names the grid that a press leads to, not the one shown now; the button for the
        // upper half does the same.
        if (Add(1, sphere.IsGridEquatorial() ? "Azimuthal" : "Equatorial")) {
            sphere.SetGrid(!sphere.IsGridEquatorial(), ServiceProvider::SkyDataProvider()->CurrentParam());
        }
        if (Add(1, sphere.UpperHalfOnly() ? "All" : "Above")) sphere.SetUpperHalfOnly(!sphere.UpperHalfOnly());
        if (AddSwitch(1, sphere.AimSightOn(), "Sight")) sphere.SetAimSightOn(!sphere.AimSightOn());
    }

    void AddPlaces() {
        struct Place {
            const char* name;
            double latitude, longitude;
        };
        // Latitude and longitude in degrees, south being negative. The altitude is given as 0 for
        // each.
        constexpr Place places[] = {{"47 N", 47, 8}, {"Equator", 0, 37}, {"70 N", 70, 19}, {"35 S", -35, 149}};
        for (const auto& [name, latitude, longitude] : places) {
            if (Add(1, name)) ServiceProvider::LocationProvider()->SetCurrentLocation({latitude, longitude, 0});
        }
    }

    std::array<int, 2> next_{};
    bool isOpen_ = false;
    ViewChoice choice_;
};

}  // namespace

void BuildSkyScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    auto* sphere = root.Instantiate(BuildCompass, "Sky").Get<CompassController>();
    root.Instantiate(
        [&](SceneObject& object) {
            object.Add<Interface::BaseInterface>();
            object.Instantiate(
                [&](SceneObject& child) {
                    auto& layers = child.Add<CompassManager>();
                    layers.anchor = {Anchor::BothSides, Anchor::BothSides};
                    layers.controller = sphere;
                    layers.defaultEnabledKinds = {TableKind::Sun_CurrentInfo, TableKind::Moon_CurrentInfo,
                                                  TableKind::MilkyWay_CurrentInfo, TableKind::Sun_DayInfo,
                                                  TableKind::Moon_DayInfo};
                    layers.sunCurrentPointSize = 16;
                    layers.sunPointSize = layers.moonPointSize = 6;
                    layers.SetMouseControl(true);
                    SceneObject& target = child.Instantiate(UI::Controls::BuildARTarget, "Target");
                    // The target starts switched off and is handed to the layers, which get it
                    // through their own field.
                    target.SetActive(false);
                    layers.arTarget = target.Get<UI::Controls::ARTarget>();
                    // Added last, when the layers already have their controller.
                    child.Add<SkyPanel>().layers = &layers;
                },
                "Layers");
        },
        "Interface");
}

}  // namespace Tovu::Quenvar
