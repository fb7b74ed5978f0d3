#pragma once

#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "sky/Sky.h"
#include "sky/catalog/records/SkyObjectType.h"

namespace Tovu::Sky {

// Brings objects of the sky up to date. It belongs to the main thread.
class IObjectsLoader {
public:
    virtual ~IObjectsLoader() = default;

    virtual void RequestUpdate() = 0;
    virtual void RequestUpdate(SkyObjectType type) = 0;
    virtual void RequestUpdate(const SkyObject& skyObject) = 0;

    // Answers a request for one object: none when there was nothing new.
    Engine::Event<const std::shared_ptr<SkyObject>&> ObjectUpdated;
    // Answers the others, for each kind that was asked for.
    Engine::Event<SkyObjectType, const std::vector<std::shared_ptr<SkyObject>>&> ObjectsUpdated;
};

}  // namespace Tovu::Sky
