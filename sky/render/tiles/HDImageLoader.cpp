/*
 * Turns a tile's path into a texture without holding up the frame. Load keeps the handler and
 * passes the path on, a pool thread reads and decodes the picture in ReadTile, and the Dispatcher
 * then brings the texture to Finish, which calls the handler. A tile that gives no texture goes
 * the same way, as null.
 */
#include "sky/render/tiles/HDImageLoader.h"

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "sky/render/tiles/TilePack.h"

namespace Tovu::Sky::HiRes {
namespace {

HDImageLoader::TexturePtr ReadTile(const std::string& path) {
    const auto tile = TilePath::Parse(path);
    const auto bytes = tile ? TilePack::Read(*tile) : std::nullopt;
    if (!bytes || bytes->empty()) return nullptr;
    auto image = Engine::DecodeImage(*bytes);
    if (!image) {
        Engine::Log::Error("HDImageLoader.Load: " + path + " is no picture");
        return nullptr;
    }
    // Smaller ones too, for ground that is far away or seen at a slant.
    auto texture = std::make_shared<Engine::Texture>(*std::move(image), true);
    texture->SetFilter(Engine::TextureFilter::Trilinear);
    texture->GiveAwayPixels([path] { return ReadTile(path); });
    return texture;
}

}  // namespace

void HDImageLoaderImpl::LoadImageData(const std::string& path, std::function<void(TexturePtr)> loaded) {
    Engine::Global<Engine::ThreadPool>().Run([path, loaded] {
        TexturePtr texture;
        // The call to loaded stands outside the guard, so that it still comes, with null, when
        // reading gives nothing.
        Engine::Log::Guard("HDImageLoader.Load", [&] { texture = ReadTile(path); });
        loaded(std::move(texture));
    });
}

void HDImageLoader::Load(const std::string& path, OnLoadingFinished handler) {
    if (handler_) Engine::Log::Info("Image loader error");
    // One load at a time: there is a single handler, and a result does not say which path it is
    // for.
    handler_ = std::move(handler);
    impl_->LoadImageData(path, [self = Engine::Ref<HDImageLoader>(this)](TexturePtr texture) {
        Dispatcher::Add([self, texture = std::move(texture)] {
            // The loader may be gone by this frame; then the texture is dropped.
            if (self) self->Finish(texture);
        });
    });
}

void HDImageLoader::Finish(const TexturePtr& texture) {
    // It may load the next one.
    if (const auto handler = std::exchange(handler_, nullptr)) handler(texture);
}

}  // namespace Tovu::Sky::HiRes
