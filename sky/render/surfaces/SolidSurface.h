#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "sky/model/frames/SkyHost.h"
#include "sky/render/surfaces/BaseLoadingSurface.h"

namespace Tovu::Sky {

// The globe of a planet or moon. Each kind of body has its own folders for models and maps.
class SolidSurface : public BaseLoadingSurface {
public:
protected:
    void ConfigureLoader() override;
    void LoadingComplete(int level) override;
    std::vector<const SolarObject*> Moons() const { return SkyHost::Ask(&SkyHost::GetMoons, Solar()); }
    // The shadows that other bodies cast on this one: their colours go from the middle to the edge, at first from
    // black.
    void WriteShadowsOf(const std::vector<const SolarObject*>& casters,
                        std::shared_ptr<Engine::Texture> colors = nullptr);

private:
    std::shared_ptr<Engine::Texture> darkness_;
};

// A moon of another planet than the Earth. It gets dark in its planet's shadow.
class PlanetMoonSurface : public SolidSurface {
public:
    void UpdateMaterial() override;

protected:
    void ConfigureLoader() override;
};

// An asteroid or a dwarf planet. It has a space of its own, no deeper than itself: models of rocks need all depth that
// there is.
class SmallSurface : public SolidSurface {
public:
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

protected:
    void ConfigureLoader() override;
};

// The nucleus of a comet.
class CometSurface : public SmallSurface {
protected:
    void ConfigureLoader() override;
};

}  // namespace Tovu::Sky
