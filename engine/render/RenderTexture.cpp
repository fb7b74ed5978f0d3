/*
 * Lends out render textures from one global list and drops those left unused. Temporary picks a
 * texture of the same size and formats that only the list still holds, or makes one. ReleaseIdle
 * renews the last use of textures in somebody's hands and erases the others after a number of idle
 * frames.
 */
#include "engine/render/RenderTexture.h"

#include <algorithm>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Engine {
namespace {

constexpr std::int64_t kIdleFrames = 30;

struct TemporaryTextures {
    struct Entry {
        std::shared_ptr<RenderTexture> texture;
        std::int64_t lastUse;
    };
    std::vector<Entry> all;
};

}  // namespace

RenderTexture::RenderTexture(int width, int height, DepthBuffer depth, TargetFormat format)
    : Texture(OnGraphicsSide{}, std::max(width, 1), std::max(height, 1), PixelFormat::Rgba32),
      depth_(depth),
      target_(format) {}

std::shared_ptr<RenderTexture> RenderTexture::Temporary(int width, int height, DepthBuffer depth, TargetFormat format) {
    auto& all = Global<TemporaryTextures>().all;
    const auto isFree = [&](const TemporaryTextures::Entry& entry) {
        const RenderTexture& texture = *entry.texture;
        return entry.texture.use_count() == 1 && texture.Width() == width && texture.Height() == height &&
               texture.Depth() == depth && texture.Target() == format;
    };
    auto found = std::ranges::find_if(all, isFree);
    if (found == all.end()) {
        found = all.insert(found, {std::make_shared<RenderTexture>(width, height, depth, format), 0});
    }
    found->lastUse = Global<Clock>().FrameNumber();
    // An earlier holder may have changed wrap and filter, so both are set at each lending.
    found->texture->SetWrap(TextureWrap::Clamp);
    found->texture->SetFilter(TextureFilter::Bilinear);
    return found->texture;
}

void RenderTexture::ReleaseIdle() {
    auto& all = Global<TemporaryTextures>().all;
    const std::int64_t now = Global<Clock>().FrameNumber();
    for (auto& [texture, lastUse] : all) {
        if (texture.use_count() > 1) lastUse = now;
    }
    // A texture last used in frame 100 stays in frame 130, where the difference is 30, and goes in
    // frame 131.
    std::erase_if(all, [&](const auto& entry) { return now - entry.lastUse > kIdleFrames; });
}

}  // namespace Engine
