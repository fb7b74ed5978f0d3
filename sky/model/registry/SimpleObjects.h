#pragma once

#include <array>
#include <memory>
#include <utility>
#include <vector>

#include "common/foundation/startup/ServiceInitializer.h"
#include "sky/model/bodies/PlanetSolarObject.h"
#include "sky/model/frames/IObjects.h"
#include "sky/model/satellites/ISatellitesLoader.h"

namespace Tovu::Sky {

// A registry with the Sun, the Earth and the Moon, and whatever is added to them. It needs no catalogue.
class SimpleObjects : public Initializer::Service, public IObjects {
public:
    std::shared_ptr<SolarObject> Sun() const override { return sun_; }
    std::shared_ptr<SolarObject> Moon() const override { return moon_; }
    std::shared_ptr<SolarObject> Earth() const override { return earth_; }
    ISatellitesLoader* SatellitesLoader() const override { return satellitesLoader_.get(); }
    void SetSatellitesLoader(std::shared_ptr<ISatellitesLoader> loader) { satellitesLoader_ = std::move(loader); }

    void Initialize() override;
    using IObjects::SkyObject;
    std::shared_ptr<Sky::SkyObject> SkyObject(SkyObjectType type, int id) const override;
    SkyObjectsView SkyObjects(SkyObjectType type) const override { return SkyObjectsView(KindOf(type)); }
    std::vector<std::shared_ptr<SolarObject>> SolarObjects() const override;
    void RequestUpdate() override {}
    std::shared_ptr<Sky::SkyObject> Merge(std::shared_ptr<Sky::SkyObject> object) override;

protected:
    // One table for each kind, by its number.
    using Kinds = std::array<std::shared_ptr<SkyObjectMap>, SkyObjectTypeCount>;
    static Kinds EmptyKinds();
    static void Add(Kinds& kinds, std::shared_ptr<Sky::SkyObject> object);

    const std::shared_ptr<SkyObjectMap>& KindOf(SkyObjectType type) const;
    bool IsInitialized() const { return sun_ != nullptr; }
    // The Sun, the Earth and the Moon are among them. What is there already stays.
    void Take(Kinds kinds);
    void Replace(SkyObjectType type, std::shared_ptr<SkyObjectMap> objects);

private:
    Kinds kinds_ = EmptyKinds();
    std::shared_ptr<SolarObject> sun_, moon_, earth_;
    std::shared_ptr<ISatellitesLoader> satellitesLoader_;
};

}  // namespace Tovu::Sky
