#include "gallery/stars/DeepSky.h"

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
const Engine::Color kFigure{0.5f, 0.56f, 0.68f, 0.5f};

std::string TagOf(const DeepSpaceCatalogCollection& catalogs) {
    if (catalogs.M) return "M" + std::to_string(*catalogs.M);
    return catalogs.NGC && catalogs.C ? "NGC" + std::to_string(*catalogs.NGC) : "";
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
    }
    for (const auto& record : records->GetAll<Data::Constellation>()) {
        if (record->Model.empty()) continue;
        auto& object = *Global<Engine::Templates>().Instantiate("Templates/Constellation", Object());
        figures_.push_back(object.Get<ConstellationSceneObject>());
        figures_.back()->Create(std::make_shared<Constellation>(*record), time);
    }
}

const DeepSpaceObject* DeepSky::Find(const std::string& name) const {
    const auto found = objects_.find(name);
    return found == objects_.end() ? nullptr : found->second->dso.get();
}

bool DeepSky::Do(const TypedCommands::Command& typed) {
    const std::string about = "about";
    if (typed.word == "drawings")
        showsFigures_ = !showsFigures_;
    else if (typed.word == "turn")
        Turn(typed.first, typed.second);
    else if (typed.word == about)
        ReadAbout(typed.line.substr(std::min(typed.line.size(), about.size() + 1)));
    else
        return false;
    return true;
}

void DeepSky::ReadAbout(const std::string& name) {
    const auto found = objects_.find(name);
    shown_ = found == objects_.end() ? nullptr : found->second;
    auto& info = Global<InfoState>();
    info.isInfoMode = shown_ != nullptr;
    info.skyObject = shown_ ? shown_->dso : nullptr;
    if (shown_) turnOfShown_ = shown_->Object().Rotation();
}

void DeepSky::Turn(double right, double up) {
    if (!shown_) return;
    const QuaternionD eye = SkyCoreBase::Viewer()->Rotation();
    const QuaternionD turn = QuaternionD::YRotation(-right * MathLib::MathEx::Deg2Rad) *
                             QuaternionD::XRotation(up * MathLib::MathEx::Deg2Rad);
    shown_->Rotate(eye * turn * eye.Inverse() * turnOfShown_);
}

void DeepSky::OnUpdate() {
    for (ConstellationSceneObject* figure : figures_) {
        figure->UpdateParameters(showsFigures_, Darkroom::LightFor(kFigure));
    }
}

}  // namespace Tovu::Sky
