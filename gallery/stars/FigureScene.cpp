#include "gallery/stars/FigureScene.h"

#include <algorithm>
#include <cmath>

#include "common/foundation/startup/ServiceInitializer.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "gallery/space/SkyWindow.h"
#include "gallery/space/SpaceViewer.h"
#include "mathlib/MathEx.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/frames/VisualState.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/stars/StarGraph.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Initializer::ServiceInitializer;
using MathLib::QuaternionD;
using MathLib::Vector3D;

// Goes around the figure at the distance from which the Earth sees it.
struct Walk : Engine::Component {
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime;

    SpaceViewer viewer;
    TimeManager time;
    StarGraph* graph = nullptr;
    std::shared_ptr<const Constellation> shown;
    TypedCommands commands;
    double east = 0;  // degrees
    double north = 0;
    // Set by the scene.
    Engine::Camera* camera = nullptr;
    Interface::SpriteText* name = nullptr;

    void OnCreate() override {
        SkyCoreBase::GetViewer = [this] { return &viewer; };
        SkyCoreBase::GetNavigator = [this] { return &viewer.navigator; };
        SkyCoreBase::GetSelectedObject = [this] { return shown.get(); };
        Global<VisualState>().GetColorByKey = [](std::string_view, std::string_view) {
            return Darkroom::LightFor({190 / 255.0f, 205 / 255.0f, 235 / 255.0f});
        };
        ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(std::make_shared<SkyObjectsDataProvider>());
        ServiceInitializer::RegisterInstance<SkyObjectsInfoProvider>(std::make_shared<SkyObjectsInfoProvider>());
        RegisterStarGraphTemplate();
        graph = Global<Engine::Templates>().Instantiate("Templates/StarGraph", Object())->Get<StarGraph>();
    }
    void OnStart() override { Show("Orion"); }
    ~Walk() override {
        SkyCoreBase::GetViewer = {};
        SkyCoreBase::GetNavigator = {};
        SkyCoreBase::GetSelectedObject = {};
    }

    bool Show(const std::string& wanted) {
        for (const auto& record :
             ServiceInitializer::Instance<SkyObjectsDataProvider>()->GetAll<Data::Constellation>()) {
            if (record->L10nTag != wanted) continue;
            shown = std::make_shared<Constellation>(*record);
            graph->Set(shown, time);
            Global<InfoState>().skyObject = shown;
            Global<InfoState>().infoFade = 0;
            name->SetText(ServiceInitializer::Instance<SkyObjectsInfoProvider>()->GetTitle(KeyOf(*shown)));
            east = north = 0;
            return true;
        }
        return false;
    }

    void Turn(double moreEast, double moreNorth) {
        east += moreEast;
        north = std::clamp(north + moreNorth, -80.0, 80.0);
    }

    void OnUpdate() override {
        const double seconds = Global<Engine::Clock>().FrameTime();
        time.Update(static_cast<float>(seconds));
        if (const auto typed = commands.Next(); typed && !Show(typed->line)) Turn(typed->first, typed->second);
        graph->UpdateParameters(true, false, 0);
        if (!shown) return;
        const Vector3D& middle = graph->Figure().rotationCenter;
        const QuaternionD fromEarth =
            QuaternionD::LookRotation(middle.Normalized(), SkyUtils::RaDecToWorld(shown->Ra(), shown->Dec() + 90));
        viewer.turn = fromEarth * QuaternionD::EulerDeg(north, east, 0);
        // A step back, to see it from the side.
        const double away = 1 + 0.6 * std::min(std::hypot(east, north) / 45, 1.0);
        viewer.place = middle - viewer.Forward() * (away * middle.Magnitude());
        viewer.fieldOfView = static_cast<float>(std::min(1.1 * shown->TargetFov(), 70.0));
        viewer.Aim(*camera);
    }
};

}  // namespace

void BuildFigureScene(Engine::SceneObject& root) {
    Engine::Camera& camera = AddSky(root);
    auto& walk = camera.Object().Parent()->Add<Walk>();
    walk.camera = &camera;

    root.Add<Interface::BaseInterface>();
    auto& window = root.AddChild("Window").Add<SkyWindow>();
    window.Drag = [&](Engine::Vector2 way) { walk.Turn(180 * way.x, -180 * way.y); };
    const Interface::TextOptions title{.sizeTag = "SizeTitle", .bold = true};
    walk.name = window.Object().Instantiate(Interface::MakeLabel(title), "Name").Get<Interface::SpriteText>();
    walk.name->anchor = {Interface::Anchor::Center, Interface::Anchor::MinSide};
    walk.name->borderMin = {0, 40};
    Interface::UIUtils::ChangeStyleRecursively(window.Object());
}

}  // namespace Tovu::Sky
