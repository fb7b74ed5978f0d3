/*
 * Fills the scene with deep-sky objects and constellation drawings, and later finds the objects by
 * their tags. Create reads both kinds from the SkyObjectsDataProvider, which has to be registered
 * by then; ShowObjects wakes the objects over several frames. Typed lines come to Do, which
 * switches the drawings or hands the line to ReadAbout or Turn. Those two share shown_, the object
 * whose information is open, and turnOfShown_, its rotation before anybody turned it. OnUpdate
 * moves the strength of the drawings toward what chosenFigure asks for.
 */
#include "gallery/stars/DeepSky.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/deepsky/DSOInfoProvider.h"
#include "sky/render/deepsky/DeepSkyTemplates.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"

namespace Tovu::Sky {

using Engine::Global;
using Initializer::ServiceInitializer;
using MathLib::QuaternionD;

namespace {

// Smaller than a map would have it: here an object shows its true size as soon as an eye can tell.
constexpr float kLeastSize = 3;
const Engine::Color kFigure{0.5f, 0.56f, 0.68f, 0.6f};

// The two halves of Caldwell's 14th.
constexpr int kDoubleCluster[] = {869, 884};

// Messier's and Caldwell's objects have one.
std::string TagOf(const DeepSpaceCatalogCollection& catalogs) {
    // Messier's number wins: with M 31 and NGC 224 the tag is "M31". Without an M or a C number an
    // object gets no tag, unless it is NGC 869 or 884. Then NGC goes before IC, and C is the last
    // resort. It can be read there without a test, because an object with no NGC number passes the
    // line above only if it has C.
    if (catalogs.M) return "M" + std::to_string(*catalogs.M);
    if (!catalogs.C && !std::ranges::count(kDoubleCluster, catalogs.NGC.value_or(0))) return "";
    if (catalogs.NGC) return "NGC" + std::to_string(*catalogs.NGC);
    return catalogs.IC ? "IC" + std::to_string(*catalogs.IC) : "C" + std::to_string(*catalogs.C);
}

}  // namespace

void DeepSky::Create(const ITimeData& time) {
    RegisterDeepSkyTemplates();
    for (const char* folder : {"DSO", "DSOTomography"}) LodResourceLoaderHelper::InstallArchives(folder);
    auto* records = ServiceInitializer::Instance<SkyObjectsDataProvider>();
    ServiceInitializer::RegisterInstance<DSOInfoProvider>(
        std::make_shared<DSOInfoProvider>(records->shared_from_this()));
    for (const auto& record : records->GetAll<Data::DeepSpace>()) {
        const std::string tag = TagOf(record->Catalogs);
        if (tag.empty()) continue;
        auto object = std::make_shared<DeepSpaceObject>(*record);
        object->MinPixelSize = kLeastSize * PixelScale(1);
        objects_[tag] = &AddDeepSpaceObject(Object(), std::move(object), time, tag);
        objects_[tag]->Object().SetActive(false);
    }
    StartRoutine(ShowObjects());
    for (const auto& record : records->GetAll<Data::Constellation>()) {
        if (record->Model.empty()) continue;
        auto& object = *Global<Engine::Templates>().Instantiate("Templates/Constellation", Object());
        figures_.push_back({record->Id, object.Get<ConstellationSceneObject>()});
        figures_.back().drawing->Create(std::make_shared<Constellation>(*record), time);
    }
}

// A few in each frame, because each looks for its files when it starts. Before that none is drawn: it would cover the
// screen.
Engine::Routine DeepSky::ShowObjects() {
    constexpr int kInOneFrame = 5;
    for (int i = 0; const auto& [tag, object] : objects_) {
        // The wait comes before the fifth object, the tenth and so on, so four appear at once and
        // up to five after each wait. The loop lives across frames: no entry may leave objects_
        // while it runs.
        if (++i % kInOneFrame == 0) co_await Engine::EndOfFrame{};
        object->Object().SetActive(true);
    }
}

const DeepSpaceObject* DeepSky::Find(const std::string& name) const {
    const auto found = objects_.find(name);
    return found == objects_.end() ? nullptr : found->second->dso.get();
}

bool DeepSky::Do(const TypedCommands::Command& typed) {
    using Command = void (*)(DeepSky&, const TypedCommands::Command&);
    static const std::map<std::string, Command> kCommands = {
        {"drawings", [](DeepSky& sky, const auto&) { sky.showsFigures_ = !sky.showsFigures_; }},
        {"about", [](DeepSky& sky, const auto& line) { sky.ReadAbout(line.line.substr(line.line.find(' ') + 1)); }},
        {"turn", [](DeepSky& sky, const auto& line) { sky.Turn(line.first, line.second); }},
    };
    const auto command = kCommands.find(typed.word);
    if (command != kCommands.end()) command->second(*this, typed);
    return command != kCommands.end();
}

void DeepSky::ReadAbout(const std::string& name) {
    const auto found = objects_.find(name);
    DeepSpaceSceneObject* next = found == objects_.end() ? nullptr : found->second;
    // Asking again for the same object must stop here, or its turned rotation would be stored
    // below as the one it has in the sky.
    if (next == shown_) return;
    // The former object goes back to its rotation in the sky before turnOfShown_ is taken from the
    // next one.
    if (shown_) shown_->Rotate(turnOfShown_);
    shown_ = next;
    auto& info = Global<InfoState>();
    info.isInfoMode = shown_ != nullptr;
    info.skyObject = shown_ ? shown_->dso : nullptr;
    info.infoFade = shown_ ? 0.3f : 1;
    if (shown_) turnOfShown_ = shown_->Object().Rotation();
}

void DeepSky::Turn(double right, double up) {
    if (!shown_) return;
    const QuaternionD eye = SkyCoreBase::Viewer()->Rotation();
    const QuaternionD turn = QuaternionD::YRotation(-right * MathLib::MathEx::Deg2Rad) *
                             QuaternionD::XRotation(up * MathLib::MathEx::Deg2Rad);
    // Between eye and its inverse the turn is about the viewer's axes, not the world's. It starts
    // from turnOfShown_, not from the present rotation, so turns do not add up: "turn 40 0" typed
    // twice still means 40 degrees.
    shown_->Rotate(eye * turn * eye.Inverse() * turnOfShown_);
}

void DeepSky::OnUpdate() {
    constexpr float kNeighbour = 0.3f;
    const float step = 2 * Global<Engine::Clock>().FrameTime();
    for (Figure& figure : figures_) {
        const float strength = figure.constellation == chosenFigure ? 1 : kNeighbour;
        // Goes toward the wanted strength by at most 2 a second: from 0.3 to 1 takes 0.35 seconds.
        // A new figure starts from 0.
        figure.strength = std::clamp(strength, figure.strength - step, figure.strength + step);
        const Engine::Color light = Darkroom::LightFor(kFigure);
        figure.drawing->UpdateParameters(showsFigures_, light.WithAlpha(light.a * figure.strength));
    }
}

}  // namespace Tovu::Sky
