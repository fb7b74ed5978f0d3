/*
 * Writes the log lines for Singleton<T>::Instance(), kept out of the template because they do not
 * depend on T.
 */
#include "common/foundation/startup/Singleton.h"
#include "engine/base/Log.h"

namespace Tovu::Detail {

void LogAdoptedSingleton(const Engine::Component& component, bool alone) {
    if (!alone) {
        Engine::Log::Error(
            "[Singleton] More than one object of a singleton class is active; the first one found is used.");
        return;
    }
    std::string path;
    // Climbs from the object to the root and puts each name in front. The root has no parent and
    // is left out: B below A gives "A/B/".
    for (const Engine::SceneObject* object = &component.Object(); object->Parent(); object = object->Parent()) {
        path = object->Name() + "/" + path;
    }
    Engine::Log::Info("[Singleton] Using instance already created: " + path);
}

void LogDestroyedSingleton(const std::string& className) {
    Engine::Log::Info("[Singleton] Instance '" + className +
                      "' already destroyed on application quit. Won't create again - returning null.");
}

}  // namespace Tovu::Detail
