/*
 * Runs the 3D space: it sets up the bodies, stars and ground, then moves time, flight, gaze and
 * light on in each frame. The viewer either turns around the target of the flight or, while gaze_
 * is set, looks in a direction of the sky, and dragging, approaching and the exposure of the stars
 * depend on which it is. FlyTo, Stand and Replay first call LookAtBodies to end the earlier view,
 * and leave a step in back_ where there is something to return to.
 */
#include "gallery/space/Space.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string_view>
#include <utility>

#include "common/foundation/device/PixelScale.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gallery/space/SpaceBodies.h"
#include "gallery/space/SpaceNames.h"
#include "gallery/space/SpaceSatellites.h"
#include "gallery/space/SpaceSurfaces.h"
#include "mathlib/Mathfx.h"
#include "sky/model/bodies/SolarTrajectoryObject.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/bodies/SolarSceneObject.h"
#include "sky/render/bodies/TransparentSorter.h"
#include "sky/render/lines/TrajectoryManager.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"
#include "sky/render/stars/NightGlow.h"
#include "sky/render/stars/StarsScript.h"
#include "sky/render/surfaces/SolidSurface.h"
#include "sky/render/surfaces/SpriteSurface.h"
#include "sky/render/templates/BodyTemplates.h"

namespace Tovu::Sky {

using Engine::Global;

namespace {

// A direction, or the one above it that rises over the ground with this slope.
MathLib::Vector3D NotBelow(double slope, const MathLib::Vector3D& direction, const MathLib::Vector3D& zenith) {
    // Compares the height with the way along the ground. With a slope of 0.13, a direction 0.1
    // high and 0.995 along is too low, as 0.129 is needed, and rises to about 7.4 degrees with its
    // bearing kept. A negative slope allows it to sink that far below the horizon.
    const double height = MathLib::Vector3D::Dot(direction, zenith);
    const MathLib::Vector3D along = direction - zenith * height;
    if (height >= slope * along.Magnitude()) return direction;
    return (along.Normalized() + zenith * slope).Normalized();
}

}  // namespace

// The bodies are made from the provider of the missions, so missions has to be constructed before
// bodies. For members that follows from the order of their declaration, not from this line.
Space::Space() : bodies(MakeSpaceBodies(missions.Provider())) {}

Space::~Space() {
    // The manager is global, so paths that were hidden here would otherwise stay hidden after this
    // space is gone.
    Global<TrajectoryManager>().HideTrajectories(false);
}

void Space::OnCreate() {
    // These callbacks capture this, so host_ must not call them once the space is destroyed.
    host_.GetViewer = [this] { return &viewer; };
    host_.GetNavigator = [this] { return &viewer.navigator; };
    host_.GetProjectionHighQuality = [] { return true; };
    host_.SupportSunEffect = [this] { return !viewer.ground; };
    host_.GetMoons = [this](const SolarObject& planet) { return MoonsOf(planet); };
    host_.IsHidden = [this](const Engine::Vector3&, const Engine::Vector3& star) { return IsBehindABody(star); };
    host_.SupportPreloadSelectedObject = [] { return true; };
    // An eclipse needs the discs of the Sun and the Moon, however small.
    host_.GetMinAllowablePixelSize = [this](const SolarObject&) {
        return viewer.ground ? std::optional(4.0f) : std::nullopt;
    };
    RegisterBodyTemplates();
    RegisterStarTemplate();
    stars_ = Global<Engine::Templates>().Instantiate("Templates/Stars", Object())->Get<StarsScript>();
    stars_->maxMagnitude = 8.4f;
    glow_ = &Object().AddChild("Glow").Add<NightGlow>();
    glow_->sky = {0, 0, 0};
    for (const char* folder : {"PlanetMoons", "Asteroids", "Dwarfs", "Storage"}) {
        LodResourceLoaderHelper::InstallArchives(folder);
    }
    // The flight needs a target before MoveOn(0) below, because ShowStars reads its type.
    flight.Look(*Find("Earth"));
    santa_ = &Object().AddChild("Santa").Add<SpaceSanta>(flight, viewer, *Find("Earth"));
    ground.emplace(Object().AddChild("Ground").Add<Ground>(), *Find("Earth"), viewer);
    // A step of no time, which settles the date and the view before the scene objects are created
    // from them.
    MoveOn(0);
    auto& sorter = camera->Object().Add<TransparentSorter>();
    for (const auto& body : bodies) {
        if (body->type() == SkyObjectType::Satellite) continue;
        auto& object = Object().AddChild(body->name).Add<SolarSceneObject>();
        object.Create(body, time, body->name, {body->name});
        if (body->IsSun()) {
            sorter.AddObject(object, [&object](const auto& info) {
                // Asked for anew at each sort, since there may be no body object at that moment.
                if (BaseBody* sun = object.BodyObject()) sun->OnTransparentSort(info);
            });
        }
        if (body->type() == SkyObjectType::Mission) {
            craft_.emplace_back(body.get(), object.PointObject()->GetSurface("Point"));
        }
        if (body->type() == SkyObjectType::Comet) comets_.emplace_back(body.get(), object.PointObject());
        if (body->type() == SkyObjectType::Planet && !body->IsSun() && !body->IsMoon()) {
            planets_[body.get()] = dynamic_cast<SpriteSurface*>(object.PointObject()->GetSurface("Point"));
        }
    }
    AddSatellites(*this);
}

const SolarObject* Space::Find(const std::string& text) const {
    constexpr std::string_view kAt = " at ";
    // Without " at ", find gives npos, the greatest number there is, and min turns it into the
    // length, so the whole text becomes the name.
    const std::size_t at = std::min(text.find(kAt), text.size());
    const std::string name = text.substr(0, at);
    const std::string parent = at < text.size() ? text.substr(at + kAt.size()) : "";
    const SolarObject* found = nullptr;
    for (const auto& body : bodies) {
        // An empty name would be found in every body, so it matches none.
        if (name.empty() || body->name.find(name) == name.npos) continue;
        if (!parent.empty() && (!body->Parent(time.Jd()) || body->Parent(time.Jd())->name != parent)) continue;
        // An exact name wins over a part of one, wherever it stands in the list: "Pan" must not
        // end at "Pandora" because that came first. Failing that, the first body that contains the
        // name is taken.
        if (body->name == name) return body.get();
        if (!found) found = body.get();
    }
    // The names from NameOf are a last resort, tried only when no parent was asked for.
    if (found || name.empty() || !parent.empty()) return found;
    const auto called =
        std::ranges::find_if(bodies, [&](const auto& body) { return NameOf(*body).find(name) != name.npos; });
    return called == bodies.end() ? nullptr : called->get();
}

std::vector<const SolarObject*> Space::MoonsOf(const SolarObject& planet) const {
    std::vector<const SolarObject*> moons;
    for (const auto& body : bodies) {
        if (body->IsMoon() && body->Parent(time.Jd()) == &planet) moons.push_back(body.get());
    }
    return moons;
}

bool Space::IsInSight(const SolarObject& satellite) const {
    constexpr double kAfar = 40;
    constexpr double kJump = 0.005;  // days
    // The order matters: from the ground no satellite is in sight, not even the target. Elsewhere
    // the target is, and the others only while their parent is near and time moves by less than
    // 0.005 days at a step, about 7 minutes. MoveOn leaves those out of sight where they were.
    if (viewer.ground) return false;
    if (flight.Target() == &satellite) return true;
    const auto earth = satellite.Parent(time.Jd())->GetPosition(time.Jd(), viewer.navigator);
    return std::abs(time.JdStep()) < kJump && MathLib::Vector3D::Distance(earth, viewer.place) < kAfar;
}

bool Space::IsTooFaint(const SolarObject& planet) const {
    constexpr double kFaintest = 0.25;
    const auto point = planets_.find(&planet);
    return viewer.ground && point != planets_.end() && point->second->Light() < kFaintest;
}

bool Space::IsBehindABody(const MathLib::Vector3D& star) const {
    return std::ranges::any_of(bodies, [&](const auto& body) {
        // The star is a direction from the viewer, so the viewer's place is added to get a point
        // to test.
        return !body->IsSun() && body->type() != SkyObjectType::Satellite &&
               viewer.IsBehind(viewer.place + star, *body, time.Jd());
    });
}

SunSight Space::SunInSight(const MathLib::Vector3D& from, const SkyObject* world) const {
    using MathLib::Vector3D;
    const auto toward = [&](const SolarObject& body) { return body.GetPosition(time.Jd(), viewer.navigator) - from; };
    const auto half = [](const SolarObject& body, const Vector3D& way) {
        // The min keeps asin within its range when the place lies inside the body's radius; half
        // the disc is then a right angle.
        return std::asin(std::min(body.Radius() / way.Magnitude(), 1.0));
    };
    // The Sun has to be the first of the bodies. ShowComets counts on that too.
    const Vector3D toSun = toward(*bodies.front());
    const double sunHalf = half(*bodies.front(), toSun);
    SunSight sight{toSun.Normalized()};
    for (const auto& body : bodies) {
        // The world that the place belongs to is left out, or it would cover the Sun for itself,
        // as the Moon would when MoonInSight asks from its middle.
        if (body->IsSun() || body->type() == SkyObjectType::Satellite || body.get() == world) continue;
        const Vector3D toBody = toward(*body);
        // The width of the Sun that the body leaves free, on the line through both middles. With
        // discs of 0.25 degrees in radius that stand 0.3 apart it is 0.3 + 0.25 - 0.25 = 0.3,
        // which is 0.6 of the Sun's 0.5.
        const double free = Vector3D::Angle(toBody, toSun) + sunHalf - half(*body, toBody);
        // A body farther than the Sun covers nothing, and one that leaves more free than an
        // earlier one changes nothing. So the deepest cover counts, not the sum of several.
        if (toBody.Magnitude() > toSun.Magnitude() || free > 2 * sunHalf * sight.part) continue;
        // The free width is negative when the body reaches beyond the far edge of the Sun; that
        // counts as 0.
        sight.part = std::max(free / (2 * sunHalf), 0.0);
        const Vector3D aside = (toSun.Normalized() - toBody.Normalized()).Normalized();
        // The middle of the free part moves away from the body. In the example above the Sun is
        // free from -0.05 to 0.25, so its middle is at 0.1, which is 0.25 * (1 - 0.6).
        sight.middle = toSun.Normalized() + aside * (sunHalf * (1 - sight.part));
    }
    return sight;
}

MoonSight Space::MoonInSight() const {
    using MathLib::Vector3D;
    const SolarObject& moon = *Find("Moon");
    const Vector3D place = moon.GetPosition(time.Jd(), viewer.navigator);
    // Compares the way from the viewer to the Moon with the way from the Sun to it. The same
    // direction gives 1, a full Moon; opposite ones give 0, a new Moon; a right angle gives a
    // half.
    const double lit = (1 + Vector3D::Dot((place - viewer.place).Normalized(), place.Normalized())) / 2;
    // Shifts from the middle of the disc to the middle of its lit part: by nothing at a full Moon,
    // by half a radius at a half Moon.
    const Vector3D sunward = -place.Normalized() * moon.Radius() * (1 - lit);
    // The light is also cut by what the Moon sees of the Sun, so it fades in the shadow of the
    // Earth.
    return {(place + sunward - viewer.place).Normalized(), lit * SunInSight(place, &moon).part};
}

// --- Each frame

void Space::OnUpdate() {
    // Comes first, so that this frame already shows what the command did.
    if (const auto command = commands_.Next()) Do(*command);
    MoveOn(Global<Engine::Clock>().FrameTime());
    modes.Update();
    UpdateOrbits();
    UpdateEclipseGlow(*this);
}

void Space::MoveOn(float seconds) {
    // Taken before the date can change in either of the two ways below, so that Rest runs only
    // when it did.
    const double before = time.Jd();
    if (date_.Processing()) {
        time.SetJd(date_.Update(seconds));
        // True only in the frame in which the animation ends; endsNow_ then hands the date back to
        // the clock.
        if (!date_.Processing() && endsNow_) time.SetNowMode(true);
    }
    time.Update(seconds);
    if (voyager_ && time.Jd() >= voyage_.arrival) {
        // EndVoyage clears voyager_, so the craft is kept first. It also returns time to the
        // present, which is why jd is read only after this block.
        const SolarObject& arrived = *voyager_;
        EndVoyage();
        flight.FlyTo(arrived);
    }
    const double jd = time.Jd();
    flight.Update(jd, seconds);
    SpaceMissions::Update(flight, bodies);
    santa_->Move(jd);
    ground->Move(jd);
    const MathLib::Vector3D up = ground->IsStanding() ? ground->Zenith() : SkyUtils::RaDecToWorld(0, 90);
    // A part of the sky stays in view.
    if (gaze_ && ground->IsStanding()) gaze_ = NotBelow(-0.5 * viewer.Tan(), *gaze_, up);
    if (gaze_) viewer.turn = MathLib::QuaternionD::LookRotation(*gaze_, up);
    if (ground->IsStanding()) ground->Light(SunInSight(), MoonInSight());
    ShowStars();
    for (const auto& body : bodies) {
        if (body->type() == SkyObjectType::Satellite && !IsInSight(*body)) continue;
        body->UpdatePositions(jd, viewer.navigator, &viewer);
    }
    for (const auto& [body, point] : craft_)
        point->mainColor.a = body == voyager_ || missions.IsShown(*body, flight, jd);
    viewer.Aim(*camera);
    Global<TrajectoryManager>().Update(flight.IsFlying(), jd);
    if (jd != before) Rest();
}

void Space::Rest() {
    std::vector<const SolarObject*> moving;
    for (const auto& body : bodies) {
        // The same choice as in MoveOn, since a satellite out of sight has no position for this
        // date.
        if (body->type() != SkyObjectType::Satellite || IsInSight(*body)) moving.push_back(body.get());
    }
    time.Rest = motion_.Rest(viewer, moving, time.Jd());
}

void Space::ShowStars() {
    const bool isDark = gaze_ || flight.Target()->type() == SkyObjectType::Comet;
    // A longer lens gathers more light.
    stars_->exposure = isDark ? StarsScript::kDarkPlace : StarsScript::kBesideGlobe;
    // The gain is 1 at 60 degrees or wider, 3 at 20, and stays at 6 from 10 degrees down.
    if (!isDark) stars_->exposure.ofZero *= std::clamp(60 / viewer.fieldOfView, 1.0f, 6.0f);
    // Far from all worlds an eye gets used to the dark.
    const float dark = isDark ? 0 : flight.Width();
    // Bound by reference, so the lines below change the exposure of the stars in place.
    auto& [ofZero, fall] = stars_->exposure;
    // Blends by ratio rather than by difference: a dark of 0 changes nothing, 1 gives the value of
    // the dark place, and halfway between 0.1 and 10 lies 1.
    ofZero *= std::pow(StarsScript::kDarkPlace.ofZero / ofZero, dark);
    fall = std::lerp(fall, StarsScript::kDarkPlace.fall, dark);
    // Comes after the blend, so that daylight dims whatever was chosen: at 0.5 an eighth is left.
    ofZero *= static_cast<float>(std::pow(1 - ground->Daylight(), 3));
    // Whoever looks at the sky sees planets as bright as stars.
    constexpr double kBrightest = 150;
    for (const auto& [planet, point] : planets_) {
        point->exposure = gaze_ ? SpriteSurface::Exposure{ofZero, fall, kBrightest} : SpriteSurface::Exposure{};
    }
    glow_->Object().SetActive(dark > 0);
    glow_->galaxy = 1.2f * dark;
    // The second value is 0 at 60 degrees or wider and grows as the lens gets longer: at 20
    // degrees it is 1/30.
    stars_->SetStarParameters(1, gaze_ ? std::max(1 / viewer.fieldOfView - 1 / 60.0f, 0.0f) : 0);
    // Has to follow the changes of the exposure, from which the light of the tails is worked out.
    ShowComets();
    const Engine::Color darkPlace{5 / 255.0f, 8 / 255.0f, 15 / 255.0f};
    camera->SetBackground(gaze_ ? Darkroom::LightFor(darkPlace) : Engine::Color{0, 0, 0});
}

// Each is as faint as a star of its magnitude, but for an eye that has come to see it.
void Space::ShowComets() const {
    const float step = Global<Engine::Clock>().FrameTime();
    for (const auto& [comet, point] : comets_) {
        BaseSurface* tail = point->GetSurface("CometPointTail");
        if (!tail) continue;
        const MathLib::Vector3D place = comet->GetPosition(time.Jd(), viewer.navigator);
        // Below 1 when the viewer is nearer to the comet than the Sun is. At a tenth of the
        // distance, 5 * log10(0.1) makes it 5 magnitudes brighter.
        const double nearer = MathLib::Vector3D::Distance(place, viewer.place) / place.Magnitude();  // than the Sun
        const double magnitude =
            comet->GetMagnitude(*bodies.front(), time.Jd(), viewer.navigator) + 5 * std::log10(nearer);
        const auto& [ofZero, fall] = stars_->exposure;
        const double light = comet == flight.Target() ? 1 : ofZero * std::pow(10, -fall * magnitude);
        const float seen = point->Opacity() * static_cast<float>(std::min(light, 1.0));
        // Moves by the time of the frame, so a tail takes a second to go from nothing to full.
        tail->opacity = MathLib::Mathfx::MoveTowards(tail->opacity, seen, step);
    }
}

// --- Where one looks

void Space::LookAtBodies() {
    // Ends whatever view there was, so callers set up their own only afterwards and first note
    // what they want to return to.
    gaze_.reset();
    santa_->Leave();
    ground->Leave();
    EndVoyage();
}

void Space::Replay(const SolarObject& craft) {
    const auto voyage = VoyageOf(craft);
    if (!voyage) return;
    // A voyage begun during another one adds no second step, so the way back still leads to the
    // first craft.
    if (!voyager_) {
        back_.Add([this, &craft] {
            if (!voyager_) return Return();  // it has arrived
            LookAtBodies();
            flight.FlyTo(craft);
        });
    }
    LookAtBodies();
    voyager_ = &craft;
    voyage_ = *voyage;
    constexpr int kSamples = 64;
    double reach = 0;
    for (int i = 0; i <= kSamples; ++i) {
        const double jd = std::lerp(voyage->launch, voyage->arrival, static_cast<double>(i) / kSamples);
        const MathLib::Vector3D center = voyage->center->GetPosition(jd, MathLib::Vector3D::zero);
        // The greatest distance from the center among 65 moments, launch and arrival included, so
        // that the view can hold the whole path.
        reach = std::max(reach, craft.GetPosition(jd, center).Magnitude());
    }
    constexpr double kSeconds = 40;
    date_.StopAnimation();  // on a path that was touched
    // The voyage is to last 40 seconds, however long it was: one of 200 days runs at 5 days a
    // second.
    time.SetJdSpeed((voyage->arrival - voyage->launch) / kSeconds);
    time.SetJd(voyage->launch);
    // On an upright screen the width is the shorter side and limits the view; on a wide one the
    // height does, hence at most 1.
    const double width = std::min(camera->TargetSize().x / camera->TargetSize().y, 1.0f);
    flight.Look(*voyage->center);
    flight.SetSide(0, 75);
    // The distance counts in radii of the center. With a reach of 100 radii, a Tan of 0.5 and a
    // wide screen it is 1.25 * 100 / 0.5 = 250, which leaves a margin around the path.
    flight.SetDistance(1.25 * reach / (viewer.Tan() * width * voyage->center->Radius()));
}

void Space::EndVoyage() {
    // Does nothing without a voyage, so LookAtBodies can call it each time.
    if (!std::exchange(voyager_, nullptr)) return;
    time.SetNowMode(true);
    flight.Update(time.Jd(), 0);  // the next one leads to where things are today
}

void Space::FlyTo(const SolarObject& body) {
    // The place, the gaze and the lens are noted before LookAtBodies clears what it clears.
    const auto stood = ground->IsStanding() ? std::optional(stand_) : std::nullopt;
    const SolarObject* before = Visited();
    const auto step = [this, before, stood, gaze = gaze_, lens = viewer.fieldOfView] {
        LookAtBodies();
        if (!stood) return flight.FlyTo(*before);
        StepDown(*stood);
        // Has to follow StepDown, which chooses a gaze of its own.
        gaze_ = gaze;
        viewer.fieldOfView = lens;
    };
    LookAtBodies();
    // A flight to the body that is already visited leaves no step, as it would lead nowhere.
    if (before != &body) back_.Add(step);
    flight.FlyTo(body);
}

void Space::Stand(double latitude, double longitude) {
    // Only the first place adds a step. Going from one place to another keeps it, so the way back
    // leads from the ground to the body visited before.
    if (!ground->IsStanding()) {
        back_.Add([this, before = Visited()] {
            LookAtBodies();
            if (flight.Target() != before) flight.Look(*before);
        });
    }
    LookAtBodies();
    StepDown({latitude, longitude});
}

void Space::StepDown(const Place& place) {
    const SolarObject* earth = Find("Earth");
    if (flight.Target() != earth || flight.IsFlying()) flight.Look(*earth);
    stand_ = place;
    ground->Stand(place.latitude, place.longitude);
    ground->Move(time.Jd());
    // Above the place where it has set, with the hills at the lower edge.
    const MathLib::Vector3D sun = -viewer.place.Normalized();
    // The Sun lies opposite to the viewer's place as counted from it. When it stands higher than
    // about 7 degrees, the gaze goes straight to it.
    gaze_ = NotBelow(0.13, sun, ground->Zenith());
}

void Space::Touch(Engine::Vector2 pos) {
    constexpr double kFingertip = 20;  // points
    // The tap counts from a corner of the screen and the paths from its middle, both in pixels, so
    // the fingertip is scaled to pixels too.
    const auto hit = Global<TrajectoryManager>().HitTest(pos - camera->TargetSize() / 2, kFingertip * PixelScale(1));
    if (!hit || date_.Processing()) return;  // a second tap comes on the way to the first one's date
    back_.Add([this, jd = time.Jd(), wasNow = time.NowMode(), voyager = voyager_] {
        if (voyager_ != voyager) return Return();  // its voyage is over
        // If time ran with the clock, the way back leads to the present moment and not to that of
        // the tap. GoToDate clears endsNow_, so it has to be set afterwards.
        GoToDate(wasNow ? time.NowJd() : jd);
        endsNow_ = wasNow;
    });
    GoToDate(hit->jd);
}

void Space::GoToDate(double jd) {
    endsNow_ = false;
    if (time.NowMode()) time.SetJdSpeed(TimeManager::NowSpeed);
    date_.StartAnimation(jd, time.Jd(), MathLib::Curve::InOutCubic, 1.5f);
}

void Space::Approach(double factor) {
    if (!gaze_) return flight.Approach(factor);
    // In the sky there is nothing to come nearer to, so the lens changes instead: a factor of 0.5
    // turns 60 degrees into 30.
    viewer.fieldOfView = static_cast<float>(std::clamp(viewer.fieldOfView * factor, 0.5, 90.0));
}

void Space::Drag(Engine::Vector2 way) {
    if (!gaze_) {
        const double across = flight.DegreesAcross();
        return flight.Turn(-across * way.x, -across * way.y);
    }
    // The width of the view at a distance of 1, taken as the angle for a drag across the whole
    // screen. Both parts of the way count in widths of the screen, so it serves for up and down as
    // well.
    const double width = 2 * viewer.Tan() * camera->TargetSize().x / camera->TargetSize().y;
    // Only the direction is kept. MoveOn makes the turn from it anew with its own up, so drags
    // cannot tilt the horizon.
    gaze_ = viewer.turn * MathLib::QuaternionD::YRotation(-way.x * width) *
            MathLib::QuaternionD::XRotation(way.y * width) * MathLib::Vector3D::forward;
}

// --- What is typed

void Space::Do(const TypedCommands::Command& typed) {
    using Command = void (*)(Space&, double, double);
    // These words come before the names of bodies. Numbers that were not typed arrive as 0.
    static const std::map<std::string, Command> kCommands = {
        {"side", [](Space& space, double azimuth, double altitude) { space.flight.SetSide(azimuth, altitude); }},
        {"distance", [](Space& space, double radii, double) { space.flight.SetDistance(radii); }},
        {"height", [](Space& space, double kilometers, double) { space.flight.SetHeight(kilometers); }},
        {"tilt", [](Space& space, double degrees, double) { space.flight.SetTilt(degrees); }},
        {"here", [](Space& space, double, double) { space.modes.GoHome(*space.Find("Earth")); }},
        {"lens", [](Space& space, double degrees, double) { space.flight.SetLens(degrees); }},
        {"speed", [](Space& space, double days, double) { space.time.SetJdSpeed(days); }},
        {"stand", [](Space& space, double latitude, double longitude) { space.Stand(latitude, longitude); }},
        {"stars", [](Space& space, double ra, double dec) { space.gaze_ = SkyUtils::RaDecToWorld(ra, dec); }},
        {"santa", [](Space& space, double, double) { space.santa_->Join(); }},
        {"heat", [](Space& space, double temperature, double) { HeatTheSun(space, temperature); }},
        {"other", [](Space& space, double, double) { ShowOtherSurface(space); }},
        {"orbits", [](Space& space, double, double) { space.showsOrbits_ = !space.showsOrbits_; }},
        {"places", [](Space& space, double, double) { space.modes.ToggleNames(); }},
        {"open", [](Space& space, double, double) { space.modes.ToggleInside(); }},
        {"missions", [](Space& space, double, double) { space.modes.ToggleMissions(); }},
        {"voyage", [](Space& space, double, double) { space.Replay(*space.flight.Target()); }},
        {"names", [](Space& space, double, double) { space.names->SetActive(!space.names->Object().IsActive()); }},
    };
    if (const auto command = kCommands.find(typed.word); command != kCommands.end()) {
        return command->second(*this, typed.first, typed.second);
    }
    const std::string& text = typed.line;
    constexpr std::string_view kLook = "look ";
    constexpr std::string_view kFrom = " from ";
    const bool isLook = text.starts_with(kLook);
    // Goes before LookAtBodies, because FlyTo has to note the present view for the way back.
    if (const SolarObject* goal = isLook ? nullptr : Find(text)) return FlyTo(*goal);
    LookAtBodies();
    if (!isLook) return modes.GoTo(text);
    const std::size_t from = std::min(text.find(kFrom), text.size());
    // In "look Moon from Earth" from is 9, so this takes the 4 letters after "look ", and the
    // other name starts at 15. Without " from " it takes the rest of the line.
    const SolarObject* target = Find(text.substr(kLook.size(), from - kLook.size()));
    const SolarObject* other = from < text.size() ? Find(text.substr(from + kFrom.size())) : nullptr;
    if (target) flight.Look(*target, other);
}

// The planets go around the Sun; of the others only those that belong to the body that is visited have a path.
bool Space::HasPath(const SolarObject& body) const {
    const SolarObject* target = flight.Target();
    // The target and the craft of a voyage have a path whatever their type, unless that is the
    // Sun.
    if (body.IsSun() || &body == target || &body == voyager_) return !body.IsSun();
    return body.IsMoon() ? body.Parent(time.Jd()) == target : body.type() == SkyObjectType::Planet;
}

// One in each frame, for it takes some time to draw.
void Space::UpdateOrbits() {
    auto& paths = Global<TrajectoryManager>();
    // Whoever is with a ship on its way sees where that leads.
    const auto isShown = [&](const SolarObject& body) {
        const bool isAboard = &body == flight.Target() && body.type() == SkyObjectType::Mission;
        return (showsOrbits_ || isAboard || voyager_) && HasPath(body);
    };
    for (const auto& [body, path] : orbits_) {
        // Set in each frame, so that the path of the craft counts from the center of its voyage
        // and loses that when the voyage ends.
        if (path) path->SetTrajectoryParent(body == voyager_ ? voyage_.center : nullptr);
    }
    // An entry in orbits_ means that the path is shown. The first body for which this differs from
    // what is wanted gets its turn, so ten changes take ten frames.
    const auto changes = [&](const auto& body) { return isShown(*body) != orbits_.contains(body.get()); };
    const auto changed = std::ranges::find_if(bodies, changes);
    if (changed == bodies.end()) return;
    SolarObject& body = **changed;
    // An entry that is there has to go, since the body was picked for a difference. Taking it out
    // also hands over the path to hide.
    if (const auto shown = orbits_.extract(&body)) return paths.HideTrajectory(shown.mapped(), viewer);
    // That of a satellite counts from the middle of the Earth, where this viewer is not at home.
    const auto path = body.type() == SkyObjectType::Satellite ? std::make_shared<SolarTrajectoryObject>(body)
                                                              : body.TrajectoryObject();
    const Engine::Color line = Darkroom::LightFor({0.75f, 0.8f, 0.92f, 0.34f});
    paths.ShowTrajectory(path, viewer, time.Jd(), body.name, 0.5, {line, line});
    // An empty path is noted too, or the same body would be picked in each frame and hold up those
    // after it.
    orbits_[&body] = path;
}

}  // namespace Tovu::Sky
