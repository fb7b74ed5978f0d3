#pragma once

#include <functional>
#include <memory>
#include <string>

#include "common/foundation/startup/Singleton.h"
#include "engine/files/ResourceArchive.h"
#include "engine/render/Texture.h"

namespace Tovu {

// Pictures from a file or from the web, in a later frame:
//
//   TextureLoader::LoadTexture(path, [self = Ref(this)](std::shared_ptr<Texture> picture) {
//       if (self && picture) self->Show(std::move(picture));
//   });
//
// They are fetched and decoded beside the frames, and have no more pixels than the screen can use. Null stands for
// everything that is no picture.
class TextureLoader : public Singleton<TextureLoader> {
public:
    using Complete = std::function<void(std::shared_ptr<Engine::Texture>)>;
    using Archive = std::shared_ptr<const Engine::ResourceArchive>;
    using CompleteBundle = std::function<void(std::shared_ptr<Engine::Texture>, Archive)>;

    // A web address, or "file://" and a path.
    static void LoadTextureDirect(const std::string& address, Complete complete);
    // The path of a file; a missing one answers at once. Whoever shows it small says how many pixels are enough for its
    // shorter side.
    static void LoadTexture(const std::string& path, Complete complete, int enough = 0);
    // A picture by its name in a resource archive, and the archive itself.
    static void LoadTextureFromBundle(const std::string& path, const std::string& name, CompleteBundle complete);

    // Each level from a picture of its own: the resources "<prefix>0" for the smallest, "<prefix>1" for the next one,
    // twice as large, and so on. Null when there is none.
    static std::shared_ptr<Engine::Texture> LoadMipMapedTexture(const std::string& pathPrefix);

private:
    Engine::Routine Load(std::string address, Complete complete, int enough);
    Engine::Routine LoadFromBundle(std::string address, std::string name, CompleteBundle complete);
};

}  // namespace Tovu
