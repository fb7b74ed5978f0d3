#pragma once

#include <optional>

#include "common/foundation/startup/ServiceInitializer.h"
#include "sky/catalog/objects/ObjectRows.h"

namespace Tovu::Sky {

// Who knows how deep-sky objects are modelled, by their ids. A service of the host: without one, or without a record,
// an object stays a point.
class IDSOInfoProvider : public Initializer::Service {
public:
    virtual std::optional<Objects::DSOMainInfo> TransformInfo(int id) const = 0;
    virtual std::optional<Objects::DSOGalaxyInfo> GalaxyInfo(int id) const = 0;
    virtual std::optional<Objects::DSOGlobularInfo> GlobularInfo(int id) const = 0;
    virtual std::optional<Objects::DSONebulaInfo> NebulaInfo(int id) const = 0;
};

}  // namespace Tovu::Sky
