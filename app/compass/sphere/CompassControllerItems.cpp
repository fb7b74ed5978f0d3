/*
 * Makes what stands on the sphere and files it in collections by name. Lines, points, captions and
 * arrows come from templates; each gets its widths scaled by scaleFactor_, its colour, and the
 * sphere's present alpha. The Add methods then give it a shape or a place, mostly from a
 * calculator's azimuth and altitude turned into a position on the sphere, and register it. The
 * folders, the camera and the other scene fields must be set before any of this runs.
 */
#include <algorithm>

#include "app/compass/sphere/CompassController.h"
#include "app/compass/sphere/Elements.h"
#include "app/core/providers/ServiceProvider.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Extensions.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "sky/model/texts/AstroDateFormatter.h"

// What stands on the sphere.
namespace Tovu::Quenvar {

using Elements::MaterialOf;
using Engine::Color;
using Engine::Global;
using Engine::SceneObject;
using Engine::Vector3;

// --- What is there once

void CompassController::SetGrid(bool equatorial, const SkyParams& skyParams) {
    // The kind is set first, so that SetParams already works with the new one.
    grid->equatorial = equatorial;
    grid->SetParams(*ServiceProvider::SkyDataProvider(), skyParams);
}

void CompassController::SetMilkyWay(const SkyParams& skyParams) {
    milkyWay->SetParams(*ServiceProvider::SkyDataProvider(), skyParams);
}

void CompassController::SetMilkyWayLabel(const std::string& label, const Color& color) {
    // A second call with another text or colour changes nothing. Width 0 leaves the caption
    // without an offset.
    if (!milkyWay->Caption()) milkyWay->SetCaption(MakeCaption(milkyWay->Object(), label, true, 0, color));
}

// Trajectories, static lines and static points are not touched: they keep the time they were built
// for, so another day means removing and adding them again. Sliding points follow the view, not
// these parameters.
void CompassController::SetParams(const SkyParams& skyParams) {
    grid->SetParams(*ServiceProvider::SkyDataProvider(), skyParams);
    dynamicLines_.ForEach([&](DynamicLine& line) { line.SetParams(skyParams); });
    dynamicPoints_.ForEach([&](DynamicPoint& point) { point.SetParams(skyParams); });
    SetMilkyWay(skyParams);
}

// --- Lines

ColorizedLineMesh& CompassController::MakeLine(const Engine::Template& look, const std::string& name, float width,
                                               const Color& color) {
    // The result of Get is used unchecked, so every template passed here has to carry a
    // ColorizedLineMesh or a class derived from it.
    auto& line = *linesFolder->Instantiate(look, name).Get<ColorizedLineMesh>();
    Engine::Material& material = MaterialOf(line.Object());
    material.SetFloat("_LineWidth", scaleFactor_ * width);
    material.SetColor("_LineColor", color);
    // A line added in the middle of a fade starts as faint as the rest instead of flashing up in
    // full.
    line.SetAlpha(Alpha());
    return line;
}

void CompassController::AddTrajectory(const std::string& name, const Calculator& calculator, const SkyParams& skyParams,
                                      double duration, float width, const ColorDelegate& coloring) {
    // The sky turns by about one degree in four minutes, so a duration of 1, a full day, gives
    // about 360 steps.
    constexpr double kStep = 4 * SkyParams::Minute;
    std::vector<Vector3> points;
    std::vector<Color> colors;
    for (const Sky::PositionData& place : calculator.PositionData(skyParams, duration, kStep)) {
        points.emplace_back(AzimuthAltitudeToDecart(place.Azimuth, place.CorrectedAltitude));
        // One colour for each point, in the same order: the mesh takes both lists side by side.
        colors.push_back(coloring(place.CorrectedAltitude));
    }
    // White for the line as a whole, since the colours come point by point.
    auto& line = MakeLine(Elements::BuildLine, name + " trajectory", width, {1, 1, 1, 1});
    line.GenerateMesh(points, colors, false);
    trajectories_.Add(name, line);
}

void CompassController::AddStaticLine(const std::string& name, float azimuth, float width, const Color& color,
                                      const std::string& suffix) {
    // The suffix only tells the scene objects apart. The key stays the bare name, so several lines
    // of one body share it.
    auto& line = MakeLine(Elements::BuildGroundLine, suffix.empty() ? name : name + " " + suffix, width, color);
    const Vector3 points[] = {{}, Vector3(AzimuthAltitudeToDecart(azimuth, 0))};
    line.GenerateMesh(points, {}, false);
    // Lines to the ground belong to the view from outside; one added while inside starts switched
    // off.
    line.Object().SetActive(!insideMode_);
    staticLines_.Add(name, line);
}

void CompassController::AddStaticLinesOf(const std::string& name, const Calculator& calculator,
                                         const SkyParams& skyParams, float width,
                                         const std::function<std::string(SkyEventType)>& colorTag) {
    // Counted from local midnight: asked at 15:00, the morning's events still lie after the start.
    const SkyParams day(TimeUtils::StartOfDay(skyParams.Jd, skyParams.TimeZone), skyParams);
    for (const EventData& event : calculator.ShortEventsData(day)) {
        const std::string tag = colorTag(event.Type);
        // An empty tag means that this event gets no line.
        if (tag.empty()) continue;
        AddStaticLine(name, static_cast<float>(event.Position.Azimuth), width,
                      Global<Interface::Styles>().ColorByKey(tag), std::string(Quenvar::Name(event.Type)));
    }
}

void CompassController::AddStaticLinesOfSun(const std::string& name, const SkyParams& skyParams, float width) {
    // The tag is never empty, so each event the calculator returns gets a line, and the styles
    // need a colour for each such key.
    AddStaticLinesOf(name, ServiceProvider::SkyDataProvider()->SunDataCalculator(), skyParams, width,
                     [](SkyEventType type) { return "CompassSunLine" + std::string(Quenvar::Name(type)); });
}

void CompassController::AddStaticLinesOfMoon(const std::string& name, const SkyParams& skyParams, float width) {
    AddStaticLinesOf(name, ServiceProvider::SkyDataProvider()->MoonDataCalculator(), skyParams, width,
                     [](SkyEventType type) {
                         // Of the Moon's events only rise and set are drawn; the empty tag drops
                         // the others.
                         const bool isShown = type == SkyEventType::Rise || type == SkyEventType::Set;
                         return isShown ? "CompassMoonLine" + std::string(Quenvar::Name(type)) : "";
                     });
}

void CompassController::AddDynamicLine(const std::string& name, const Calculator& calculator, bool isShadow,
                                       const SkyParams& skyParams, float width, const Color& color) {
    // The cast holds only because BuildDynamicLine puts a DynamicLine on the object; with another
    // template it would be undefined behaviour.
    auto& line = static_cast<DynamicLine&>(MakeLine(Elements::BuildDynamicLine, name, width, color));
    // The mesh is the same for every body, one unit along z. What depends on the body and the time
    // goes through Init.
    const Vector3 points[] = {{}, {0, 0, 1}};
    line.GenerateMesh(points, {}, false);
    line.Init(calculator, isShadow, skyParams);
    line.Object().SetActive(!insideMode_);
    dynamicLines_.Add(name, line);
}

// --- Points and arrows

Caption& CompassController::MakeCaption(SceneObject& parent, const std::string& text, bool isBold, float width,
                                        const Color& color) {
    const Engine::Template look = isBold ? Elements::BuildBoldLabel : Elements::BuildRegularLabel;
    Caption& caption = *parent.Instantiate(look, text).Get<Caption>();
    caption.SetText(text);
    caption.Set(*mainCamera);
    Engine::Material& material = MaterialOf(caption.Object());
    material.SetColor("_Color", color);
    material.SetFloat("_Offset", scaleFactor_ * width);
    if (isBold) material.SetQueue(material.Queue() + 1);  // names stand above hours
    caption.SetAlpha(Alpha());
    return caption;
}

DynamicPoint& CompassController::MakePoint(const std::string& name, const PointLook& look) {
    // The volume colour also chooses the template, and only that one is given a _VolumeColor
    // below.
    const Engine::Template build = look.volumeColor ? Elements::BuildVolumePoint : Elements::BuildPoint;
    SceneObject& object = pointsFolder->Instantiate(build, name);
    Engine::Material& material = MaterialOf(object);
    material.SetFloat("_Width", scaleFactor_ * look.width);
    material.SetColor("_Color", look.color);
    if (look.volumeColor) material.SetColor("_VolumeColor", *look.volumeColor);
    auto& point = object.Add<DynamicPoint>();
    // Without a label the caption stays null, and whoever goes over the points has to check for
    // that, as the arranging of texts does.
    if (look.label) point.caption = &MakeCaption(object, *look.label, look.isBold, look.width, look.color);
    point.SetAlpha(Alpha());
    return point;
}

void CompassController::AddDynamicPoint(const std::string& name, const Calculator& calculator, bool isProjection,
                                        const SkyParams& skyParams, float width, const Color& color,
                                        const std::optional<Color>& volumeColor, const Label& label) {
    // A body's own name is bold, that of its projection regular.
    DynamicPoint& point = MakePoint(name + " dynamic", {width, color, volumeColor, label, !isProjection});
    point.Init(calculator, isProjection, skyParams);
    // Only a projection is hidden inside; the body itself shows in both views.
    point.Object().SetActive(!(isProjection && insideMode_));
    dynamicPoints_.Add(name, point);
}

void CompassController::AddSlidingPoint(const std::string& name, const Calculator& calculator, float width,
                                        const Color& color, const Label& label) {
    DynamicPoint& point = MakePoint(name + " sliding", {width, color, {}, label});
    point.Init(*ServiceProvider::SkyDataProvider(), calculator, false);
    slidingPoints_.Add(name, point);
}

void CompassController::AddStaticPoint(const std::string& name, float azimuth, float altitude, float width,
                                       const Color& color, const Label& label) {
    DynamicPoint& point = MakePoint(label.value_or(name + " static"), {width, color, {}, label});
    point.Object().SetLocalPosition(Vector3(AzimuthAltitudeToDecart(azimuth, altitude)));
    staticPoints_.Add(name, point);
}

void CompassController::AddPointsOfHours(const std::string& name, const Calculator& calculator,
                                         const SkyParams& skyParams, int count, float width, const Color& color) {
    constexpr double kHour = 1.0 / 24;
    // Compared by address: only the provider's own calculator counts as the Sun, not an equal
    // copy. The Sun's hours are main and get their places before the others.
    const bool isSun = &calculator == &ServiceProvider::SkyDataProvider()->SunDataCalculator();
    const auto places = calculator.PositionData(skyParams, count * kHour, kHour);
    // Bounded on both sides: fewer places than asked for are all used, and a place at the very end
    // of the span is dropped. With 24 hours that one would be the 25th, lying close to the first.
    for (std::size_t i = 0; i < std::min(places.size(), static_cast<std::size_t>(count)); ++i) {
        const Astronomy::AstroDate date(places[i].Jd, skyParams.TimeZone);
        AddStaticPoint(name, static_cast<float>(places[i].Azimuth), static_cast<float>(places[i].CorrectedAltitude),
                       width, color, InCapitals(Sky::AstroDateFormatter::FormatHour(date)));
        // All hours share one name, so the point just added is the last under it. Its caption
        // exists because a label was passed.
        Caption& number = *staticPoints_.At(name).back()->caption;
        number.isMain = isSun;
        // Counted from the start of skyParams, not by the clock: from midnight these are 0, 3, 6,
        // from one o'clock 1, 4, 7. On a small globe only these show.
        number.isThird = i % 3 == 0;
    }
}

void CompassController::AddArrow(const std::string& name, const Calculator& calculator, float shiftFromCenter,
                                 const Color& color) {
    SceneObject& object = arrowsFolder->Instantiate(Elements::BuildArrow, "arrow " + name);
    Engine::Material& material = MaterialOf(object);
    // The template's own size is added to the doubled shift: a shift of 0.25 with a size of 0.1
    // gives 0.6.
    material.SetFloat("_Shift", 2 * shiftFromCenter + material.GetFloat("_Size"));
    material.SetColor("_Color", color);
    auto& arrow = *object.Get<AimArrow>();
    // The arrow keeps the address, so the calculator must outlive it.
    arrow.calculator = &calculator;
    arrow.mainCamera = mainCamera;
    arrow.SetAlpha(Alpha());
    aimArrows_.Add(name, arrow);
}

// Clears only the named items. The grid, the Milky Way with its caption, the horizon and the sight
// stay as they are.
void CompassController::RemoveAll() {
    trajectories_.RemoveAll();
    staticLines_.RemoveAll();
    dynamicLines_.RemoveAll();
    dynamicPoints_.RemoveAll();
    slidingPoints_.RemoveAll();
    staticPoints_.RemoveAll();
    aimArrows_.RemoveAll();
}

}  // namespace Tovu::Quenvar
