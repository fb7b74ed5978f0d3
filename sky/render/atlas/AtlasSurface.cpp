/*
 * Writes the names of an atlas on a body's ground and picks the readable ones as the view changes.
 * Init copies the features, LoadResources makes their text meshes in batches, and AddLabels joins
 * these into one mesh with a material for each texture of letters. UpdateTransformation then sets
 * light and scale, FindShown decides which names count, and ShowLabels hands their triangles to
 * the renderer. Positions in features_, texts_, labels_ and shown_ correspond, so their order must
 * stay the same.
 */
#include "sky/render/atlas/AtlasSurface.h"

#include <algorithm>
#include <utility>

#include "common/foundation/device/PixelScale.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/atlas/AtlasProvider.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/bodies/Darkroom.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Vector3;

namespace {

// The size of a name on the screen that can be read: a part of the screen's longer side.
constexpr float kSmallest = 0.1f;
constexpr float kLargest = 1.7f;
// Where the body is so many times larger than the screen, only names in front of the viewer count.
constexpr float kNear = 2;
// The cosine of 60 degrees, compared with dot products of unit vectors.
constexpr float kInFront = 0.5f;

constexpr Engine::Color kInk{0.914f, 0.933f, 0.965f};

// A view of the whole body, and no place on it.
bool IsScene(const Atlas::FeatureData& feature) {
    return feature.kind == 0 && feature.name.starts_with("Scene");
}

}  // namespace

void AtlasSurface::Init(BaseBody& body, const std::string& tag) {
    FadingSurface::Init(body, tag);
    const Atlas::PlanetAtlas* atlas = Global<Atlas::AtlasProvider>().CurrentAtlas();
    // Without an atlas or a font features_ stays empty, and IsReady holds at once, as 0 labels
    // match 0 features.
    for (int i = 0; atlas && font && i < atlas->FeatureDataCount(); ++i) {
        const Atlas::FeatureData& feature = atlas->GetFeatureDataByIndex(i);
        // A copy, so the surface keeps its places when the provider loads another atlas.
        if (!IsScene(feature)) features_.push_back(feature);
    }
    LoadResources();
}

void AtlasSurface::LoadResources() {
    constexpr int kInOneFrame = 8;
    // Also keeps the work from starting again: AddLabels empties texts_, and without this check
    // the names would be written anew.
    if (IsReady()) return;
    // The size of texts_ is the place of the next feature, so a later call goes on where this one
    // stops: 20 names take three calls.
    for (int i = 0; i < kInOneFrame && texts_.size() < features_.size(); ++i) {
        texts_.push_back(Atlas::POIMeshBuilderSky::MakeMesh(features_[texts_.size()], *font, fontSize));
    }
    if (texts_.size() == features_.size()) AddLabels();
}

// All names lie in one mesh; which of them show is a matter of its triangles. Letters may be on several textures.
void AtlasSurface::AddLabels() {
    std::vector<Vector3> places;
    std::vector<Vector3> normals;
    std::vector<Engine::Vector4> tangents;
    std::vector<Engine::Vector2> uv;
    std::vector<Engine::Vector2> uv2;
    std::vector<std::shared_ptr<Engine::Material>> materials;
    const auto append = [](auto& all, const auto& part) { all.insert(all.end(), part.begin(), part.end()); };
    for (const auto& [mesh, letters] : std::exchange(texts_, {})) {
        // labels_ grows by one in each round, so its size is the place of the feature that this
        // text belongs to.
        const Atlas::FeatureData& feature = features_[labels_.size()];
        // Names whose letters share a texture share a material, and so a part of the mesh.
        auto material = std::ranges::find(materials, letters, &Engine::Material::MainTexture);
        if (material == materials.end()) {
            material = materials.insert(material, std::make_shared<Engine::Material>("Space/Atlas"));
            (*material)->SetMainTexture(letters);
            (*material)->SetColor("_Ink", Darkroom::LightFor(kInk));
        }
        Label label{feature.loc, feature.drawSize, static_cast<std::size_t>(material - materials.begin()), {}};
        // Taken before the positions are appended: with 24 corners already there, corner 0 of this
        // name becomes 24 in the joined mesh.
        const auto first = static_cast<std::uint32_t>(places.size());
        for (const std::uint32_t corner : mesh->Triangles()) label.triangles.push_back(first + corner);
        labels_.push_back(std::move(label));
        append(places, mesh->Positions());
        append(normals, mesh->Normals());
        append(tangents, mesh->Tangents());
        append(uv, mesh->Uv());
        append(uv2, mesh->Uv2());
    }
    // The triangles aren't set here but stay with the labels until ShowLabels picks some.
    Engine::Mesh& all = Renderer().GetMesh();
    all.SetPositions(places);
    all.SetNormals(normals);
    all.SetTangents(tangents);
    all.SetUv(uv);
    all.SetUv2(uv2);
    Renderer().SetMaterials(std::move(materials));
}

void AtlasSurface::Show() {
    // Over whatever else shows the ground.
    Object().SetIndexInParent(Object().Parent()->ChildCount() - 1);
    FadingSurface::Show();
}

void AtlasSurface::OnUpdate() {
    const float alpha = UpdateFade();
    for (const auto& material : Renderer().SharedMaterials()) material->SetFloat("_Alpha", alpha);
}

void AtlasSurface::UpdateTransformation(const Engine::Matrix4x4& mvp1) {
    FadingSurface::UpdateTransformation(mvp1);
    const auto& screen = Global<Engine::Screen>();
    const auto side = static_cast<float>(std::max(screen.Width(), screen.Height()));
    // Half the body's size in pixels, as a share of the longer side. With 4000 pixels on a side of
    // 2000 it is 1, and a name with a drawSize of 0.05 is then too small for kSmallest, while one
    // of 0.2 shows.
    const float size = Body().Provider().PixelSize() / (2 * side);
    // Turned into the object's own space, where the normals of the mesh are.
    const Vector3 light = ToLocal(Body().Provider().LightDirection());
    for (const auto& material : Renderer().SharedMaterials()) {
        material->SetVector("_LightDir", {light.x, light.y, light.z, 0});
        material->SetFloat("PSS", size);
        material->SetFloat("_Point", PixelScale(1));
        material->SetColor("_Color", mainColor);
    }
    ShowLabels(FindShown(size));
}

std::vector<bool> AtlasSurface::FindShown(float size) const {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const Vector3 eye = viewer.AstroToScene(viewer.Position(), true, false);
    const Vector3 forward = viewer.AstroToScene(viewer.Forward(), true, true);
    const Engine::Matrix4x4& toScene = Object().LocalToWorld();
    const Vector3 middle = toScene.Translation();
    const Vector3 ahead = Normalized(middle - eye);
    const auto isInFront = [&](const Label& label) {
        const Vector3 place = toScene.Point(label.loc);
        // The place must lie within 60 degrees of the point of the body that faces the eye, and
        // also within 60 degrees of the direction of view. The first test drops the far side, the
        // second what is beside or behind the viewer.
        return -Dot(Normalized(place - middle), ahead) >= kInFront && Dot(Normalized(place - eye), forward) >= kInFront;
    };
    std::vector<bool> shown;
    for (const Label& label : labels_) {
        const float labelSize = size * label.drawSize;
        shown.push_back(labelSize >= kSmallest && labelSize <= kLargest && (size < kNear || isInFront(label)));
    }
    return shown;
}

void AtlasSurface::ShowLabels(std::vector<bool> shown) {
    // Setting the parts again is saved while the same names show. shown_ starts empty, so the
    // first call with labels gets through.
    if (shown == shown_) return;
    shown_ = std::move(shown);
    // One part for each material, even if it stays empty: the place of a part must equal that of
    // its material.
    std::vector<std::vector<std::uint32_t>> parts(Renderer().SharedMaterials().size());
    for (std::size_t i = 0; i < labels_.size(); ++i) {
        if (!shown_[i]) continue;
        auto& part = parts[labels_[i].material];
        part.insert(part.end(), labels_[i].triangles.begin(), labels_[i].triangles.end());
    }
    Renderer().GetMesh().SetParts(parts);
}

}  // namespace Tovu::Sky
