#pragma once

#include <map>
#include <string>

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "mathlib/QuaternionD.h"
#include "sky/Sky.h"
#include "sky/model/frames/ITimeData.h"
#include "sky/render/resources/TemplateResourceLoaderObject.h"

namespace Tovu::Sky {

// Tells all materials of an object where it is on the screen, in a space of its own that reaches so far around its
// place in the sky.
void PlaceOnScreen(Engine::SceneObject& object, const MathLib::Vector3D& place, double reach);

// One of the two things that stand for an Earth satellite: a point, or its model.
class SatelliteSurface : public Engine::Component {
public:
    virtual void Init(const Satellite& satellite, const ITimeData& time);
    virtual void UpdateTransformation();
    virtual void UpdateColor(const Engine::Color& color);

    void OnUpdate() override { UpdateTransformation(); }

protected:
    const Satellite& Solar() const { return *satellite_; }
    double Jd() const { return time_->Jd(); }
    MathLib::Vector3D Position() const;

private:
    const Satellite* satellite_ = nullptr;
    const ITimeData* time_ = nullptr;
};

// As large as it is from any distance, and always towards the viewer.
class SatellitePointSurface : public SatelliteSurface {
public:
    static constexpr float PixelSize = 8;

    void UpdateTransformation() override;
    void OnUpdate() override;
};

// A model by the satellite's own name for it, from the archive that the loader beside it finds; one for all where that
// is missing.
class SatelliteModelSurface : public SatelliteSurface {
public:
    void Init(const Satellite& satellite, const ITimeData& time) override;
    void Load() { loader_->LoadResources(); }
    void Unload() { loader_->UnloadResources(); }
    bool IsReady() const { return loader_->IsReady(); }

    // On the screen, whether it is there or not.
    float PixelSize() const;

    void UpdateTransformation() override;
    void UpdateColor(const Engine::Color& color) override;
    void OnUpdate() override;

private:
    void LoadFrom(const std::string& tag);
    void UpdateMaterial();

    TemplateResourceLoaderObject* loader_ = nullptr;
    std::string folder_;
    std::map<std::string, Engine::Color> originalColors_;  // by material
    Engine::Color color_;
};

}  // namespace Tovu::Sky
