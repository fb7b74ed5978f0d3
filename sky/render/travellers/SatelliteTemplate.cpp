/*
 * Gives an object a SatelliteSceneObject and three children, for the point, the model and the
 * tail, and hands it the addresses of their components, so that it can reach them without
 * searching the tree.
 */
#include "sky/render/travellers/SatelliteTemplate.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "sky/render/travellers/SatelliteSceneObject.h"

namespace Tovu::Sky {

void BuildSatellite(Engine::SceneObject& object) {
    auto& satellite = object.Add<SatelliteSceneObject>();

    Engine::SceneObject& point = object.AddChild("Point");
    auto& renderer = point.Add<Engine::MeshRenderer>();
    renderer.GetMesh().SetRectangle({2, 2});
    renderer.SetMaterial(std::make_shared<Engine::Material>("Space/Satellite"));
    satellite.point = &point.Add<SatellitePointSurface>();
    // Each of the three starts switched off, so none is drawn before something switches it on.
    point.SetActive(false);

    Engine::SceneObject& model = object.AddChild("Model");
    model.Add<TemplateResourceLoaderObject>().sourcePath = "Satellites";
    satellite.model = &model.Add<SatelliteModelSurface>();
    model.SetActive(false);

    Engine::SceneObject& tail = object.AddChild("Tail");
    satellite.tail = &tail.Add<PlainLineMesh>();
    satellite.tail->material->EnableKeyword("TAIL");
    tail.SetActive(false);
}

}  // namespace Tovu::Sky
