#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Matrix.h"
#include "engine/scene/Component.h"
#include "sky/model/fixed/Star.h"
#include "sky/render/stars/StarMesh.h"
#include "sky/render/stars/StarMeshes.h"
#include "sky/render/stars/StarSelectedSceneObject.h"
#include "sky/render/stars/StarTrails.h"

namespace Tovu::Sky {

// The stars of the catalogue around the viewer: the template "Templates/Stars".
//
//   auto& stars = *Global<Templates>().Instantiate("Templates/Stars", sky)->Get<StarsScript>();
//   stars.SetStarParameters(1, 0);  // all that an eye sees under a dark sky
//   stars.GetStar(0, 0);            // Sirius
//
// Each frame changes some parameters of the materials, never a vertex.
class StarsScript : public Engine::Component {
public:
    // The light of a star by its magnitude m, for an eye alone: ofZero * 10^(-fall * m).
    struct Exposure {
        float ofZero;
        float fall;
    };
    static constexpr Exposure kDarkPlace{49.4f, 0.36f};
    static constexpr Exposure kBesideGlobe{4.6f, 0.30f};  // which is lit

    std::vector<StarMesh*> stars;
    StarTrails* trails = nullptr;                           // may be absent
    StarSelectedSceneObject* starSelectedScript = nullptr;  // may be absent
    Exposure exposure = kDarkPlace;
    float scaleFactor = 64;
    float minMagnitude = 0;
    float maxMagnitude = 6;
    int layerFactor = 6;

    // In pixels.
    static float MinRadius();
    static float MinSelectionRadius();
    static float MaxRadius();

    // How much is seen: the magnitude setting goes from 0 to 1, as does the scale of the zoom.
    void SetStarParameters(float magnitude, float scale);
    float RadiusScale(int mesh, float magnitude, float scale) const;
    static float Limit(float magnitude, float scale);

    // None where the index has no star.
    std::shared_ptr<Star> GetStar(int mesh, int quad) const;
    // How large it is drawn, in pixels; 0 without an index.
    float StarVisualRadius(const Star& star) const;
    // None for a star that is in no mesh.
    std::optional<StarPlace> PlaceOf(int starId) const;
    std::optional<Engine::Vector3> DirectionTo(int starId) const;

    // From the file "catalogs/Stars". The brightest ones are there at once, the others within some frames.
    void AddStars(std::string file);

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    static float FirstShaderRadius(float radius);
    void SetLight(Engine::Material& material, float part) const;
    void DrawTrails();
    void MarkSelection();
    void ReadIndex();
    Engine::Routine FillMeshes();
    void SetTwinkle(bool on);

    std::shared_ptr<const std::string> file_;  // until all meshes are made
    std::vector<int> bufferMap_;               // from the id of a star to its place
    std::vector<int> indexMap_;                // and back; -1 for none
    Engine::Matrix4x4 mvp1_;
    bool twinkles_ = false;
};

void RegisterStarTemplate();

}  // namespace Tovu::Sky
