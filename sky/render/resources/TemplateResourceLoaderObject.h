#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "sky/render/resources/BaseResourceLoaderObject.h"
#include "sky/render/resources/LodResourceLoader.h"

namespace Tovu::Sky {

// Makes an object from a template below its own.
class TemplateResourceLoaderObject : public BaseResourceLoaderObject {
public:
    ResourceSourceType sourceType = ResourceSourceType::SceneResource;
    std::string sourcePath;

    void UnloadResources() override;
    bool IsReady() const override { return lodObject_ && lodSceneObject_; }

    // What was made; null when nothing is there.
    Engine::SceneObject* LodSceneObject() const { return lodSceneObject_.Get(); }

    ~TemplateResourceLoaderObject() override { CancelLoad(); }

protected:
    void LoadTargetLOD() override;
    void ClearLodCache() override { lodCache_.clear(); }

private:
    void LoadCompletion(const LodPtr<Engine::Template>& loaded);
    void CancelLoad();
    void DestroyObject();

    LodPtr<Engine::Template> lodObject_;
    std::map<int, LodPtr<Engine::Template>> lodCache_;
    Engine::Ref<Engine::SceneObject> lodSceneObject_;
    std::shared_ptr<ICancelable> loadWork_;
    bool refusesLoad_ = false;  // the one that is under way
};

}  // namespace Tovu::Sky
