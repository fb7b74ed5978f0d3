/*
 * Draws the sphere of the sky from its separate templates, once for a fixed moment, and turns a
 * camera around it or within it. The builder makes the eye with its camera and observer. When the
 * observer starts, it sets the place and lets a short-lived helper create the elements in a
 * sibling object. After that each frame moves just the eye, by the attitude of the simulated
 * device. One flag, inside or outside, runs through all of it and decides the elements, the angles
 * and the distance.
 */
#include "gallery/app/SkyElementsScene.h"

#include <cmath>
#include <string>

#include "app/compass/sphere/AimArrow.h"
#include "app/compass/sphere/CompassColors.h"
#include "app/compass/sphere/DynamicLine.h"
#include "app/compass/sphere/DynamicPoint.h"
#include "app/compass/sphere/Grid.h"
#include "app/compass/sphere/Horizon.h"
#include "app/compass/sphere/MilkyWay.h"
#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/device/PixelScale.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/scene/Scene.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar {

using Engine::Color;
using Engine::Global;
using Engine::SceneObject;
using Engine::Vector3;

namespace {

constexpr int kPointSize = 6;
constexpr int kEventSize = 8;

// Puts the elements together as a planner would see them.
class Sphere {
public:
    Sphere(SceneObject& root, Engine::Camera& camera, bool isInside)
        : root_(root), camera_(camera), isInside_(isInside) {}

    // Takes the path under the compass templates, without their common prefix, and puts the new
    // object directly under the root of the sky.
    SceneObject& Add(const char* path) const {
        return *Global<Engine::Templates>().Instantiate(std::string("Templates/Interface/Compass/") + path, root_);
    }

    // Makes the caption a child of the point, so it stands where the point does. The width is that
    // of the point, in the same units as in AddPoint, and shifts the text by as much: 6 beside an
    // hour, 16 beside the sun, 0 for the Milky Way, which has no point.
    void AddLabel(SceneObject& point, const char* path, const std::string& text, float width,
                  const Color& color) const {
        auto& caption = *Global<Engine::Templates>()
                             .Instantiate(std::string("Templates/Interface/Compass/") + path, point)
                             ->Get<Caption>();
        caption.SetText(text);
        caption.Set(camera_);
        Engine::Material& material = *caption.Object().Get<Engine::MeshRenderer>()->OwnMaterial();
        material.SetColor("_Color", color);
        material.SetFloat("_Offset", width * PixelScale(1));
    }

    SceneObject& AddPoint(const char* path, const Vector3& place, float width, const Color& color) const {
        SceneObject& point = Add(path);
        point.SetLocalPosition(place);
        Engine::Material& material = *point.Get<Engine::MeshRenderer>()->OwnMaterial();
        material.SetFloat("_Width", width * PixelScale(1));
        material.SetColor("_Color", color);
        return point;
    }

    void SetLine(SceneObject& line, float width, const Color& color) const {
        Engine::Material& material = *line.Get<Engine::MeshRenderer>()->OwnMaterial();
        material.SetFloat("_LineWidth", width * PixelScale(1));
        material.SetColor("_LineColor", color);
    }

    // Marks the azimuth of an event on the horizon: the altitude is set to 0 even for the sun's
    // highest position. From outside, a line also joins the mark to the centre. From inside the
    // eye is at that centre and would see such a line end on, so it is left out.
    void AddEvent(const BasicPositionDataCalculator& body, double jd, const Color& color) const {
        // A date of zero or less stands for no event, and nothing is drawn for it.
        if (jd <= 0) return;
        const double azimuth = body.PositionData(SkyParams(jd, day_)).Azimuth;
        const Vector3 place(AzimuthAltitudeToDecart(azimuth, 0));
        AddPoint("SimplePoint", place, kEventSize, color);
        if (isInside_) return;
        SceneObject& line = Add("LineSingle");
        const Vector3 points[] = {{0, 0, 0}, place};
        line.Get<ColorizedLineMesh>()->GenerateMesh(points, {}, false);
        SetLine(line, 2, color);
    }

    // Draws the way of a body over one day, with a point and a caption at each hour. The way is
    // sampled every 1/360 of a day, which is 4 minutes, and each sample gets its own colour from
    // its altitude, so the two lists stay equally long.
    void AddDay(const BasicPositionDataCalculator& body, const ColorDelegate& coloring, const Color& color,
                int hours) const {
        std::vector<Vector3> way;
        std::vector<Color> colors;
        for (const auto& place : body.PositionData(day_, 1, 1.0 / 360)) {
            way.emplace_back(AzimuthAltitudeToDecart(place.Azimuth, place.CorrectedAltitude));
            colors.push_back(coloring(place.CorrectedAltitude));
        }
        SceneObject& line = Add("LineCurve");
        line.Get<ColorizedLineMesh>()->GenerateMesh(way, colors, false);
        // The colours were given point by point to the mesh, so no colour of the line is chosen
        // here.
        SetLine(line, 4, {});
        // The half hour taken off keeps the last step clear of rounding. With 24 hours the span is
        // 23.5, so offsets 0 to 23 fit and 24 does not; with 25 the offset of 24 fits too.
        for (const auto& place : body.PositionData(day_, (hours - 0.5) / 24, 1.0 / 24)) {
            const Vector3 at(AzimuthAltitudeToDecart(place.Azimuth, place.CorrectedAltitude));
            SceneObject& point = AddPoint("SimplePoint", at, kPointSize, color);
            AddLabel(point, "LabelRegular", Sky::AstroDateFormatter::FormatHour({place.Jd, day_.TimeZone}), kPointSize,
                     color);
        }
    }

    // Shows where a body is now, as a large point with its name. From outside it is completed by a
    // mark on the horizon below or above it and a line from the centre; from inside an arrow is
    // added instead.
    void AddBody(const BasicPositionDataCalculator& body, const char* name, float width, const Color& color,
                 const Color& light) const {
        const auto place = body.PositionData(now_);
        const Vector3 at(AzimuthAltitudeToDecart(place.Azimuth, place.CorrectedAltitude));
        if (!isInside_) {
            AddPoint("SimplePoint", Vector3(AzimuthAltitudeToDecart(place.Azimuth, 0)), kEventSize, color);
            SceneObject& line = Add("LineDynamic");
            // A line of unit length along one axis. The body and the moment are handed over in
            // Init, so the direction is not worked out here.
            const Vector3 points[] = {{0, 0, 0}, {0, 0, 1}};
            line.Get<DynamicLine>()->GenerateMesh(points, {}, false);
            line.Get<DynamicLine>()->Init(body, false, now_);
            SetLine(line, 3, color);
        } else {
            AddArrow(body, color);
        }
        SceneObject& point = AddPoint("VolumePoint", at, width, color);
        point.Get<Engine::MeshRenderer>()->OwnMaterial()->SetColor("_VolumeColor", light);
        AddLabel(point, "LabelBold", name, width, color);
    }

    // The arrow keeps pointers to the calculator and the camera, so both must outlive it. The
    // calculators come from the sky provider and the camera from the eye, not from this helper,
    // which is gone once everything is added.
    void AddArrow(const BasicPositionDataCalculator& body, const Color& color) const {
        SceneObject& arrow = Add("Arrow");
        Engine::Material& material = *arrow.Get<Engine::MeshRenderer>()->OwnMaterial();
        const Engine::Vector2 screen = Global<Engine::Screen>().Size();
        // Adds 63 scaled pixels to the arrow's size, as a part of half the longer side of the
        // screen. With a scale of 1 and a longer side of 1260 the added part is 2 * 63 / 1260 =
        // 0.1.
        material.SetFloat("_Shift", 2 * 63 * PixelScale(1) / std::max(screen.x, screen.y) + material.GetFloat("_Size"));
        material.SetColor("_Color", color);
        arrow.Get<AimArrow>()->calculator = &body;
        arrow.Get<AimArrow>()->mainCamera = &camera_;
    }

    void AddAll() const {
        Add("Horizon").Get<Horizon>()->SetInsideMode(isInside_);
        SceneObject& grid = Add("Grid");
        grid.Get<Grid>()->SetInsideMode(isInside_);
        grid.Get<Grid>()->SetParams(sky_, now_);
        if (isInside_) {
            for (const char* path : {"Gradient", "Zenith", "Nadir"}) Add(path);
        }
        const CompassColors colors;
        auto& milkyWay = *Add("MilkyWay").Get<MilkyWay>();
        milkyWay.SetParams(sky_, now_);
        milkyWay.SetOnlyCenter(!isInside_);
        // The caption has to exist before the next line, which looks for it below the Milky Way
        // and hands it over.
        AddLabel(milkyWay.Object(), "LabelBold", "MILKY WAY", 0, colors.MilkyWayLabelColor());
        milkyWay.SetCaption(*milkyWay.Object().GetBelow<Caption>());

        const auto& sun = sky_.SunDataCalculator();
        const auto& moon = sky_.MoonDataCalculator();
        // The moon gets 25 hour points and the sun 24, see the span in AddDay.
        AddDay(
            moon, [&](double altitude) { return colors.MoonColor(altitude); }, colors.MoonColor(), 25);
        AddDay(
            sun, [&](double altitude) { return colors.SunColor(altitude); }, colors.SunColor(), 24);
        AddEvent(moon, moon.RiseSet(day_).Rise, colors.Color("MoonDayRise"));
        AddEvent(moon, moon.RiseSet(day_).Set, colors.Color("MoonDaySet"));
        AddEvent(sun, sun.RiseSet(day_).Rise, colors.Color("SunDayRise"));
        AddEvent(sun, sun.RiseSet(day_).Set, colors.Color("SunDaySet"));
        AddEvent(sun, sun.RiseSet(day_).MaxAltitude, colors.Color("SunDayNoon"));
        AddEvent(sun, sun.GoldenHour(day_).MorningFinish.Jd, colors.Color("SunGoldenHourMorning"));
        AddEvent(sun, sun.GoldenHour(day_).EveningStart.Jd, colors.Color("SunGoldenHourEvening"));
        if (!isInside_) {
            // Built as the line of the sun in AddBody, but with the flag of Init set to true, for
            // the shadow.
            SceneObject& shadow = Add("LineDynamic");
            const Vector3 points[] = {{0, 0, 0}, {0, 0, 1}};
            shadow.Get<DynamicLine>()->GenerateMesh(points, {}, false);
            shadow.Get<DynamicLine>()->Init(sun, true, now_);
            SetLine(shadow, 3, colors.SunShadowColor());
        } else {
            AddArrow(sky_.MilkyWayDataCalculator(), colors.MilkyWayArrowColor());
        }
        AddBody(moon, "MOON", 15, colors.MoonColor(), colors.MoonVolumeColor());
        AddBody(sun, "SUN", 16, colors.SunColor(), colors.SunVolumeColor());
    }

private:
    SceneObject& root_;
    Engine::Camera& camera_;
    bool isInside_;
    // Must stay declared before the two parameters below, since members are initialised in this
    // order and both are read from it. They are read once, so all elements show the same moment
    // and day.
    const SkyDataProvider& sky_ = *ServiceProvider::SkyDataProvider();
    SkyParams now_ = sky_.CurrentParam();
    SkyParams day_ = sky_.CurrentDayParam();
};

// Looks to where the device is held.
struct Observer : Engine::Component {
    bool isInside = false;

    // The place is set before the helper is made, because its constructor already reads the
    // current parameters. The sky becomes a sibling of the eye and not its child, so turning the
    // eye does not carry the sky along.
    void OnStart() override {
        const Engine::LocationFix& place = Global<Engine::SimulatedDevice>().answers.place;
        ServiceProvider::LocationProvider()->SetCurrentLocation({place.latitude, place.longitude, place.altitude});
        SceneObject& sky = Object().Parent()->AddChild("Sky");
        Sphere(sky, *Object().Get<Engine::Camera>(), isInside).AddAll();
    }

    void OnUpdate() override {
        // In the device's axes: east, north and up.
        const Vector3 way = Global<Engine::SimulatedDevice>().answers.attitude * Vector3{0, 0, -1};
        // Swaps the last two axes, since the sphere has its height in the second one. A device
        // with no turn gives (0, 0, -1), which becomes (0, -1, 0), straight down.
        const AzimuthAltitude aim = DecartToAzimuthAltitude({way.x, way.z, way.y});
        // Inside, the eye looks to the aim itself. Outside, it keeps looking 30 degrees down and
        // the other way round, so after the step back below it stands on the side the device aims
        // at, facing the centre.
        const Engine::Quaternion turn = isInside ? Engine::Quaternion::Euler(-aim.altitude, aim.azimuth, 0)
                                                 : Engine::Quaternion::Euler(30, 180 + aim.azimuth, 0);
        const Engine::Vector2 screen = Global<Engine::Screen>().Size();
        const float longer = std::max(screen.x, screen.y) / std::min(screen.x, screen.y);
        // The half angle over the longer side is 30 degrees (0.5236), so this distance makes 1.25
        // radii fit from the centre to the edge of the shorter side. A square screen gives about
        // 2.17, one twice as long as wide about 4.33.
        const float distance = isInside ? 0 : 1.25f / std::tan(0.5236f) * longer;
        Object().SetLocalRotation(turn);
        Object().SetLocalPosition(turn * Vector3{0, 0, -distance});
    }
};

void Build(SceneObject& root, bool isInside) {
    root.Add<ServiceProvider>();
    SceneObject& eye = root.AddChild("Eye");
    auto& camera = eye.Add<Engine::Camera>();
    const Engine::Vector2 screen = Global<Engine::Screen>().Size();
    const float part = std::min(screen.y / screen.x, 1.0f);
    // Keeps 60 degrees over the longer side, whichever that is. At 1000 by 2000 the part is 1 and
    // the height gets 60 degrees; at 2000 by 1000 it is 0.5 and the height gets about 32, which
    // leaves 60 to the width. The last factor turns radians into degrees.
    camera.SetPerspective(2 * std::atan(std::tan(0.5236f) * part) * 57.29578f);
    camera.SetRange(0.01f, 100);
    camera.SetBackground(isInside ? Color{0.09f, 0.1f, 0.2f, 1} : Color{0.035f, 0.047f, 0.075f, 1});
    eye.Add<Observer>().isInside = isInside;
}

}  // namespace

void BuildSkyElementsScene(SceneObject& root) {
    Build(root, false);
}

void BuildSkyElementsInsideScene(SceneObject& root) {
    Build(root, true);
}

}  // namespace Tovu::Quenvar
