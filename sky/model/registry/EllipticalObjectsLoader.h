#pragma once

#include <optional>
#include <string>

#include "engine/scene/Routine.h"
#include "sky/catalog/objects/ObjectRows.h"
#include "sky/model/registry/IObjectsLoader.h"

namespace Tovu::Sky {

// Brings asteroids, dwarf planets and comets of the older database up to date, from two views of the document server:
// their orbits of today, and what there is to say about them.
//
//   const auto loader = std::make_shared<EllipticalObjectsLoader>();
//   token = loader->ObjectsUpdated.Subscribe([](SkyObjectType type, const auto& bodies) { ... });
//   loader->RequestUpdate(SkyObjectType::Comet);
class EllipticalObjectsLoader : public IObjectsLoader, public std::enable_shared_from_this<EllipticalObjectsLoader> {
public:
    void RequestUpdate() override;
    void RequestUpdate(SkyObjectType type) override;
    void RequestUpdate(const SkyObject& skyObject) override;

    // Of the orbits that hold today.
    static std::string RequestQuenvarUrl();
    static std::string RequestInfoUrl();

    using Rows = std::vector<Objects::EllipticalObject>;
    // What both answers say, without the bodies that cannot be read. Throws when an answer is none.
    static Rows Parse(const std::string& quenvarJson, const std::string& infoJson);

private:
    struct Request {
        SkyObjectType type;     // None for all of them
        std::optional<int> id;  // of a single object
    };
    using Bodies = std::vector<std::shared_ptr<SkyObject>>;
    void Ask(const Request& request);
    void LoadInfo();
    static Engine::Routine Merge(std::shared_ptr<EllipticalObjectsLoader> self);
    void Complete(bool isUpdated);
    void Answer(const Request& request, const Bodies& bodies) const;

    std::vector<Request> requests_;  // that wait for the update
};

}  // namespace Tovu::Sky
