/*
 * Finds pictures by path, decodes them once and shares the textures, and keeps a register of
 * materials that code puts in. The content of a picture goes from Files through DecodeImage and
 * the recolouring of its invisible pixels into a Texture, which then stays in the map. Nothing
 * here takes an entry out again, so a texture lives at least as long as the Assets object.
 */
#include "engine/render/Assets.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace Engine {
namespace {

std::string LastPart(std::string_view path) {
    // Without a slash rfind() gives npos, and npos + 1 wraps to 0: the whole path is the name.
    return std::string(path.substr(path.rfind('/') + 1));
}

// Pixels without coverage take the colour of their neighbours. Between two pixels the graphics side mixes both colours,
// and most programs save the invisible ones as black: white icons would get a dark rim.
void ColorInvisiblePixels(Image& image) {
    if (image.channels != 4) return;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            // Written are pixels with alpha 0, read are those with another alpha, and alpha itself
            // stays. So the picture can be changed in place, and a colour filled in here does not
            // spread further.
            if (image.At(x, y)[3] != 0) continue;
            int sum[3] = {};
            int count = 0;
            for (int v = std::max(y - 1, 0); v <= std::min(y + 1, image.height - 1); ++v) {
                for (int u = std::max(x - 1, 0); u <= std::min(x + 1, image.width - 1); ++u) {
                    const std::uint8_t* neighbor = image.At(u, v);
                    if (neighbor[3] == 0) continue;
                    for (int c = 0; c < 3; ++c) sum[c] += neighbor[c];
                    ++count;
                }
            }
            std::uint8_t* pixel = image.pixels.data() + (image.At(x, y) - image.pixels.data());
            // A pixel without a visible neighbour has a count of 0: the loop ends at once, which
            // keeps its colour and avoids a division by zero.
            for (int c = 0; count > 0 && c < 3; ++c) pixel[c] = static_cast<std::uint8_t>(sum[c] / count);
        }
    }
}

}  // namespace

std::shared_ptr<Texture> Assets::FindTexture(std::string_view path) {
    const auto known = textures_.find(path);
    if (known != textures_.end()) return known->second;
    const std::string* file = Global<Resources>().Find(path, "png jpg jpeg");
    // A missing path is not remembered, so a later call searches again. A file that cannot be
    // decoded is remembered as null below, and its error is logged once.
    if (!file) return nullptr;
    std::shared_ptr<Texture> texture;
    if (auto image = DecodeImage(Files::Read(*file).value_or(""))) {
        ColorInvisiblePixels(*image);
        texture = std::make_shared<Texture>(std::move(*image));
        texture->SetName(LastPart(path));
    } else {
        Log::Error("Assets.FindTexture: " + *file + " is no whole picture");
    }
    return textures_.emplace(path, std::move(texture)).first->second;
}

std::shared_ptr<Material> Assets::FindMaterial(std::string_view path) const {
    const auto found = materials_.find(path);
    return found == materials_.end() ? nullptr : found->second;
}

void Assets::AddMaterial(std::string path, std::shared_ptr<Material> material) {
    // The name has to be taken before the path is moved into the map.
    material->SetName(LastPart(path));
    materials_.insert_or_assign(std::move(path), std::move(material));
}

std::shared_ptr<Texture> Assets::White() {
    if (!white_) white_ = std::make_shared<Texture>(Image{1, 1, 4, {255, 255, 255, 255}});
    return white_;
}

}  // namespace Engine
