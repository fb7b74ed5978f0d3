#pragma once

#include "app/compass/sphere/ColorizedLineMesh.h"
#include "app/core/providers/SkyDataProvider.h"

namespace Tovu::Quenvar {

// The net of coordinates on the sphere, one line every 15 degrees: of azimuth and altitude, or of the stars.
class Grid : public ColorizedLineMesh {
public:
    bool equatorial = false;

    void SetParams(const SkyDataProvider& provider, const SkyParams& skyParams);
    void SetInsideMode(bool value);

    // Done by the template; a grid without a mesh makes up for it.
    void BuildMesh();

    void OnCreate() override;

private:
    void UpdateColor();

    bool insideMode_ = false;
};

}  // namespace Tovu::Quenvar
