/*
 * Turns files into textures, meshes, archives or bytes and shares each result among those who ask
 * for the same path. FindTexture decodes at once and keeps its textures, while Load and Draw pass
 * through Run to the thread pool and come back when a frame begins. For Load only weak pointers
 * are kept, so an asset goes with its last user. textures_ and loaded_ have no lock and belong to
 * the main thread; finished work crosses over in Deliveries, under its mutex.
 */
#include "engine/assets/Assets.h"

#include <algorithm>
#include <mutex>

#include "engine/assets/MeshFile.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Files.h"
#include "engine/files/ResourceArchive.h"
#include "engine/files/Resources.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// Without a slash, npos + 1 wraps to 0 and the whole path is returned.
std::string LastPart(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

// Pixels without coverage take the colour of their neighbours. Between two pixels the graphics side mixes both colours,
// and most programs save the invisible ones as black: white icons would get a dark rim.
void ColorInvisiblePixels(Image& image) {
    if (image.channels != 4) return;
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            if (image.At(x, y)[3] != 0) continue;
            int sum[3] = {};
            int count = 0;
            for (int v = std::max(y - 1, 0); v <= std::min(y + 1, image.height - 1); ++v) {
                for (int u = std::max(x - 1, 0); u <= std::min(x + 1, image.width - 1); ++u) {
                    const std::uint8_t* neighbor = image.At(u, v);
                    // Pixels coloured here keep their zero alpha, so they are skipped as
                    // neighbours and the result does not depend on the order of the loops.
                    if (neighbor[3] == 0) continue;
                    for (int c = 0; c < 3; ++c) sum[c] += neighbor[c];
                    ++count;
                }
            }
            std::uint8_t* pixel = image.pixels.data() + (image.At(x, y) - image.pixels.data());
            // The mean of the visible neighbours: reds of 200 and 100 give 150. With none around,
            // the pixel stays as it is, and nothing is divided by 0.
            for (int c = 0; count > 0 && c < 3; ++c) pixel[c] = static_cast<std::uint8_t>(sum[c] / count);
        }
    }
}

// How each kind of asset comes out of a file.
template <class T>
struct Kind;

template <>
struct Kind<Texture> {
    // Begins the key in loaded_. Known holds void pointers, so a path asked for as two kinds needs
    // two entries, or one would be cast to the wrong type.
    static constexpr const char* name = "texture ";
    static constexpr const char* extensions = "png jpg jpeg";
    static std::shared_ptr<Texture> Make(const std::string& content, const std::string& file) {
        auto texture = DecodeTexture(content);
        // "/Planets/Earth.png" gives "Earth".
        if (texture) texture->SetName(LastPart(file.substr(0, file.rfind('.'))));
        return texture;
    }
};

template <>
struct Kind<Mesh> {
    static constexpr const char* name = "mesh ";
    static constexpr const char* extensions = "mesh";
    static std::shared_ptr<Mesh> Make(const std::string& content, const std::string&) { return DecodeMesh(content); }
};

template <>
struct Kind<const ResourceArchive> {
    static constexpr const char* name = "archive ";
    static constexpr const char* extensions = "";
    static std::shared_ptr<const ResourceArchive> Make(const std::string& content, const std::string&) {
        return ResourceArchive::Open(content);
    }
};

template <>
struct Kind<const std::string> {
    static constexpr const char* name = "bytes ";
    static constexpr const char* extensions = "";
    static std::shared_ptr<const std::string> Make(std::string content, const std::string&) {
        return std::make_shared<const std::string>(std::move(content));
    }
};

}  // namespace

std::shared_ptr<Texture> DecodeTexture(std::string_view content) {
    auto image = DecodeImage(content, 0, true);
    if (!image) return nullptr;
    ColorInvisiblePixels(*image);
    auto texture = std::make_shared<Texture>(*std::move(image), true);
    texture->SetFilter(TextureFilter::Trilinear);
    // Owns a copy of the packed bytes, as content is only a view and this function may be called
    // long after it is gone. From them the same texture can be decoded again.
    texture->GiveAwayPixels([packed = std::string(content)] { return DecodeTexture(packed); });
    return texture;
}

std::shared_ptr<Texture> Assets::FindTexture(std::string_view path) {
    const auto known = textures_.find(path);
    if (known != textures_.end()) return known->second;
    const std::string* file = Global<Resources>().Find(path, "png jpg jpeg");
    if (!file) return nullptr;
    std::shared_ptr<Texture> texture;
    if (auto image = DecodeImage(Files::Read(*file).value_or(""))) {
        ColorInvisiblePixels(*image);
        texture = std::make_shared<Texture>(std::move(*image));
        texture->SetName(LastPart(path));
    } else {
        Log::Error("Assets.FindTexture: " + *file + " is no whole picture");
    }
    // A broken picture is remembered as null, so its error is logged once. A path that was not
    // found is not remembered.
    return textures_.emplace(path, std::move(texture)).first->second;
}

// Finished work on its way to the main thread. Each worker shares ownership, so it can still put
// its result here after Assets is gone.
struct Assets::Deliveries {
    std::mutex mutex;
    std::vector<std::function<void()>> ready;
};

Assets::~Assets() = default;

// For the main thread, since deliveries_ and frame_ are set up by the first call without a lock.
void Assets::Run(std::function<std::function<void()>()> work) {
    if (!deliveries_) {
        deliveries_ = std::make_shared<Deliveries>();
        frame_ = Global<Scene>().FrameBegins.Subscribe([this] {
            std::vector<std::function<void()>> ready;
            {
                // Held only for the swap: a delivery may start another Load, and workers can add
                // results meanwhile.
                const std::lock_guard lock(deliveries_->mutex);
                ready.swap(deliveries_->ready);
            }
            for (const auto& deliver : ready) Log::Guard("Assets.Load", deliver);
        });
    }
    Global<ThreadPool>().Run([work = std::move(work), deliveries = deliveries_] {
        // Before the lock, so slow reading and decoding run side by side.
        std::function<void()> deliver = work();
        const std::lock_guard lock(deliveries->mutex);
        deliveries->ready.push_back(std::move(deliver));
    });
}

template <class T>
Loading<T> Assets::Load(const std::string& path) {
    // Entries are never removed, and a map keeps its elements in place when it grows, so the
    // reference can wait in the functions below. Only the delivery uses it, on the main thread.
    Known& known = loaded_[std::string(Kind<T>::name) + path];
    // While the first request is still running, later ones join its state instead of reading the
    // file again.
    if (const auto state = std::static_pointer_cast<typename Loading<T>::State>(known.loading.lock()))
        return Loading<T>(state);
    if (const auto asset = std::static_pointer_cast<T>(known.asset.lock())) return Loading<T>(asset);

    const std::string* shipped = path.starts_with('/') ? &path : Global<Resources>().Find(path, Kind<T>::extensions);
    if (!shipped) {
        Log::Error("Assets.Load: there is no " + path);
        return Loading<T>();
    }
    const auto state = std::make_shared<typename Loading<T>::State>();
    known = {state, {}};
    Run([state, file = *shipped, &known] {
        std::shared_ptr<T> asset;
        if (auto content = Files::Read(file)) asset = Kind<T>::Make(*std::move(content), file);
        return [state, asset, file, &known] {
            if (!asset) Log::Error("Assets.Load: cannot read " + file);
            // A weak pointer to void can't take a pointer to const, so const is cast away here;
            // Load puts it back with its own cast.
            known.asset = std::const_pointer_cast<std::remove_const_t<T>>(asset);
            state->Finish(asset);
        };
    });
    return Loading<T>(state);
}

Loading<Texture> Assets::Draw(std::function<std::shared_ptr<Texture>()> draw) {
    const auto state = std::make_shared<Loading<Texture>::State>();
    // draw() runs while the inner function is being built, so on the worker; only Finish waits for
    // the frame. There is no key, so each call draws anew.
    Run([state, draw = std::move(draw)] { return [state, drawn = draw()] { state->Finish(drawn); }; });
    return Loading<Texture>(state);
}

// The body of Load is visible only here, so another type needs its Kind above and a line below.
template Loading<Texture> Assets::Load(const std::string&);
template Loading<Mesh> Assets::Load(const std::string&);
template Loading<const ResourceArchive> Assets::Load(const std::string&);
template Loading<const std::string> Assets::Load(const std::string&);

}  // namespace Engine
