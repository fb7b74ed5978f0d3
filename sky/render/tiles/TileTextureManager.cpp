/*
 * Feeds a single loader from a queue, one picture at a time. The front entry is the one being read
 * and stays in place until OnTextureLoaded takes it off, hands the picture to its tile and starts
 * the next.
 */
#include "sky/render/tiles/TileTextureManager.h"

#include <algorithm>

#include "sky/render/tiles/FaceTile.h"

namespace Tovu::Sky::HiRes {

void TileTextureManager::Load(FaceTile& receiver, std::size_t texType) {
    std::string path = receiver.GetTexturePath(texType);
    // A path already queued only changes its owner, which also gives a skipped request a receiver
    // again.
    if (const auto known = std::ranges::find(queue_, path, &Request::path); known != queue_.end()) {
        known->owner = &receiver;
        return;
    }
    queue_.push_back({std::move(path), &receiver, texType});
    if (queue_.size() == 1) NextRequest();
}

void TileTextureManager::Skip(const FaceTile& receiver, std::size_t texType) {
    const auto request = std::ranges::find(queue_, receiver.GetTexturePath(texType), &Request::path);
    if (request == queue_.end()) return;
    if (request == queue_.begin()) {
        // The callback pops whatever is at the front, so this entry must stay; its picture is then
        // dropped.
        request->owner = nullptr;
    } else {
        queue_.erase(request);
    }
}

void TileTextureManager::Stop() {
    if (!queue_.empty()) queue_.erase(queue_.begin() + 1, queue_.end());
}

void TileTextureManager::NextRequest() {
    if (queue_.empty()) return;
    loader_.Load(queue_.front().path, [this](const auto& texture) { OnTextureLoaded(texture); });
}

void TileTextureManager::OnTextureLoaded(const HDImageLoader::TexturePtr& texture) {
    const Request request = std::move(queue_.front());
    queue_.pop_front();
    if (request.owner && texture) request.owner->SetOwnTexture(texture, request.texType);
    NextRequest();
}

}  // namespace Tovu::Sky::HiRes
