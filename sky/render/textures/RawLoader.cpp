/*
 * Turns texture files into textures, one at a time. Load notes the handler in requests_ and the
 * item in queue_; StartNext moves an item into current_ and has impl_ read it, OnData makes the
 * texture and has it filled, and OnTexture hands it over and starts the next. Callbacks of impl_
 * may come from any thread, so they change no member themselves but go through the Dispatcher. The
 * implementation for plain and packaged files follows below.
 */
#include "sky/render/textures/RawLoader.h"

#include <fstream>
#include <set>
#include <sstream>
#include <string_view>

#include "common/foundation/startup/Dispatcher.h"
#include "common/services/server/Zip.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Files.h"
#include "engine/render/Graphics.h"
#include "sky/render/textures/DDSImage.h"
#include "sky/render/textures/PVRImage.h"

namespace Tovu::Sky {

using Engine::PixelFormat;
using Engine::Texture;
using ManagedLoader::TextureLevel;

namespace {

// Tests the size and not the pixels, since a level may come without pixels that LoadTexture finds
// by itself.
std::shared_ptr<Texture> MakeTexture(const TextureLevel& level, bool hasMipLevels) {
    if (level.width <= 0 || level.height <= 0) return nullptr;
    auto texture = std::make_shared<Texture>(level.width, level.height, level.format, hasMipLevels);
    texture->SetWrap(Engine::TextureWrap::RepeatAcross);
    return texture;
}

template <class Reader>
TextureLevel ReadLevel(std::istream&& file, int size) {
    Reader reader;
    // Parse has to come first: ReadDataLevel skips onward from where it leaves the stream.
    reader.Parse(file);
    return reader.ReadDataLevel(file, size);
}

constexpr std::string_view kPackage = "jar:file://";

// "jar:file:///app.zip!/Levels/Moon.pvr": a file in the package of the application.
std::istringstream OpenPackaged(const std::string& path) {
    // In the example the mark is at 19, so the archive is "/app.zip", and the entry starts at 21,
    // behind the slash: "Levels/Moon.pvr".
    const std::size_t mark = std::min(path.find('!'), path.size() - 1);
    std::optional<std::string> content;
    Engine::Log::Guard("RawLoader.Load", [&] {
        content = Zip::ReadFile(path.substr(kPackage.size(), mark - kPackage.size()), path.substr(mark + 2));
        if (!content) Engine::Log::Info("zEntry not found");
    });
    return std::istringstream(content.value_or(""));
}

// What the device reads as it is.
std::set<PixelFormat> KnownFormats() {
    std::set<PixelFormat> known;
    // A format numbered behind PvrtcRgba4 is not asked about, and so gets unpacked by Read.
    for (int i = 0; i <= static_cast<int>(PixelFormat::PvrtcRgba4); ++i) {
        const auto format = static_cast<PixelFormat>(i);
        if (Engine::Graphics::Supports(format)) known.insert(format);
    }
    return known;
}

TextureLevel Read(const TextureLoadItem& item, const std::set<PixelFormat>& known) {
    const std::string dds = item.filePath + ".dds";
    const std::string pvr = item.filePath + ".pvr";
    TextureLevel level;
    if (Engine::Files::Exists(dds)) {
        level = ReadLevel<ManagedLoader::DDSImage>(std::ifstream(dds, std::ios::binary), item.desiredSize);
    } else if (Engine::Files::Exists(pvr)) {
        level = ReadLevel<ManagedLoader::PVRImage>(std::ifstream(pvr, std::ios::binary), item.desiredSize);
    } else if (pvr.starts_with(kPackage)) {
        level = ReadLevel<ManagedLoader::PVRImage>(OpenPackaged(pvr), item.desiredSize);
    } else {
        Engine::Log::Error("File not found: " + item.filePath);
        return {};
    }
    if (level && !known.contains(level.format)) {
        auto image = Engine::Decode(level.format, level.width, level.height, level.pixels);
        if (image) level = {image->width, image->height, PixelFormat::Rgba32, std::move(image->pixels)};
        // Pixels that the device cannot show are worth nothing, so the level becomes an unreadable
        // one.
        if (!image) level = {};
    }
    if (!level) Engine::Log::Error("RawLoader.Load: cannot read " + item.ToString());
    return level;
}

}  // namespace

// --- The queue

void RawLoader::Load(const TextureLoadItem& item, Handler handler) {
    if (!requests_.emplace(item, std::move(handler)).second) return;
    queue_.push_back(item);
    StartNext();
}

void RawLoader::StartNext() {
    while (!current_ && !queue_.empty()) {
        const TextureLoadItem item = std::move(queue_.front());
        queue_.pop_front();
        // Unload erases the request but leaves the item in the queue. An item loaded, unloaded and
        // loaded again waits twice: the first turn uses up the request, the second is passed over
        // here.
        if (!requests_.contains(item)) continue;
        current_ = item;
        impl_->LoadTextureData(item, [self = Engine::Ref<RawLoader>(this)](TextureLevel level) {
            Dispatcher::Add([self, level = std::move(level)]() mutable {
                if (self) self->OnData(std::move(level));
            });
        });
    }
}

void RawLoader::OnData(TextureLevel level) {
    // Unloaded while it was being read: no texture is made, and the queue goes on.
    if (!current_ || !requests_.contains(*current_)) {
        current_.reset();
        return StartNext();
    }
    // Has to precede the move of the level. An unreadable file gives null, which goes the same
    // way, so that its handler hears of it.
    const TexturePtr texture = MakeTexture(level, hasMipLevels_);
    impl_->LoadTexture(texture, std::move(level), [self = Engine::Ref<RawLoader>(this), texture] {
        Dispatcher::Add([self, texture] {
            if (self) self->OnTexture(texture);
        });
    });
}

void RawLoader::OnTexture(const TexturePtr& texture) {
    // current_ is empty and the request gone before the handler runs, so the handler may call
    // Load, even for the same item.
    const TextureLoadItem item = *std::exchange(current_, std::nullopt);
    if (auto request = requests_.extract(item)) {
        Engine::Log::Guard("RawLoader.Load", [&] { request.mapped()(item, texture); });
    }
    StartNext();
}

RawLoader::TexturePtr RawLoader::LoadTextureSynch(const TextureLoadItem& item, bool hasMipLevels) {
    TextureLevel level = impl_->LoadTextureDataSynch(item);
    const TexturePtr texture = MakeTexture(level, hasMipLevels);
    if (texture) impl_->LoadTexture(texture, std::move(level), [] {});
    return texture;
}

// --- Files

bool RawLoaderImpl::FileExists(const std::string& path) const {
    return path.starts_with(kPackage) || Engine::Files::Exists(path);
}

void RawLoaderImpl::LoadTextureData(const TextureLoadItem& item, std::function<void(TextureLevel)> loaded) {
    // The formats are asked for on the caller's thread, and the worker gets its own copy.
    Engine::Global<Engine::ThreadPool>().Run([item, loaded, known = KnownFormats()] {
        TextureLevel level;
        Engine::Log::Guard("RawLoader.Load", [&] { level = Read(item, known); });
        // Stands outside the guard, with a level that starts empty: without this call current_
        // would stay set and the queue stand still.
        loaded(std::move(level));
    });
}

TextureLevel RawLoaderImpl::LoadTextureDataSynch(const TextureLoadItem& item) {
    return Read(item, KnownFormats());
}

void RawLoaderImpl::LoadTexture(const std::shared_ptr<Texture>& texture, TextureLevel level,
                                std::function<void()> filled) {
    if (texture) {
        texture->SetPixels(level.pixels);
        texture->ComputeMipLevels();
    }
    filled();
}

}  // namespace Tovu::Sky
