#pragma once

#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "sky/model/frames/SkyObject.h"

namespace Tovu::Sky {

using SkyObjectMap = std::map<int, std::shared_ptr<SkyObject>>;

// The objects of one kind by their identifiers. New ones show; when the kind is built anew, this keeps the old ones.
class SkyObjectsView {
public:
    explicit SkyObjectsView(std::shared_ptr<const SkyObjectMap> objects) : objects_(std::move(objects)) {}

    auto begin() const { return objects_->begin(); }
    auto end() const { return objects_->end(); }
    std::size_t size() const { return objects_->size(); }
    bool empty() const { return objects_->empty(); }

private:
    std::shared_ptr<const SkyObjectMap> objects_;
};

// All objects that live in the sky, one for each entry of the catalogue:
//
//   auto* objects = ServiceInitializer::Instance<IObjects>();
//   objects->Initialize();
//   const auto saturn = objects->SkyObject<PlanetSolarObject>(SkyObjectType::Planet, 6);
//   for (const auto& [id, star] : objects->SkyObjects(SkyObjectType::Star)) star->GetAltitude(jd, navigator);
//
// It belongs to the main thread, and so do the objects.
class IObjects : public std::enable_shared_from_this<IObjects> {
public:
    virtual ~IObjects() = default;

    // None before Initialize.
    virtual std::shared_ptr<SolarObject> Sun() const = 0;
    virtual std::shared_ptr<SolarObject> Moon() const = 0;
    virtual std::shared_ptr<SolarObject> Earth() const = 0;
    // May be missing.
    virtual ISatellitesLoader* SatellitesLoader() const = 0;

    // Fills the registry, once.
    virtual void Initialize() = 0;

    virtual std::shared_ptr<Sky::SkyObject> SkyObject(SkyObjectType type, int id) const = 0;
    template <class T>
    std::shared_ptr<T> SkyObject(SkyObjectType type, int id) const {
        return std::dynamic_pointer_cast<T>(SkyObject(type, id));
    }
    virtual SkyObjectsView SkyObjects(SkyObjectType type) const = 0;
    // Everything that moves in the solar system, without satellites and probes.
    virtual std::vector<std::shared_ptr<SolarObject>> SolarObjects() const = 0;

    // Asks the server for news.
    virtual void RequestUpdate() = 0;

    // Takes in an object that came from elsewhere. The answer is the one that the registry now holds under its name.
    virtual std::shared_ptr<Sky::SkyObject> Merge(std::shared_ptr<Sky::SkyObject> object) = 0;

    // An object was added, or a kind was built anew: what was built, if anything.
    Engine::Event<SkyObjectType, const std::vector<std::shared_ptr<Sky::SkyObject>>&> ObjectsUpdated;
};

}  // namespace Tovu::Sky
