#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Initializer::Scenes {

using Completion = std::function<void()>;

// A screen that shows while scenes are loaded; a component.
class ILoadingControl {
public:
    virtual ~ILoadingControl() = default;

    virtual void Show(Completion completion) = 0;
    virtual void Hide(Completion completion) = 0;
    virtual void UpdateProgress(float progress) = 0;  // from 0 to 1
};

// Loads scenes beside the present one under a loading screen, all at the same time. In the end it goes, together with
// the screen.
class RunApplication : public Engine::Component {
public:
    std::vector<std::string> scenesToLoad;
    float minLoadingTime = 0;  // seconds that the screen stays at least
    Engine::Ref<Engine::SceneObject> loadingControl;

    // A derived class may hold the start back.
    virtual bool IsReady() const { return true; }
    bool IsLoading() const { return isLoading_; }
    float TotalProgress() const;

    void OnCreate() override;
    void OnUpdate() override;

private:
    ILoadingControl* Control() const;
    Engine::Routine LoadScenes();

    std::map<std::string, float> progress_;
    bool isLoading_ = false;
};

}  // namespace Tovu::Initializer::Scenes
