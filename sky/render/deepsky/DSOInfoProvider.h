#pragma once

#include <memory>
#include <utility>

#include "sky/catalog/objects/ObjectsDB.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/render/deepsky/IDSOInfoProvider.h"

namespace Tovu::Sky {

// Models by what the catalogue says. Each is turned as its object is in the sky: pictures with north up, and galaxies
// so that their long side and how flat they look agree.
class DSOInfoProvider : public IDSOInfoProvider {
public:
    explicit DSOInfoProvider(std::shared_ptr<SkyObjectsDataProvider> records) : records_(std::move(records)) {}

    std::optional<Objects::DSOMainInfo> TransformInfo(int id) const override;
    std::optional<Objects::DSOGalaxyInfo> GalaxyInfo(int id) const override { return Get<Objects::DSOGalaxyInfo>(id); }
    // Open clusters have models beside those of the globular ones.
    std::optional<Objects::DSOGlobularInfo> GlobularInfo(int id) const override;
    std::optional<Objects::DSONebulaInfo> NebulaInfo(int id) const override { return Get<Objects::DSONebulaInfo>(id); }

private:
    template <class Row>
    static std::optional<Row> Get(int id) {
        return Engine::Global<ObjectsDB>().Get<Row>(id);
    }

    std::shared_ptr<SkyObjectsDataProvider> records_;
};

}  // namespace Tovu::Sky
