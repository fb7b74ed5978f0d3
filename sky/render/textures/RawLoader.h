#pragma once

#include <compare>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Ref.h"
#include "engine/render/Texture.h"
#include "sky/render/textures/RawReader.h"

namespace Tovu::Sky {

// A texture file by its path without extension, and how wide the texture should be.
struct TextureLoadItem {
    std::string filePath;
    int desiredSize = 4096;

    friend auto operator<=>(const TextureLoadItem&, const TextureLoadItem&) = default;
    std::string ToString() const { return filePath + " " + std::to_string(desiredSize); }
};

// Who reads the files of a RawLoader and fills its textures.
class IRawLoaderImpl {
public:
    using TextureLevel = ManagedLoader::TextureLevel;

    virtual ~IRawLoaderImpl() = default;
    virtual bool FileExists(const std::string& path) const = 0;
    // Both call back once, from any thread; an empty level is a file that could not be read. A level may come without
    // pixels when the second one knows where they are.
    virtual void LoadTextureData(const TextureLoadItem& item, std::function<void(TextureLevel)> loaded) = 0;
    virtual void LoadTexture(const std::shared_ptr<Engine::Texture>& texture, TextureLevel level,
                             std::function<void()> filled) = 0;
    virtual TextureLevel LoadTextureDataSynch(const TextureLoadItem& item) = 0;
};

// Reads texture files, one at a time, and makes textures of them in later frames.
class RawLoader : public Engine::Referable {
public:
    using TexturePtr = std::shared_ptr<Engine::Texture>;
    // Null for a file that could not be read.
    using Handler = std::function<void(const TextureLoadItem&, const TexturePtr&)>;

    explicit RawLoader(std::unique_ptr<IRawLoaderImpl> impl, bool hasMipLevels = false)
        : impl_(std::move(impl)), hasMipLevels_(hasMipLevels) {}

    // An item that waits already keeps its first handler.
    void Load(const TextureLoadItem& item, Handler handler);
    // Its handler is not called any more.
    void Unload(const TextureLoadItem& item) { requests_.erase(item); }
    // At once, on this thread.
    TexturePtr LoadTextureSynch(const TextureLoadItem& item, bool hasMipLevels);
    bool FileExists(const std::string& path) const { return impl_->FileExists(path); }

private:
    using TextureLevel = ManagedLoader::TextureLevel;

    void StartNext();
    void OnData(TextureLevel level);
    void OnTexture(const TexturePtr& texture);

    std::unique_ptr<IRawLoaderImpl> impl_;
    bool hasMipLevels_;
    std::map<TextureLoadItem, Handler> requests_;
    std::deque<TextureLoadItem> queue_;
    std::optional<TextureLoadItem> current_;
};

// Reads ".dds" and ".pvr" files on other threads, and ".pvr" files in the package of the application, of which nobody
// knows before whether they exist. What the device cannot read is unpacked there, too.
class RawLoaderImpl : public IRawLoaderImpl {
public:
    bool FileExists(const std::string& path) const override;
    void LoadTextureData(const TextureLoadItem& item, std::function<void(TextureLevel)> loaded) override;
    void LoadTexture(const std::shared_ptr<Engine::Texture>& texture, TextureLevel level,
                     std::function<void()> filled) override;
    TextureLevel LoadTextureDataSynch(const TextureLoadItem& item) override;
};

}  // namespace Tovu::Sky
