#pragma once

#include "sky/render/surfaces/BaseLoadingSurface.h"

namespace Tovu::Sky {

// The globe of a planet or moon. Each kind of body has its own folders for models and maps.
class SolidSurface : public BaseLoadingSurface {
protected:
    void ConfigureLoader() override;
    void LoadingComplete(int level) override;
};

// A moon of another planet than the Earth.
class PlanetMoonSurface : public SolidSurface {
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
