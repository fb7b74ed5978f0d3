/*
 * Shows galaxies and globular clusters as meshes of points, picked by their catalogue records. The
 * base class's start calls LoadResources, which looks the object up by its id and passes a mesh
 * name to LoadMesh. Without a record or a mesh the body's opacity stays at 0 and only the point is
 * seen. Each frame sends point size, rotation and strength to the material; a galaxy works out its
 * brightness before that.
 */
#include "sky/render/deepsky/DeepSpaceModelSceneObject.h"

#include <algorithm>
#include <cmath>

#include "common/foundation/device/PixelScale.h"
#include "engine/base/Global.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/resources/LodResourceLoader.h"
#include "sky/render/stars/StarsScript.h"
#include "sky/render/surfaces/PathManager.h"

namespace Tovu::Sky {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using Objects::GalaxyType;

void DeepSpaceModelSceneObject::OnStart() {
    DeepSpaceSceneObject::OnStart();
    BodyMaterial()->SetFloat("_MinScale", StarsScript::MinRadius());
    // The model is as wide as the object is long, and the scene object as wide as the mean of both its sides.
    const double mean = 60.0 * dso->AngularDiameter();
    // Sizes are in sixtieths of a degree, hence the 60 above. A longest side of 30 with a mean of
    // 20 gives a width of 1.5; without any size it is 1.
    const double longest = std::max(dso->MajorSize.value_or(0), dso->MinorSize.value_or(0));
    BodyMaterial()->SetFloat("_Width", static_cast<float>(longest > 0 ? longest / mean : 1));
}

void DeepSpaceModelSceneObject::LoadMesh(const std::string& name) {
    const std::string path = PathManager::Join(Engine::Global<PathManager>().DSOPathPrefix(), "DSO/Mesh");
    const auto work = LodResourceLoader::MainLoader().LoadMeshAsync(PathManager::Join(path, name), {}, {},
                                                                    ResourceSourceType::LocalAssetBundle);
    work->Then([self = Engine::Ref(this)](const LodPtr<Engine::Mesh>& loaded) {
        if (!self || !loaded) return;
        self->lodMesh_ = loaded;
        self->Object().Get<Engine::MeshRenderer>()->SetMesh(loaded->Asset());
        // Starts the fade-in, so it has to come after the renderer has its mesh.
        self->ResourcesLoaded();
    });
}

void DeepSpaceModelSceneObject::OnUpdate() {
    DeepSpaceSceneObject::OnUpdate();
    Engine::Material& material = *BodyMaterial();
    if (SkyCoreBase::ProjectionHighQuality()) material.SetMatrix("mvp1", MatrixOf(Object()));
    material.SetFloat("_Scale", Growth(fadeSizeRate) * pointSize * PixelScale(1));
    // Undoing the viewer's rotation gives the model's axes as the eye sees them, so this changes
    // whenever either of them turns.
    const QuaternionD toEye = SkyCoreBase::Viewer()->Rotation().Inverse() * Rotation();
    material.SetMatrix("_Rotation", Engine::Matrix4x4::TRS({}, Engine::Quaternion(toEye), {1, 1, 1}));
    const Alphas alphas = Fade();
    UpdateColor(Color(), {alphas.point, alphas.body * brightnessCorrection_});
}

// --- Galaxies

void GalaxySceneObject::LoadResources() {
    const auto* provider = Initializer::ServiceInitializer::Instance<IDSOInfoProvider>();
    const auto info = provider ? provider->GalaxyInfo(dso->id) : std::nullopt;
    type_ = info ? info->Type() : std::nullopt;
    if (type_) LoadMesh("Galaxy_" + info->TypeName);
}

void GalaxySceneObject::OnUpdate() {
    // Set before the base class's update, which multiplies the body's strength by it in the same
    // frame.
    if (type_) brightnessCorrection_ = Brightness(*type_);
    DeepSpaceModelSceneObject::OnUpdate();
}

// A disc that is seen from its edge is dimmer than one that faces the viewer.
float GalaxySceneObject::Brightness(GalaxyType type) const {
    const Vector3D direction = dso->GetPosition(time->Jd(), *SkyCoreBase::Navigator()).Normalized();
    // The cosine of the angle between the line of sight and a model axis, without its sign: 1
    // along the axis, 0 across it.
    const auto along = [&](const Vector3D& axis) { return std::abs(Vector3D::Dot(direction, Rotation() * axis)); };
    // Both comparisons rely on the order of the enum's values, so moving a type there changes its
    // brightness here.
    const bool isSpiral = type <= GalaxyType::SBc;
    const bool isLong = type > GalaxyType::E3;
    double seen = 1;
    // The floors keep a galaxy from vanishing at a bad angle. A spiral to which only this line
    // applies has 1 * 0.5 = 0.5 when seen face on, and 0.2 * 0.5 = 0.1 from its edge.
    if (isSpiral || isLong) seen = std::max(along(Vector3D::up), 0.2);
    if (isLong) seen = std::max(seen * along(Vector3D::right), 0.45);
    const double whole = isSpiral || type == GalaxyType::Irr ? 0.5 : 0.25;
    return static_cast<float>(seen * whole);
}

// --- Globular clusters

void GlobularSceneObject::LoadResources() {
    const auto* provider = Initializer::ServiceInitializer::Instance<IDSOInfoProvider>();
    const auto info = provider ? provider->GlobularInfo(dso->id) : std::nullopt;
    if (info) LoadMesh("Globular_" + std::to_string(info->ConcentrationIndex));
}

}  // namespace Tovu::Sky
