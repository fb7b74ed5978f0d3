/*
 * Runs the night sky: it creates stars, lines, glow, ground and deep-sky objects, and leads the
 * view among them. In each frame OnUpdate carries out a typed line, and MoveOn then passes time,
 * zenith, gaze and flight on to whatever is drawn. Taps come to Select, typed names to Find; both
 * end in selected_, a LookAt or a visit. A LookAt to a plain aim releases the named figure and
 * leaves a visit, so whatever is to last, a figure's name or a flight, is set after it. Remember
 * has to come before a change, because it notes the present aim and star.
 */
#include "gallery/stars/NightSky.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "gallery/stars/DeepSky.h"
#include "mathlib/MathEx.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Vector2;
using Initializer::ServiceInitializer;
using MathLib::QuaternionD;
using MathLib::Vector3D;

namespace {

constexpr double kTurns = 1.0027379;  // of the sky, a day
constexpr float kFingertip = 24;      // points

Engine::Color ColorOf(std::string_view key, std::string_view) {
    if (key == "objectConstellationLines") return {190 / 255.0f, 205 / 255.0f, 235 / 255.0f};
    return {};
}

// The view that frames an object counts along the longer side of the screen.
double LensFor(double view) {
    const auto& screen = Global<Engine::Screen>();
    // An upright screen keeps the view as it is. On one half as high as wide, 40 degrees become
    // about 20.6 from bottom to top.
    const double part = std::min(static_cast<double>(screen.Height()) / screen.Width(), 1.0);
    return 2 * std::atan(std::tan(view / 2 * MathLib::MathEx::Deg2Rad) * part) * MathLib::MathEx::Rad2Deg;
}

void Toggle(Engine::SceneObject& object) {
    object.SetActive(!object.IsActive());
}

}  // namespace

void NightSky::OnCreate() {
    host_.GetViewer = [this] { return &viewer; };
    host_.GetNavigator = [this] { return &viewer.navigator; };
    host_.GetProjectionHighQuality = [] { return true; };
    host_.GetSelectedObject = [this] { return selected_.get(); };
    host_.SupportStarTwinkle = host_.SupportStarTrails = [] { return true; };
    host_.GetColorByKey = ColorOf;
    records = std::make_shared<SkyObjectsDataProvider>();
    ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(records);
    ServiceInitializer::RegisterInstance<ITimeData>(this);
    figures_ = records->GetAll<Data::Constellation>();

    RegisterStarTemplate();
    stars = Global<Engine::Templates>().Instantiate("Templates/Stars", Object())->Get<StarsScript>();
    stars->maxMagnitude = 8.4f;
    lines = &stars->Object().AddChild("Figures").Add<ConstellationLines>();
    lines->stars = stars;
    glow_ = &Object().AddChild("Glow").Add<NightGlow>();
    ground_ = &Object().AddChild("Ground").Add<Ground>();
    visit_.Create(Object());
    deepSky_ = &Object().AddChild("DeepSky").Add<DeepSky>();
    // Reads its objects from the SkyObjectsDataProvider registered above, so it cannot come
    // earlier.
    deepSky_->Create(time);
    LookAt({5.6, 0, 60});
    // A whole second is the full time of a turn, so the scene does not open with a swing from
    // elsewhere. MoveOn(0) then sets the rest without letting time pass.
    gaze_.Update(1);  // it begins there
    MoveOn(0);
}

// --- Each frame

void NightSky::OnUpdate() {
    if (const auto command = commands_.Next()) Do(*command);
    MoveOn(Global<Engine::Clock>().FrameTime());
}

void NightSky::MoveOn(float seconds) {
    time.Update(seconds);
    // An hour of sky time, a step of 1/24 day, turns the gaze by about 15.04 degrees. This comes
    // after time.Update, which makes the step, and before FeelGround, so that gaze and zenith
    // belong to the same moment.
    if (!time.NowMode()) gaze_.TurnWithEarth(time.JdStep() * 360 * kTurns);
    FeelGround();
    gaze_.Update(seconds);
    if (camera) viewer.Aim(*camera);
    visit_.Update(viewer, seconds);
    // Lines and ground fade early in a flight: at a way of 0.2 there is 0.4 left, from a third on
    // nothing.
    const float near = std::max(1 - 3 * visit_.Way(), 0.0f);
    lines->alpha = near * (1 - stars->trails->Share());  // figures of points, not of trails
    if (IsStanding()) ground_->Show(ground_->Zenith(time.Jd()), near);
    // A longer lens gathers more light.
    stars->SetStarParameters(1, std::max(std::log(60 / viewer.fieldOfView) / std::log(60.0f), 0.0f));
    glow_->galaxy = 1 - stars->trails->Share();  // its light, too, is spread
    // A figure chosen by name stays until somebody looks or drags elsewhere; otherwise the choice
    // follows the view.
    if (!isFigureNamed_) figure_ = NearestFigure();
    lines->Choose(figure_);
    deepSky_->chosenFigure = figure_;
}

void NightSky::FeelGround() {
    // A zero vector tells the gaze that there is no zenith, and it takes the north as up. During a
    // visit the ground no longer holds the view back.
    gaze_.SetZenith(IsStanding() ? ground_->Zenith(time.Jd()) : Vector3D());
    gaze_.SetOnGround(IsStanding() && visit_.IsOver());
}

// For its size: one looks at Orion, though the middle of the Hare is nearer.
int NightSky::NearestFigure() const {
    int nearest = 0;
    double least = 1e9;
    for (const auto& figure : figures_) {
        if (figure->ConstellationType != ConstellationType::Regular) continue;
        const double away = Vector3D::Angle(SkyUtils::RaDecToWorld(figure->Ra, figure->Dec), viewer.Forward());
        // Large figures reach farther. At 0.3 radians and a scale of 1 the result is 0.3 / 1.049 =
        // 0.286, which beats a figure without a scale at 0.1 radians, 0.1 / 0.316 = 0.316. The 0.1
        // under the root keeps the divisor above zero.
        const double far = away / std::sqrt(0.1 + figure->ImageScale.value_or(0));
        if (far < least) nearest = figure->Id;
        least = std::min(least, far);
    }
    return nearest;
}

// --- Where one looks

void NightSky::LookAt(const Gaze::Aim& aim) {
    gaze_.LookAt(aim);
    isFigureNamed_ = false;
    visit_.Leave();
}

void NightSky::Drag(Vector2 way) {
    gaze_.Drag(way);
    isFigureNamed_ = false;
    visit_.Leave();
}

bool NightSky::IsUp(const Vector3D& direction) const {
    return !IsStanding() || Ground::IsUp(direction, ground_->Zenith(time.Jd()));
}

bool NightSky::ShowsDrawings() const {
    return deepSky_->ShowsFigures();
}

void NightSky::StandHere() {
    ground_->Stand(0, 0);
    // The gaze must know the new zenith before LookAt below, which sets its view upright by it.
    FeelGround();
    if (!IsStanding()) return;
    const Vector3D zenith = ground_->Zenith(time.Jd());
    // What is left of the view after its upright part is taken away points to the horizon. Made
    // one long, with tan(height) of zenith added, it rises by exactly that height: 16.2 degrees
    // for a lens of 60.
    const Vector3D ahead = viewer.Forward() - zenith * Vector3D::Dot(viewer.Forward(), zenith);
    const double height = 0.27 * gaze_.Lens() * MathLib::MathEx::Deg2Rad;
    const auto [ra, dec] = SkyUtils::WorldToRaDec(ahead.Normalized() + zenith * std::tan(height));
    LookAt({ra, dec, gaze_.Lens()});
}

// The middle of another one may be nearer.
void NightSky::NameFigureOf(const Data::Star& star) {
    const auto figure = std::ranges::find_if(figures_, [&](const auto& other) {
        return other->ConstellationType == ConstellationType::Regular &&
               std::ranges::count(star.ConstellationIds, other->Id) > 0;
    });
    // A star without a regular figure leaves the choice to NearestFigure.
    if (figure == figures_.end()) return;
    figure_ = (*figure)->Id;
    isFigureNamed_ = true;
}

void NightSky::LookAt(const Data::Constellation& figure) {
    LookAt({figure.ImageRa.value_or(figure.Ra), figure.ImageDec.value_or(figure.Dec),
            LensFor(std::clamp(Constellation(figure).TargetFov(), 20.0, 85.0))});
    // After LookAt, which has just released the name.
    figure_ = figure.Id;
    isFigureNamed_ = true;
}

void NightSky::LookAt(const DeepSpaceObject& object) {
    constexpr double kWide = 30;  // nobody knows where a dark cloud ends
    LookAt({object.Ra(), object.Dec(), object.MajorSize ? object.AngularDiameter() * SkyUtils::FramingRatio() : kWide});
}

bool NightSky::Find(const std::string& name) {
    // Constellations come first, then deep-sky objects, then stars, so a name they share goes to
    // the earlier kind. If nothing fits, the view and the selection stay as they were.
    const auto figure = std::ranges::find(figures_, name, [](const auto& record) { return record->L10nTag; });
    if (figure != figures_.end()) {
        LookAt(**figure);
        return true;
    }
    if (const DeepSpaceObject* object = deepSky_->Find(name)) {
        LookAt(*object);
        return true;
    }
    for (const auto& star : records->GetAll<Data::Star>()) {
        if (star->L10nTag != name) continue;
        LookAt({star->Ra, star->Dec, gaze_.Lens()});
        selected_ = std::make_shared<Star>(*star);
        NameFigureOf(*star);
        return true;
    }
    return false;
}

void NightSky::Remember() {
    // Aim and star are copied now. In the middle of a turn Now gives its goal, so the way back
    // leads there and not to a point on the way.
    back_.Add([this, aim = gaze_.Now(), before = selected_] {
        LookAt(aim);
        selected_ = before;
    });
}

void NightSky::Follow(const SkyObjectKey& name) {
    const auto [type, id] = name;
    Remember();
    selected_ = nullptr;
    if (type == SkyObjectType::Constellation) LookAt(*records->Get<Data::Constellation>(id));
    if (type == SkyObjectType::DeepSpace) LookAt(DeepSpaceObject(*records->Get<Data::DeepSpace>(id)));
    // A star's name only selects it and leaves the view alone. The time noted below lets Select
    // take a second tap soon after, near the same place, as a wish to go there.
    if (type != SkyObjectType::Star) return;
    selected_ = std::make_shared<Star>(*records->Get<Data::Star>(id));
    followTime_ = Global<Engine::Clock>().RunningTime();
}

void NightSky::Visit() {
    if (visit_.IsThere()) return back_.Return();
    if (!selected_) return;
    Remember();
    // LookAt leaves a visit, so the flight has to begin after it.
    LookAt({selected_->Ra(), selected_->Dec(), gaze_.Lens()});
    visit_.FlyTo(*selected_);
}

// The nearest one counts, and a bright one from a little farther away.
void NightSky::Select(Vector2 pos) {
    if (gaze_.IsTurning()) return;  // a second tap on a name: something else is there by now
    const float point = PixelScale(1);
    // The projection counts from the middle of the screen and pos from its corner, so half the
    // size is added before they are compared.
    const Vector2 middle =
        Vector2{viewer.Height() * camera->TargetSize().x / camera->TargetSize().y, viewer.Height()} / 2;
    // Its globe stands before all others.
    if (selected_ && !visit_.IsOver()) {
        const Vector3D place = viewer.WorldToScreenCenteredPoint(selected_->Direction());
        const Vector2 there{static_cast<float>(place.x), static_cast<float>(place.y)};
        if (Length(middle + there - pos) < visit_.Radius()) return Visit();
    }
    // A second tap leads there: on its name, or where that stood before it was chosen.
    const bool isSecond = Global<Engine::Clock>().RunningTime() < followTime_ + Engine::Input::kDoubleTap &&
                          Length(pos - followPos_) < kFingertip * point;
    if (selected_ && (isSecond || NameAt(pos) == KeyOf(*selected_))) return Visit();
    float best = kFingertip;
    std::shared_ptr<Star> star;
    for (int m = 0; m < 2; ++m) {
        const Engine::Mesh& mesh = stars->stars[m]->Object().Get<Engine::MeshRenderer>()->GetMesh();
        // Four vertices make a star, and the first of them gives its direction.
        for (int quad = 0; quad < mesh.VertexCount() / 4; ++quad) {
            const Vector3D direction(mesh.Positions()[4 * quad]);
            const Vector3D place = viewer.WorldToScreenCenteredPoint(direction);
            if (place.z <= 0 || (visit_.IsOver() && !IsUp(direction))) continue;
            const Vector2 there{static_cast<float>(place.x), static_cast<float>(place.y)};
            // In points, so that a finger reaches equally far on any screen. Four times the value
            // in the mesh is added: at 0 a star is found within 24 points, at 2 only within 16.
            const float away = Length(middle + there - pos) / point + 4 * mesh.Uv()[4 * quad].x;
            if (away >= best) continue;
            best = away;
            star = stars->GetStar(m, quad);
        }
    }
    // A name counts only where no star was within reach.
    if (const auto name = star ? std::nullopt : NameAt(pos)) {
        followPos_ = pos;
        return Follow(*name);
    }
    // The former star is kept for the comparison. Another choice, or none, ends a visit; the same
    // star tapped again starts one.
    const auto before = std::exchange(selected_, star);
    if (!SkyObject::AreObjectsEqual(before.get(), selected_.get())) return visit_.Leave();
    Visit();
}

// --- What is typed

// Trails of that long.
void NightSky::Expose(double hours) {
    exposure_ = hours;
    stars->trails->maxTailAngle = hours > 0 ? 360 : 4;
}

void NightSky::Do(const TypedCommands::Command& typed) {
    using Command = void (*)(NightSky&, double, double);
    // Words with up to two numbers; a command takes what it needs. Zoom wants a factor, so "lens
    // 15" at a lens of 60 passes 0.25, and the gaze keeps the result within its limits.
    static const std::map<std::string, Command> kCommands = {
        {"look",
         [](NightSky& sky, double ra, double dec) {
             sky.LookAt({ra, dec, sky.gaze_.Lens()});
         }},
        {"lens", [](NightSky& sky, double degrees, double) { sky.Zoom(degrees / sky.gaze_.Lens()); }},
        {"speed", [](NightSky& sky, double days, double) { sky.time.SetJdSpeed(days); }},
        {"visit", [](NightSky& sky, double, double) { sky.Visit(); }},
        {"expose", [](NightSky& sky, double hours, double) { sky.Expose(hours); }},
        {"stand", [](NightSky& sky, double latitude, double longitude) { sky.ground_->Stand(latitude, longitude); }},
        {"lines", [](NightSky& sky, double, double) { Toggle(sky.lines->Object()); }},
        {"names", [](NightSky& sky, double, double) { Toggle(sky.names->Object()); }},
    };
    // "about M31" does two things: Find turns the view to M31 here, and DeepSky opens its
    // information in the next line. DeepSky is asked before the table, and a line that neither
    // knows is looked up whole as a name, such as "Orion".
    if (typed.word == "about") Find(typed.line.substr(typed.line.find(' ') + 1));
    if (deepSky_->Do(typed)) return;
    if (const auto command = kCommands.find(typed.word); command != kCommands.end()) {
        return command->second(*this, typed.first, typed.second);
    }
    Find(typed.line);
}

}  // namespace Tovu::Sky
