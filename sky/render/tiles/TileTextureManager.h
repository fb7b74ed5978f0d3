#pragma once

#include <deque>
#include <string>

#include "sky/render/tiles/HDImageLoader.h"

namespace Tovu::Sky::HiRes {

class FaceTile;

// Brings the tiles of a layer their pictures, one after the other.
class TileTextureManager {
public:
    TileTextureManager() = default;
    explicit TileTextureManager(std::unique_ptr<IImageLoaderImpl> impl) : loader_(std::move(impl)) {}

    void Load(FaceTile& receiver, std::size_t texType);
    // The tile is about to go, or to become another one.
    void Skip(const FaceTile& receiver, std::size_t texType);
    // Nobody gets what still waits.
    void Stop();

private:
    struct Request {
        std::string path;
        FaceTile* owner;  // null when it went while its picture was being read
        std::size_t texType;
    };

    void NextRequest();
    void OnTextureLoaded(const HDImageLoader::TexturePtr& texture);

    HDImageLoader loader_;
    std::deque<Request> queue_;  // the first one is being read
};

}  // namespace Tovu::Sky::HiRes
