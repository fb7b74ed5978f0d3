#include "gallery/stars/NightSky.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/stars/NightGlow.h"
#include "sky/render/stars/StarsScript.h"

namespace Tovu::Sky {

using Engine::Global;
using Initializer::ServiceInitializer;
using MathLib::QuaternionD;

namespace {

constexpr double kWidest = 100;
constexpr double kNarrowest = 0.5;
constexpr float kTurnTime = 1;

}  // namespace

QuaternionD NightSky::Gaze::Turn() const {
    return QuaternionD::LookRotation(SkyUtils::RaDecToWorld(ra, dec), SkyUtils::RaDecToWorld(ra, dec + 90));
}

void NightSky::OnCreate() {
    SkyCoreBase::GetViewer = [this] { return &viewer; };
    SkyCoreBase::GetNavigator = [this] { return &viewer.navigator; };
    SkyCoreBase::GetProjectionHighQuality = [] { return true; };
    Global<VisualState>().SupportStarTwinkle = [] { return true; };
    if (!ServiceInitializer::Instance<SkyObjectsDataProvider>()) {
        ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(std::make_shared<SkyObjectsDataProvider>());
    }
    RegisterStarTemplate();
    stars_ = Global<Engine::Templates>().Instantiate("Templates/Stars", Object())->Get<StarsScript>();
    stars_->maxMagnitude = 8.4f;
    Object().AddChild("Glow").Add<NightGlow>();
    MoveOn(0);
}

NightSky::~NightSky() {
    SkyCoreBase::GetViewer = {};
    SkyCoreBase::GetNavigator = {};
    SkyCoreBase::GetProjectionHighQuality = {};
}

// --- Each frame

void NightSky::OnUpdate() {
    if (const auto command = commands_.Next()) Do(*command);
    MoveOn(Global<Engine::Clock>().FrameTime());
}

void NightSky::MoveOn(float seconds) {
    time.Update(seconds);
    left_ = std::max(left_ - seconds / kTurnTime, 0.0f);
    const double rest = left_ * left_ * (3 - 2 * left_);
    viewer.turn = QuaternionD::Slerp(gaze_.Turn(), before_.Turn(), rest);
    viewer.fieldOfView = static_cast<float>(gaze_.lens * std::pow(before_.lens / gaze_.lens, rest));
    ShowStars();
    if (camera) viewer.Aim(*camera);
}

void NightSky::ShowStars() {
    // A longer lens gathers more light.
    stars_->SetStarParameters(1, std::max(1 / viewer.fieldOfView - 1 / 60.0f, 0.0f));
}

// --- Where one looks

void NightSky::LookAt(const Gaze& gaze) {
    before_ = gaze_;
    gaze_ = gaze;
    left_ = 1;
}

void NightSky::Turn(double east, double north) {
    left_ = 0;
    const double width = std::max(std::cos(gaze_.dec * MathLib::MathEx::Deg2Rad), 0.1);
    gaze_.ra = MathLib::MathEx::CircleRemainder(gaze_.ra + east / width / 15, 24);
    gaze_.dec = std::clamp(gaze_.dec + north, -90.0, 90.0);
}

void NightSky::Zoom(double factor) {
    left_ = 0;
    gaze_.lens = std::clamp(gaze_.lens * factor, kNarrowest, kWidest);
}

bool NightSky::Find(const std::string& name) {
    auto& records = *ServiceInitializer::Instance<SkyObjectsDataProvider>();
    for (const auto& record : records.GetAll<Data::Constellation>()) {
        if (record->LatinName != name && record->L10nTag != name) continue;
        LookAt({record->Ra, record->Dec, std::min(Constellation(*record).TargetFov(), kWidest)});
        return true;
    }
    for (const auto& star : records.GetAll<Data::Star>()) {
        if (star->L10nTag != name) continue;
        LookAt({star->Ra, star->Dec, gaze_.lens});
        return true;
    }
    return false;
}

// --- What is typed

void NightSky::Do(const TypedCommands::Command& typed) {
    using Command = void (*)(NightSky&, double, double);
    static const std::map<std::string, Command> kCommands = {
        {"look",
         [](NightSky& sky, double ra, double dec) {
             sky.LookAt({ra, dec, sky.gaze_.lens});
         }},
        {"lens", [](NightSky& sky, double degrees, double) { sky.Zoom(degrees / sky.gaze_.lens); }},
        {"speed", [](NightSky& sky, double days, double) { sky.time.SetJdSpeed(days); }},
        {"names", [](NightSky& sky, double, double) { sky.names->SetActive(!sky.names->Object().IsActive()); }},
    };
    if (const auto command = kCommands.find(typed.word); command != kCommands.end()) {
        return command->second(*this, typed.first, typed.second);
    }
    Find(typed.line);
}

}  // namespace Tovu::Sky
