/*
 * Finds the picture that suits a pixel scale by building names such as "clock@2" and asking the
 * assets for each, and reads the scale back out of such a name.
 */
#include "common/interface/look/ResourceVariants.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface {
namespace {

using Engine::Texture;

constexpr std::string_view kBaseScale = "@1";

}  // namespace

std::shared_ptr<Texture> AppropriateTexture(std::string_view name, std::string_view folder, float pixelScale) {
    const auto find = [&](float scale) {
        // The format drops trailing zeros: 2 gives "@2" and 1.5 gives "@1.5".
        return Engine::Global<Engine::Assets>().FindTexture(fmt::format("{}/{}@{:.7g}", folder, name, scale));
    };
    std::shared_ptr<Texture> best = find(pixelScale);
    if (best) return best;
    // Goes upwards in halves, so best holds the largest one below until one at or above the scale
    // ends the search. For 2.5 with @1, @2 and @3 at hand, it takes each in turn and stops at @3.
    for (float scale = 1; scale < 2 * pixelScale; scale += 0.5f) {
        if (std::shared_ptr<Texture> found = find(scale)) {
            best = std::move(found);
            if (scale >= pixelScale) break;
        }
    }
    return best;
}

std::shared_ptr<Texture> AppropriateTexture(const std::shared_ptr<Texture>& origin, std::string_view folder,
                                            float pixelScale) {
    if (!origin || pixelScale <= 1) return origin;
    std::string_view name = origin->Name();
    if (!name.ends_with(kBaseScale)) return origin;
    name.remove_suffix(kBaseScale.size());
    std::shared_ptr<Texture> variant = AppropriateTexture(name, folder, pixelScale);
    return variant ? variant : origin;
}

float VariantScale(std::string_view name) {
    const std::size_t mark = name.rfind('@');
    if (mark == name.npos) return 1;
    const std::string_view digits = name.substr(mark + 1);
    float scale = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), scale);
    return error == std::errc() && end == digits.data() + digits.size() && scale > 0 ? scale : 1;
}

}  // namespace Tovu::Interface
