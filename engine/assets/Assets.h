#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/Loading.h"
#include "engine/base/Event.h"

namespace Engine {

// A PNG or JPEG file's content with all mip levels, on any thread; null for anything else.
std::shared_ptr<Texture> DecodeTexture(std::string_view content);

// What ships with the application, by path without extension, "Textures/Interface/clock@2": Global<Assets>().
class Assets {
public:
    ~Assets();

    // Pictures of the interface. Each is found once and remembered. A path that is not there gives null without a word,
    // and quickly: names are guessed a lot.
    std::shared_ptr<Texture> FindTexture(std::string_view path);

    // Large things, read on another thread: a Texture (with all its mip levels), a Mesh, a ResourceArchive, or the
    // bytes of any file as a const std::string. A path that begins with a slash is a file's own. The same path gives
    // the same asset as long as anybody holds it. One that can't be read is told once in the log, and is null.
    template <class T>
    Loading<T> Load(const std::string& path);

    // A picture that comes from no file: another thread calls this.
    Loading<Texture> Draw(std::function<std::shared_ptr<Texture>()> draw);

private:
    struct Deliveries;
    struct Known {
        std::weak_ptr<void> loading;
        std::weak_ptr<void> asset;
    };
    // Does the first on another thread, and the second between two frames.
    void Run(std::function<std::function<void()>()> work);

    std::map<std::string, std::shared_ptr<Texture>, std::less<>> textures_;
    std::map<std::string, Known, std::less<>> loaded_;
    std::shared_ptr<Deliveries> deliveries_;
    Subscription frame_;
};

}  // namespace Engine
