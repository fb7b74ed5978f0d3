#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "mathlib/AnimatedEntity.h"
#include "sky/render/bodies/BaseSurface.h"
#include "sky/render/bodies/SolarBodyProvider.h"
#include "sky/render/bodies/SurfaceActionQueue.h"
#include "sky/render/bodies/TransparentSorter.h"

namespace Tovu::Sky {

// An object of the solar system in the scene: a set of surfaces, each a layer of its own, at the object's place.
//
//   auto& body = *object.Instantiate(planet, "Saturn").Get<BaseBody>();
//   body.Init(saturn, time, "Saturn");
//   body.SetSurfaceMode("InteriorMode");  // shows and hides surfaces one by one, once all are loaded
//
// The template names the surfaces that it may have (SurfaceLoader). Those that make it up, its main surfaces, are there
// from the beginning.
class BaseBody : public Engine::Component, public SurfaceActionQueue::Owner {
public:
    std::vector<std::string> surfaceNames;
    std::vector<std::string> mainSurfaceNames;  // none for all

    virtual void Init(const SolarObject& object, const ITimeData& time, const std::string& tag);
    const SolarBodyProvider& Provider() const { return *provider_; }
    // Shows another object from now on.
    void UpdateSolarObject(const SolarObject& object);

    // --- Surfaces

    // Null for a kind without a template.
    BaseSurface* AddSurface(const std::string& name, bool active);
    // Null for one that it does not have.
    BaseSurface* GetSurface(const std::string& name) const;
    void RemoveSurface(const std::string& name);
    bool IsMainSurface(const std::string& name) const override;
    bool SurfaceEnabled(const std::string& name) const override;
    void EnableSurface(const std::string& name, bool immediate);
    void DisableSurface(const std::string& name, bool immediate);
    // A mode of SurfaceLoader. Without a name it is the usual one, and surfaces that are hidden go for good.
    void SetSurfaceMode(const std::string& mode);

    bool IsReady() const override;
    void LoadResources();
    void UnloadResources();

    // --- How it shows

    bool IsVisible() const { return isVisible_; }
    void SetVisible(bool visible) { isVisible_ = visible; }
    float Opacity() const { return opacity_; }
    void SetOpacity(float opacity);
    // On the way to full opacity, or there.
    bool OpacityState() const { return animatedOpacity_.Current() != 0; }
    void SetOpacityState(bool shown);
    void UpdateFadeColor(const Engine::Color& color);
    bool EnabledFadeColor() const;
    void SetEnabledFadeColor(bool enabled);

    virtual void UpdateTransformation();

    // --- What others follow

    // How large a camera sees the main surface, in the surface's own axes.
    struct WillRenderInfo {
        const Engine::Camera* camera = nullptr;
        Engine::Vector3 worldCameraPosition;
        Engine::Vector3 localCameraPosition;
        float localDistance = 0;
        float cameraTan = 0;           // of half the field of view
        float verticalScreenSize = 0;  // of its radius, in halves of the screen
    };
    Engine::Event<const WillRenderInfo&> MainSurfaceWillRender;
    Engine::Event<int, BaseSurface&> MainSurfaceLoadingComplete;
    // Its place in the order of all transparent bodies.
    Engine::Event<const TransparentOrderInfo&> TransparentSort;
    void OnTransparentSort(const TransparentOrderInfo& info) { TransparentSort(info); }

    void OnEnable() override;
    void OnUpdate() override;

protected:
    virtual void UpdateScale() {}
    virtual void ColorModeChanged();
    const std::map<std::string, Engine::Ref<BaseSurface>>& Surfaces() const { return surfaces_; }

private:
    void Play(const SurfaceAction& action, std::function<void()> ended) override;
    void SurfaceActionFinished(const SurfaceAction& action) override;

    std::unique_ptr<SolarBodyProvider> provider_;
    std::string mainTag_;
    std::map<std::string, Engine::Ref<BaseSurface>> surfaces_;
    SurfaceActionQueue actions_{*this};
    bool baseModeOn_ = false;
    bool queueWaitsToLaunch_ = false;
    bool isVisible_ = false;
    float opacity_ = 0;
    MathLib::AnimatedFloat animatedOpacity_;
    Engine::Color mainColor_;
    Engine::Subscription styleChanged_;
};

}  // namespace Tovu::Sky
