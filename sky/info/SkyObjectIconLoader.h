#pragma once

#include <memory>
#include <string>
#include <vector>

#include "common/foundation/startup/ServiceInitializer.h"
#include "sky/Sky.h"

namespace Engine {
class Texture;
}

namespace Tovu::Sky {

class ISkyObjectsInfoProvider;

// Small pictures of objects, for lists. They ship with the application, in a folder for each kind. A host may have
// pictures of its own elsewhere. It must start after what tells about objects.
class SkyObjectIconLoader : public Initializer::Service {
public:
    SkyObjectIconLoader();

    // None for what has no picture.
    std::shared_ptr<Engine::Texture> Icon(const SkyObject& skyObject) const;
    // Where it is looked for, the best place first.
    std::vector<std::string> PathsOf(const SkyObject& skyObject) const;

protected:
    // The pictures that would do, the best one first.
    struct Choice {
        std::string folder;
        std::vector<std::string> names;
    };
    virtual Choice PicturesOf(const SkyObject& skyObject) const;
    virtual std::string BasePath() const { return "Textures/Interface/Search"; }
    // Behind the names of the pictures for fine screens.
    virtual std::string ScalePostfix() const;

private:
    ISkyObjectsInfoProvider* info_;
};

}  // namespace Tovu::Sky
