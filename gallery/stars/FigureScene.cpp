/*
 * Shows one constellation in depth and lets the viewer go around it. Show makes a figure the
 * current one: it fills the graph, sets the title, resets the angles and the lens, and puts up
 * signs for the neighbours. Drags, pinches and typed lines change only east, north, lens or the
 * figure itself; OnUpdate derives the viewer's turn, place and field of view from them in each
 * frame and then aims the camera. BuildFigureScene makes the window and its labels and connects
 * them with Walk, whose pointers have to be set before the first Show.
 */
#include "gallery/stars/FigureScene.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <vector>

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"
#include "gallery/space/Signposts.h"
#include "gallery/space/SkyWindow.h"
#include "gallery/space/SpaceViewer.h"
#include "gallery/space/WayBack.h"
#include "mathlib/MathEx.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/frames/SkyUtils.h"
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
    double lens = 1;  // for the usual one
    WayBack back;
    // Set by the scene.
    Engine::Camera* camera = nullptr;
    Interface::SpriteText* name = nullptr;
    Signposts* signposts = nullptr;
    SkyHost host;

    void OnCreate() override {
        // The host gets addresses of members, so this component has to stay where it is in memory
        // while the host is in use. The selected object is read at the time of the call and is
        // null until the first Show.
        host.GetViewer = [this] { return &viewer; };
        host.GetNavigator = [this] { return &viewer.navigator; };
        host.GetSelectedObject = [this] { return shown.get(); };
        host.GetColorByKey = [](std::string_view, std::string_view) {
            return Darkroom::LightFor({190 / 255.0f, 205 / 255.0f, 235 / 255.0f});
        };
        ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(std::make_shared<SkyObjectsDataProvider>());
        ServiceInitializer::RegisterInstance<SkyObjectsInfoProvider>(std::make_shared<SkyObjectsInfoProvider>());
        RegisterStarGraphTemplate();
        graph = Global<Engine::Templates>().Instantiate("Templates/StarGraph", Object())->Get<StarGraph>();
    }
    // Show writes to name and signposts, which BuildFigureScene sets after it has added this
    // component, so the first figure waits for the start.
    void OnStart() override { Show("Orion"); }

    // An unknown name changes nothing and gives false, which OnUpdate takes as a sign that the
    // line is a turn.
    bool Show(const std::string& wanted) {
        const auto figures = Figures();
        const auto record = std::ranges::find(figures, wanted, [](const auto& figure) { return figure->L10nTag; });
        if (record != figures.end()) Show(std::make_shared<Constellation>(**record));
        return record != figures.end();
    }
    void Show(const std::shared_ptr<const Constellation>& figure) {
        shown = figure;
        // Has to come before FindNeighbours, since FromEarth reads the centre of the figure from
        // the graph.
        graph->Set(shown, time);
        Global<InfoState>().skyObject = shown;
        Global<InfoState>().infoFade = 0;
        name->SetText(TitleOf(KeyOf(*shown)));
        east = north = 0;
        lens = 1;
        FindNeighbours();
    }

    static SkyObjectsDataProvider::List<Data::Constellation> Figures() {
        return ServiceInitializer::Instance<SkyObjectsDataProvider>()->GetAll<Data::Constellation>();
    }
    static std::string TitleOf(const SkyObjectKey& key) {
        return ServiceInitializer::Instance<SkyObjectsInfoProvider>()->GetTitle(key);
    }

    // On the side on which the Earth sees them.
    void FindNeighbours() {
        constexpr std::size_t kMost = 6;
        const Vector3D middle = SkyUtils::RaDecToWorld(shown->Ra(), shown->Dec());
        const auto away = [&](const auto& figure) {
            return Vector3D::Angle(middle, SkyUtils::RaDecToWorld(figure->Ra, figure->Dec));
        };
        auto figures = Figures();
        // The figure is no neighbour of itself, and types other than Regular get no sign.
        std::erase_if(figures, [&](const auto& figure) {
            return figure->Id == shown->id || figure->ConstellationType != ConstellationType::Regular;
        });
        std::ranges::sort(figures, {}, away);
        signposts->signs.clear();
        // After the sort the nearest come first. The smaller of both counts is taken because
        // first() must not ask for more than there are.
        for (const auto& figure : std::span(figures).first(std::min(figures.size(), kMost))) {
            // In the frame of FromEarth the figure lies straight ahead, so x and y of a neighbour
            // tell on which side of it the name belongs. The walk's own angles play no part, and
            // the signs are made once for each figure.
            const Vector3D way = FromEarth().Inverse() * SkyUtils::RaDecToWorld(figure->Ra, figure->Dec);
            signposts->signs.push_back({TitleOf(KeyOf(*figure)),
                                        {static_cast<float>(way.x), static_cast<float>(way.y)},
                                        [this, next = std::make_shared<Constellation>(*figure)] {
                                            if (shown->id == next->id) return;  // its name is still going
                                            // Noted before Show replaces the figure; the captured
                                            // pointer keeps the former one alive until somebody
                                            // returns to it.
                                            back.Add([this, before = shown] { Show(before); });
                                            Show(next);
                                        }});
        }
    }
    QuaternionD FromEarth() const {
        // Looks from the Earth, at the origin, to the middle of the figure. The direction at
        // declination + 90 is at right angles to that and gives the north as up: for a figure at 5
        // degrees it is 95, a point beyond the pole.
        return QuaternionD::LookRotation(graph->Figure().rotationCenter.Normalized(),
                                         SkyUtils::RaDecToWorld(shown->Ra(), shown->Dec() + 90));
    }

    // From the side, stars and lines of the figure get between the names of its neighbours.
    std::vector<Engine::Rect> RoomsOfFigure() const {
        constexpr int kSteps = 24;  // along a line
        constexpr Engine::Vector2 kStar{8, 8};
        std::vector<Engine::Rect> rooms;
        const auto& stars = graph->Figure().stars;
        for (const auto& [from, to] : graph->Figure().lines) {
            const Vector3D begin(stars[from].place);
            const Vector3D way = Vector3D(stars[to].place) - begin;
            // Both ends count, so a line gives up to 25 points.
            for (int i = 0; i <= kSteps; ++i) {
                const Vector3D at = begin + way * (static_cast<double>(i) / kSteps);
                // What is behind the eye has no place on the screen, though the projection could
                // still give numbers for it.
                if (Vector3D::Dot(at - viewer.place, viewer.Forward()) <= 0) continue;
                const Vector3D seen = viewer.WorldToScreenCenteredPoint(at) / PixelScale(1);
                const Engine::Rect point{static_cast<float>(seen.x), static_cast<float>(seen.y), 0, 0};
                rooms.push_back(point.Grown(kStar / 2));
            }
        }
        return rooms;
    }

    // In degrees from bottom to top, for a screen with all of its stars and the names around them.
    double Field() const {
        constexpr double kAround = 1.4;
        constexpr double kAbove = 2;
        const Engine::Vector2 screen = Global<Engine::Screen>().Size();
        const QuaternionD toEye = FromEarth().Inverse();
        // This is the tangent of half the field. A star at y/z = 0.2 asks for 0.4, a field of
        // about 44 degrees. At x/z = 0.2, on a screen twice as high as wide, it asks for 1.4 * 0.2
        // * 2 = 0.56, about 59 degrees. The largest demand wins.
        double height = 0;
        for (const auto& star : graph->Figure().stars) {
            const Vector3D seen = toEye * Vector3D(star.place);
            height = std::max({height, kAbove * std::abs(seen.y / seen.z),
                               kAround * std::abs(seen.x / seen.z) * screen.y / screen.x});
        }
        return 2 * std::atan(height) * MathLib::MathEx::Rad2Deg;
    }

    void Zoom(double factor) { lens = std::clamp(lens * factor, 0.1, 2.0); }
    void Turn(double moreEast, double moreNorth) {
        east += moreEast;
        // Stops short of straight above or below, where a move to the east would merely spin the
        // picture. East itself has no limit.
        north = std::clamp(north + moreNorth, -80.0, 80.0);
    }

    void OnUpdate() override {
        const double seconds = Global<Engine::Clock>().FrameTime();
        time.Update(static_cast<float>(seconds));
        // Show is tried first and does its work inside the condition. "turn 40 10" is no
        // constellation's name, so its two numbers go to Turn.
        if (const auto typed = commands.Next(); typed && !Show(typed->line)) Turn(typed->first, typed->second);
        graph->UpdateParameters(true, false, 0);
        if (!shown) return;
        const Vector3D& middle = graph->Figure().rotationCenter;
        viewer.turn = FromEarth() * QuaternionD::EulerDeg(north, east, 0);
        // A step back, to see it from the side.
        const double away = 1 + 0.6 * std::min(std::hypot(east, north) / 45, 1.0);
        // With both angles at 0, forward points from the origin to the middle, and the whole
        // distance back ends at the origin, which is the Earth. This needs the turn set above, and
        // Aim needs all three values.
        viewer.place = middle - viewer.Forward() * (away * middle.Magnitude());
        viewer.fieldOfView = static_cast<float>(std::min(lens * Field(), 115.0));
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
    // walk refers to the component itself, so the callbacks can outlast this function. A way of
    // 0.25 to the right goes 45 degrees around.
    window.Drag = [&](Engine::Vector2 way) { walk.Turn(180 * way.x, -180 * way.y); };
    window.Approach = [&](double factor) { walk.Zoom(factor); };
    const Interface::TextOptions title{.sizeTag = "SizeTitle", .bold = true};
    walk.name = window.Object().Instantiate(Interface::MakeLabel(title), "Name").Get<Interface::SpriteText>();
    walk.name->anchor = {Interface::Anchor::Center, Interface::Anchor::MinSide};
    walk.name->borderMin = {0, 40};
    walk.signposts = &window.Object().AddChild("Neighbours").Add<Signposts>();
    // The title's room and the figure's are worked out anew at each call, since the figure's
    // points move on the screen as one goes around.
    walk.signposts->Update = [&walk](Signposts& all) {
        all.kept = {RoomOf(*walk.name)};
        all.passing = walk.RoomsOfFigure();
    };
    // Comes last, so that it also reaches the name and the signposts added above.
    Interface::UIUtils::ChangeStyleRecursively(window.Object());
}

}  // namespace Tovu::Sky
