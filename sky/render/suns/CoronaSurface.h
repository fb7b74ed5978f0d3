#pragma once

#include <cstdint>

#include "engine/render/RenderTexture.h"
#include "sky/render/suns/StarLayer.h"

namespace Tovu::Sky {

// The streamers of a star's corona: some planes through its middle, turned at random, each with the same picture.
class CoronaSurface : public StarLayer {
public:
    // Set in the template. All coronas share the planes of the first one.
    std::uint32_t seed = 0;
    int planeCount = 8;
    float radius = 1;     // half a side of each plane, in radii of the star
    float fadePower = 2;  // how fast a plane fades when it turns its edge to the eye
    float clipPower = 2;  // and how late towards its ends

    void Init(BaseBody& body, const std::string& tag) override;
    void UpdateMaterial() override;
    void OnDisable() override { picture_.reset(); }

    // The side of its picture in pixels, for a quality of the device.
    static int StarCoronaResolution(int quality);
    static std::shared_ptr<Engine::Mesh> MakePlanes(std::uint32_t seed, int count, float radius);

protected:
    int Queue() const override { return 2001; }

private:
    void DrawPicture();

    Engine::Material generator_{"Space/CoronaGenerator"};
    std::shared_ptr<Engine::RenderTexture> picture_;
    Engine::Subscription picturesLost_;
    Engine::Subscription beforeDraw_;
};

}  // namespace Tovu::Sky
