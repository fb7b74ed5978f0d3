#include "common/services/server/TextureLoader.h"

#include <algorithm>
#include <atomic>
#include <optional>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/net/Address.h"
#include "engine/net/HttpClient.h"
#include "engine/render/Image.h"

namespace Tovu {
namespace {

using Engine::Global;
using Engine::HttpAnswer;
using Engine::Image;
using Engine::Texture;

struct Decoding {
    std::string bytes;
    int enough = 0;
    std::string name;  // of a picture in an archive
    TextureLoader::Archive archive;
    std::optional<Image> image;
    std::atomic<bool> isDone = false;
};

// On a thread of the pool: large pictures take longer than a frame. However a picture fills the screen, its shorter
// side needs no more pixels than the longer one of the screen.
std::shared_ptr<Decoding> Start(std::string bytes, int enough, void (*decode)(Decoding&), std::string name = {}) {
    const auto& screen = Global<Engine::Screen>();
    const int most = std::max(screen.Width(), screen.Height());
    const auto decoding = std::make_shared<Decoding>();
    decoding->bytes = std::move(bytes);
    decoding->enough = enough > 0 ? std::min(enough, most) : most;
    decoding->name = std::move(name);
    Global<Engine::ThreadPool>().Run([decoding, decode] {
        Engine::Log::Guard("TextureLoader", [&] { decode(*decoding); });
        decoding->isDone = true;
    });
    return decoding;
}

std::shared_ptr<Texture> ToTexture(std::optional<Image> image) {
    return image ? std::make_shared<Texture>(*std::move(image)) : nullptr;
}

bool IsFileAddress(const std::string& path) {
    return path.starts_with("file:") || path.starts_with("jar:file:");
}

}  // namespace

void TextureLoader::LoadTextureDirect(const std::string& address, Complete complete) {
    if (auto* loader = Instance()) loader->StartRoutine(loader->Load(address, std::move(complete), 0));
}

void TextureLoader::LoadTexture(const std::string& path, Complete complete, int enough) {
    if (!IsFileAddress(path) && !Engine::Files::Exists(path)) return complete(nullptr);
    const std::string address = Engine::Address::AddFileScheme(path);
    if (auto* loader = Instance()) loader->StartRoutine(loader->Load(address, std::move(complete), enough));
}

void TextureLoader::LoadTextureFromBundle(const std::string& path, const std::string& name, CompleteBundle complete) {
    if (!IsFileAddress(path) && !Engine::Files::Exists(path)) return complete(nullptr, nullptr);
    auto* loader = Instance();
    const std::string address = Engine::Address::AddFileScheme(path);
    if (loader) loader->StartRoutine(loader->LoadFromBundle(address, name, std::move(complete)));
}

Engine::Routine TextureLoader::Load(std::string address, Complete complete, int enough) {
    const Engine::HttpTransfer transfer = Global<Engine::HttpClient>().Send({.address = std::move(address)});
    co_await Engine::Until([&] { return transfer.IsDone(); });
    if (transfer.Answer().HasFailed()) {
        complete(nullptr);
        co_return;
    }
    const auto decoding =
        Start(transfer.Answer().body, enough, [](Decoding& d) { d.image = Engine::DecodeImage(d.bytes, d.enough); });
    co_await Engine::Until([&] { return decoding->isDone.load(); });
    complete(ToTexture(std::move(decoding->image)));
}

Engine::Routine TextureLoader::LoadFromBundle(std::string address, std::string name, CompleteBundle complete) {
    const Engine::HttpTransfer transfer = Global<Engine::HttpClient>().Send({.address = std::move(address)});
    co_await Engine::Until([&] { return transfer.IsDone(); });
    if (transfer.Answer().HasFailed()) {
        complete(nullptr, nullptr);
        co_return;
    }
    const auto decoding = Start(
        transfer.Answer().body, 0,
        [](Decoding& d) {
            d.archive = Engine::ResourceArchive::Open(d.bytes);
            const std::string* picture = d.archive ? d.archive->Find(d.name) : nullptr;
            if (picture) d.image = Engine::DecodeImage(*picture, d.enough);
        },
        std::move(name));
    co_await Engine::Until([&] { return decoding->isDone.load(); });
    complete(ToTexture(std::move(decoding->image)), std::move(decoding->archive));
}

std::shared_ptr<Texture> TextureLoader::LoadMipMapedTexture(const std::string& pathPrefix) {
    std::vector<Image> images;
    while (true) {
        const auto bytes = Global<Engine::Resources>().Read(pathPrefix + std::to_string(images.size()), "png jpg");
        std::optional<Image> image = bytes ? Engine::DecodeImage(*bytes) : std::nullopt;
        if (!image) break;
        images.push_back(*std::move(image));
    }
    if (images.empty()) return nullptr;
    const auto texture =
        std::make_shared<Texture>(images.back().width, images.back().height, Engine::PixelFormat::Rgba32, true);
    for (std::size_t level = 0; level < images.size(); ++level) {
        const Image& image = images[images.size() - 1 - level];
        std::vector<std::uint8_t> pixels;
        const auto channels = static_cast<std::size_t>(image.channels);
        for (std::size_t i = 0; i < image.pixels.size(); i += channels) {
            for (std::size_t c = 0; c < 4; ++c) pixels.push_back(c < channels ? image.pixels[i + c] : 255);
        }
        if (static_cast<int>(level) < texture->MipLevels()) texture->SetPixels(pixels, static_cast<int>(level));
    }
    texture->SetFilter(Engine::TextureFilter::Trilinear);
    return texture;
}

}  // namespace Tovu
