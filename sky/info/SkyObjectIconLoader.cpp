/*
 * Finds the icon of an object by trying a list of texture paths until one exists. PicturesOf
 * chooses a folder and candidate names by the type of the object, PathsOf makes full paths of
 * them, and Icon returns the first texture found. The choice, the base path and the postfix are
 * virtual, so a derived class can replace each on its own.
 */
#include "sky/info/SkyObjectIconLoader.h"

#include "common/foundation/device/PixelScale.h"
#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "sky/info/ISkyObjectsInfoProviderExtensions.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {

SkyObjectIconLoader::SkyObjectIconLoader()
    : info_(Initializer::ServiceInitializer::Instance<ISkyObjectsInfoProvider>()) {}

std::string SkyObjectIconLoader::ScalePostfix() const {
    return PixelScale(1) >= 2 ? "@2x" : "";
}

std::shared_ptr<Engine::Texture> SkyObjectIconLoader::Icon(const SkyObject& skyObject) const {
    for (const std::string& path : PathsOf(skyObject)) {
        if (auto picture = Engine::Global<Engine::Assets>().FindTexture(path)) return picture;
    }
    return nullptr;
}

std::vector<std::string> SkyObjectIconLoader::PathsOf(const SkyObject& skyObject) const {
    auto [folder, paths] = PicturesOf(skyObject);
    // On a fine screen a star of spectral type "A1V" gives
    // "Textures/Interface/Search/Stars/Star_A@2x" and then ".../Stars/Star@2x".
    for (std::string& path : paths) path = BasePath() + "/" + folder + "/" + path + ScalePostfix();
    return paths;
}

SkyObjectIconLoader::Choice SkyObjectIconLoader::PicturesOf(const SkyObject& skyObject) const {
    const auto tags = [&](const char* last = nullptr) {
        auto names = ISkyObjectsInfoProviderExtensions::GetTags(info_, &skyObject);
        // The general picture goes behind the tags, so it serves only when none of them has a
        // picture.
        if (last) names.push_back(last);
        return names;
    };
    switch (skyObject.type()) {
        case SkyObjectType::Asteroid:
            return {"Asteroids", tags("Asteroid")};
        case SkyObjectType::Comet:
            return {"Other", {"Comet"}};
        case SkyObjectType::Constellation:
            return {"Constellations", tags()};
        case SkyObjectType::DeepSpace:
            return {"DSO", tags()};
        case SkyObjectType::Dwarf:
            return {"Dwarfs", tags("Dwarf")};
        case SkyObjectType::MeteorShower:
            return {"Other", {"MeteorShower"}};
        case SkyObjectType::Planet: {
            constexpr int sun = 0, moon = 31;  // lists have drawings of their own for these
            // An empty choice makes no paths, so Icon returns null for these two.
            if (skyObject.id == sun || skyObject.id == moon) return {};
            return {"Planets", {skyObject.name}};
        }
        case SkyObjectType::Satellite:
            // The cast is to a reference and throws std::bad_cast if an object of this type is of
            // another class.
            return {"Satellites", {dynamic_cast<const Satellite&>(skyObject).ModelId, "Default"}};
        case SkyObjectType::Mission:
            return {"Missions", {skyObject.name}};
        case SkyObjectType::Star:
            // An empty spectral type is allowed: substr then gives nothing, "Star_" is tried first
            // and "Star" after it.
            return {"Stars", {"Star_" + dynamic_cast<const Star&>(skyObject).SpectralType.substr(0, 1), "Star"}};
        case SkyObjectType::UFO:
            return {"UFOs", {skyObject.name}};
        default:
            return {};
    }
}

}  // namespace Tovu::Sky
