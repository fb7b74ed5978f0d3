#pragma once

#include <functional>
#include <memory>
#include <string>

#include "common/services/media/MediaItem.h"
#include "engine/Engine.h"

namespace Tovu::Service::Media {

using TexturePtr = std::shared_ptr<Engine::Texture>;

// What becomes of one request. Each may be missing.
struct LoadingArgs {
    // Null for a picture that cannot be had.
    std::function<void(const MediaFile& media, const TexturePtr& texture)> Completion;
    // Asked when the file's turn has come; false drops the request without a word.
    std::function<bool(const MediaFile& media)> Assurance;
    std::function<void(const MediaFile& media)> LoadingStarted;
};
// The same request with the same arguments waits once, however often it is made.
using LoadingArgsPtr = std::shared_ptr<const LoadingArgs>;

// Pictures of the maker's media service, from this device or else from the server; a service of the locator:
//
//   args_ = std::make_shared<LoadingArgs>([self = Ref(this)](const auto& media, const auto& texture) { ... });
//   provider.LoadTexture(file, content.SourceUrl, args_);
//   ...
//   provider.Unload(texture);
//
// Completions may run before the call returns. Whoever gets a texture gives it back once.
class IMediaDataProvider {
public:
    virtual ~IMediaDataProvider() = default;

    // Files that nobody has read for so many days are deleted.
    virtual int ExpiredDaysLimit() const = 0;
    virtual std::string DataFolderPath() const = 0;
    virtual void ClearOldData() = 0;

    // The source is the content's: the address of the file without its name.
    virtual void LoadTexture(const MediaFile& media, const std::string& sourceUrl, bool localOnly,
                             LoadingArgsPtr args) = 0;
    void LoadTexture(const MediaFile& media, const std::string& sourceUrl, LoadingArgsPtr args) {
        LoadTexture(media, sourceUrl, false, std::move(args));
    }
    virtual void Unload(const TexturePtr& texture) = 0;
    // Whether a request would be answered at once.
    virtual bool CanFastLoad(const MediaFile& media, const std::string& sourceUrl) const = 0;
};

}  // namespace Tovu::Service::Media
