#pragma once

#include <optional>
#include <vector>

#include "common/content/media/IMediaDataProvider.h"
#include "common/content/pictures/Scaler.h"
#include "engine/base/Event.h"

namespace Tovu::Service::Media {

// Finds the textures of one picture of the media service; on the object of a MediaPicture. Sizes are in pixels.
class ILoader {
public:
    using Picture = MediaItem<ImageContent>;
    using MaterialPtr = std::shared_ptr<Engine::Material>;

    virtual ~ILoader() = default;

    // May come before the question returns.
    Engine::Event<const MaterialPtr&, const TexturePtr&> PictureLoaded;
    Engine::Event<> LoadingFailed;

    // Without a provider every load fails.
    virtual void Init(const Picture& media, IMediaDataProvider* mediaDataProvider) = 0;
    virtual void Load(Engine::Vector2 size) = 0;
    // A placeholder.
    virtual void LoadDummy(Engine::Vector2 size) = 0;
    // Nobody sees the texture any more.
    virtual void Unload(const TexturePtr& texture) = 0;
    // Whether a load would be answered at once.
    virtual bool CanFastLoad(Engine::Vector2 size) const = 0;
};

}  // namespace Tovu::Service::Media

namespace Tovu::Interface::Media {

// Asks a media data provider. It waits for one file at a time; what comes too late goes back.
class Loader : public Engine::Component, public Service::Media::ILoader {
public:
    using MediaFile = Service::Media::MediaFile;

    MaterialPtr imageMaterial;  // null for the one that draws plain pictures
    float loadingLimit = 4;     // seconds

    // The smallest one that covers the size, or else the largest. Null for a picture without files.
    static const MediaFile* AppropriateMediaFile(const Picture& media, Vector2 size);

    void Init(const Picture& media, Service::Media::IMediaDataProvider* mediaDataProvider) override;
    void Load(Vector2 size) override;
    void LoadDummy(Vector2 size) override;
    void Unload(const TexturePtr& texture) override;
    bool CanFastLoad(Vector2 size) const override;

    void OnUpdate() override;
    void OnDestroy() override { UnloadAll(); }

private:
    struct Request {
        MediaFile file;
        double startTime = 0;  // 0 while it waits for its turn
    };
    bool IsFileRequired(const MediaFile& file) const { return request_ && request_->file == file; }
    void OnRemoteLoaded(const MediaFile& file, const TexturePtr& texture, Service::Media::IMediaDataProvider& from);
    void Fail();
    const MaterialPtr& ImageMaterial();
    void UnloadAll();

    Service::Media::IMediaDataProvider* dataProvider_ = nullptr;
    std::optional<Picture> media_;
    Service::Media::LoadingArgsPtr remoteLoadingArgs_;
    std::vector<TexturePtr> loadedRemoteTextures_;  // one entry for each time that it was handed out
    std::optional<Request> request_;
};

}  // namespace Tovu::Interface::Media
