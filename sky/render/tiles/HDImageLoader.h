#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "engine/render/Texture.h"

namespace Tovu::Sky::HiRes {

// Who reads tiles for an HDImageLoader.
class IImageLoaderImpl {
public:
    using TexturePtr = std::shared_ptr<Engine::Texture>;

    virtual ~IImageLoaderImpl() = default;
    // Calls back once, from any thread; with null for a tile that is not there or can't be read.
    virtual void LoadImageData(const std::string& path, std::function<void(TexturePtr)> loaded) = 0;
};

// Reads and unpacks tiles of a TilePack on other threads.
class HDImageLoaderImpl : public IImageLoaderImpl {
public:
    void LoadImageData(const std::string& path, std::function<void(TexturePtr)> loaded) override;
};

// Loads one tile at a time; its name is a TilePath. Whoever destroys the loader hears no more of it.
class HDImageLoader : public Engine::Referable {
public:
    using TexturePtr = IImageLoaderImpl::TexturePtr;
    using OnLoadingFinished = std::function<void(const TexturePtr&)>;

    explicit HDImageLoader(std::unique_ptr<IImageLoaderImpl> impl = std::make_unique<HDImageLoaderImpl>())
        : impl_(std::move(impl)) {}

    // The handler is called in a later frame, with null when there is no such tile.
    void Load(const std::string& path, OnLoadingFinished handler);

private:
    void Finish(const TexturePtr& texture);

    std::unique_ptr<IImageLoaderImpl> impl_;
    OnLoadingFinished handler_;
};

}  // namespace Tovu::Sky::HiRes
