/*
 * Draws a deep-sky object as a picture built from two textures, one for its light and one for what
 * it covers. The base class's start calls LoadResources, and the body's fade-in begins once both
 * textures are there. Each frame then weighs point and picture by the object's size and the width
 * of the view.
 */
#include "sky/render/deepsky/DeepSpaceImageSceneObject.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/resources/LodResourceLoader.h"
#include "sky/render/surfaces/PathManager.h"

namespace Tovu::Sky {

void DeepSpaceImageSceneObject::LoadResources() {
    hasPicture_ = true;
    Load("DSO/Main", &DeepSpaceImageSceneObject::lodTexture_);
    Load("DSO/Alpha", &DeepSpaceImageSceneObject::lodAlphaTexture_);
}

void DeepSpaceImageSceneObject::Load(const char* folder, LodPtr<Engine::Texture> DeepSpaceImageSceneObject::*texture) {
    const std::string path = PathManager::Join(Engine::Global<PathManager>().DSOPathPrefix(), folder);
    const auto work = LodResourceLoader::MainLoader().LoadTextureAsync(PathManager::Join(path, mainTag), {}, {},
                                                                       ResourceSourceType::LocalAssetBundle);
    work->Then([self = Engine::Ref(this), texture](const LodPtr<Engine::Texture>& loaded) {
        if (!self || (*self).*texture) return;
        if (!loaded) {
            // From here on OnUpdate passes zero for both strengths, so the point goes as well as
            // the picture.
            self->hasPicture_ = false;  // one of the two is not enough
            return;
        }
        (*self).*texture = loaded;
        // The two loads may end in either order; the later one finds both textures and hands them
        // over together.
        if (!self->lodTexture_ || !self->lodAlphaTexture_) return;
        self->BodyMaterial()->SetTexture("_MainTex", self->lodTexture_->Asset());
        self->BodyMaterial()->SetTexture("_AlphaTex", self->lodAlphaTexture_->Asset());
        self->ResourcesLoaded();
    });
}

void DeepSpaceImageSceneObject::OnUpdate() {
    DeepSpaceSceneObject::OnUpdate();
    if (SkyCoreBase::ProjectionHighQuality()) BodyMaterial()->SetMatrix("mvp1", MatrixOf(Object()));
    const float fieldOfView = SkyCoreBase::Viewer()->UniversalFieldOfView();
    // With the defaults a view of 60 degrees gives (60 - 40) / 40 = 0.5, and from 68 degrees on it
    // stays at 0.7.
    const float wide = lodTexture_ ? std::clamp((fieldOfView - fadeFovRate) / fadeFovRate, 0.0f, fadeFovMax) : 0;
    const Alphas alphas = hasPicture_ ? Fade() : Alphas{0, 0};
    UpdateColor(Color(), {alphas.point * (1 - wide), alphas.body * (1 - wide)});
}

}  // namespace Tovu::Sky
