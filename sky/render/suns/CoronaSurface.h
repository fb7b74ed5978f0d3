#pragma once

#include <cstdint>

#include "engine/render/RenderTexture.h"
#include "sky/render/suns/StarLayer.h"

namespace Tovu::Sky {

// The streamers of a star's corona: some planes through its middle, turned at random, each with the same picture. What
// an eye sees of them all is a picture of its own, which is drawn anew when the star has turned.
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
    void OnDisable() override { ForgetPictures(); }

    // The side of its picture in pixels, for a quality of the device.
    static int StarCoronaResolution(int quality);
    static std::shared_ptr<Engine::Mesh> MakePlanes(std::uint32_t seed, int count, float radius);

protected:
    void StarWillRender(const BaseBody::WillRenderInfo& info) override;
    int Queue() const override { return 2001; }

private:
    void DrawPicture();
    void DrawPlanes();
    void ForgetPictures();

    Engine::Material generator_{"Space/CoronaGenerator"};
    Engine::Material onPlanes_{"Space/CoronaPlanes"};
    std::shared_ptr<Engine::Mesh> planes_;
    std::shared_ptr<Engine::RenderTexture> picture_;  // of one plane
    std::shared_ptr<Engine::RenderTexture> whole_;
    Engine::Quaternion turn_;  // of the planes, in that picture
    Engine::Subscription picturesLost_;
};

}  // namespace Tovu::Sky
