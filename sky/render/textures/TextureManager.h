#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "sky/render/textures/RawLoader.h"

namespace Tovu::Sky {

// Textures from raw files, each read once for all who ask for it: Global<TextureManager>(). Names are paths without
// extension. It belongs to the main thread.
class TextureManager {
public:
    using TexturePtr = std::shared_ptr<Engine::Texture>;
    using Callback = std::function<void(const TexturePtr&)>;

    TextureManager() : TextureManager(std::make_unique<RawLoaderImpl>()) {}
    explicit TextureManager(std::unique_ptr<IRawLoaderImpl> impl) : loader_(std::move(impl)) {}

    // Calls back at once when somebody holds the texture already; null for a file that could not be read.
    void GetTexture(const std::string& name, int desiredSize, Callback callback);
    // Null when nobody holds it.
    TexturePtr GetTextureSimple(const std::string& name, int desiredSize) const;

    // Whoever uses a texture for longer counts it, and so keeps it for others.
    void AddRef(const std::string& name, int desiredSize, const TexturePtr& texture);
    void RemoveRef(const std::string& name, int desiredSize);

    // The path of a file with its extension.
    bool FileExists(const std::string& path) const { return loader_.FileExists(path); }
    TexturePtr LoadTextureSynch(const std::string& name, int desiredSize = 4096, bool hasMipLevels = false) {
        return loader_.LoadTextureSynch({name, desiredSize}, hasMipLevels);
    }

private:
    struct TextureWithInfo {
        TexturePtr t;
        int links = 0;
    };

    RawLoader loader_;
    std::map<TextureLoadItem, std::vector<Callback>> loading_;
    std::map<TextureLoadItem, TextureWithInfo> loaded_;
};

}  // namespace Tovu::Sky
