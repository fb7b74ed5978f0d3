#include "common/interface/look/ResourceVariants.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface {
namespace {

using Engine::Assets;
using Engine::Global;
using Engine::Material;
using Engine::Texture;

template <class Asset>
std::shared_ptr<Asset> Find(const std::string& path);

template <>
std::shared_ptr<Texture> Find(const std::string& path) {
    return Global<Assets>().FindTexture(path);
}
template <>
std::shared_ptr<Material> Find(const std::string& path) {
    return Global<Assets>().FindMaterial(path);
}

constexpr std::string_view kBaseScale = "@1";

}  // namespace

template <class Asset>
std::shared_ptr<Asset> AppropriateResource(std::string_view name, std::string_view folder, float pixelScale) {
    const auto find = [&](float scale) { return Find<Asset>(fmt::format("{}/{}@{:.7g}", folder, name, scale)); };
    std::shared_ptr<Asset> best = find(pixelScale);
    if (best) return best;
    for (float scale = 1; scale < 2 * pixelScale; scale += 0.5f) {
        if (std::shared_ptr<Asset> found = find(scale)) {
            best = std::move(found);
            if (scale >= pixelScale) break;
        }
    }
    return best;
}

template <class Asset>
std::shared_ptr<Asset> AppropriateResource(const std::shared_ptr<Asset>& origin, std::string_view folder,
                                           float pixelScale) {
    if (!origin || pixelScale <= 1) return origin;
    std::string_view name = origin->Name();
    if (!name.ends_with(kBaseScale)) return origin;
    name.remove_suffix(kBaseScale.size());
    std::shared_ptr<Asset> variant = AppropriateResource<Asset>(name, folder, pixelScale);
    return variant ? variant : origin;
}

template std::shared_ptr<Texture> AppropriateResource(std::string_view, std::string_view, float);
template std::shared_ptr<Material> AppropriateResource(std::string_view, std::string_view, float);
template std::shared_ptr<Texture> AppropriateResource(const std::shared_ptr<Texture>&, std::string_view, float);
template std::shared_ptr<Material> AppropriateResource(const std::shared_ptr<Material>&, std::string_view, float);

float VariantScale(std::string_view name) {
    const std::size_t mark = name.rfind('@');
    if (mark == name.npos) return 1;
    const std::string_view digits = name.substr(mark + 1);
    float scale = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), scale);
    return error == std::errc() && end == digits.data() + digits.size() && scale > 0 ? scale : 1;
}

}  // namespace Tovu::Interface
