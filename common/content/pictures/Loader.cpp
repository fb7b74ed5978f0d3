/*
 * Picks the file of a picture that suits a size and gets its texture from the data provider. Load
 * notes the request, and the provider's callbacks count only while they match it. An answer ends
 * in PictureLoaded, while a missing texture or a passed time limit ends in LoadingFailed. Textures
 * taken over are listed until they go back, and the list holds only those of the current provider.
 */
#include "common/content/pictures/Loader.h"

#include <algorithm>

#include "common/content/media/PictureProvider.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Material.h"

namespace Tovu::Interface::Media {

using Service::Media::IMediaDataProvider;
using Service::Media::LoadingArgs;

namespace {

double Now() {
    return Engine::Global<Engine::Clock>().RealTime();
}

}  // namespace

const Loader::MediaFile* Loader::AppropriateMediaFile(const Picture& media, Vector2 size) {
    if (!media.Content || !media.Content->Thumbnails) return nullptr;
    // Multiplied as long long, since the product of two large sides may not fit into an int.
    const auto area = [](const MediaFile& file) { return static_cast<long long>(file.Width) * file.Height; };
    const MediaFile* largest = nullptr;
    const MediaFile* covering = nullptr;
    for (const MediaFile& file : *media.Content->Thumbnails) {
        if (!largest || area(file) >= area(*largest)) largest = &file;
        const bool covers = file.Width >= static_cast<int>(size.x) && file.Height >= static_cast<int>(size.y);
        // With files of 100x100, 400x300 and 800x600, a size of 300x300 takes 400x300, 1000x1000
        // takes the largest, and an empty size takes 100x100, as every file covers it.
        if (covers && (!covering || area(file) < area(*covering))) covering = &file;
    }
    return covering ? covering : largest;
}

void Loader::Init(const Picture& media, IMediaDataProvider* mediaDataProvider) {
    // Must run before dataProvider_ changes, because the listed textures go back through the old
    // provider.
    UnloadAll();
    request_.reset();
    dataProvider_ = mediaDataProvider;
    media_ = media;
    remoteLoadingArgs_ = std::make_shared<LoadingArgs>(LoadingArgs{
        .Completion =
            [self = Engine::Ref(this), from = mediaDataProvider](const MediaFile& file, const TexturePtr& texture) {
                if (self) {
                    self->OnRemoteLoaded(file, texture, *from);
                } else if (texture) {
                    from->Unload(texture);
                }
            },
        .Assurance = [self = Engine::Ref(this)](const MediaFile& file) { return self && self->IsFileRequired(file); },
        .LoadingStarted =
            [self = Engine::Ref(this)](const MediaFile& file) {
                // The limit counts from the real start, so time spent waiting in the provider's
                // queue does not make a load fail.
                if (self && self->IsFileRequired(file)) self->request_->startTime = Now();
            },
    });
}

void Loader::Load(Vector2 size) {
    if (!media_) return;
    const MediaFile* file = AppropriateMediaFile(*media_, size);
    if (!file || !dataProvider_) return Fail();
    // Set before the provider is asked, because the callbacks check it and may come before
    // LoadTexture returns. A second Load replaces the first request.
    request_ = Request{*file};
    dataProvider_->LoadTexture(request_->file, media_->Content->SourceUrl, remoteLoadingArgs_);
}

void Loader::LoadDummy(Vector2 size) {
    const std::string path = Service::Gallery::DummyPicturePath(std::max(size.x, size.y));
    // The placeholder is not put on the list, so a later Unload of it does nothing.
    PictureLoaded(ImageMaterial(), Engine::Global<Engine::Assets>().FindTexture(path));
}

const MaterialPtr& Loader::ImageMaterial() {
    if (!imageMaterial) imageMaterial = std::make_shared<Material>("Sprite");
    return imageMaterial;
}

void Loader::OnRemoteLoaded(const MediaFile& file, const TexturePtr& texture, IMediaDataProvider& from) {
    // An answer for a replaced request or from a former provider goes straight back and raises no
    // event.
    if (!IsFileRequired(file) || &from != dataProvider_) {
        if (texture) from.Unload(texture);
        return;
    }
    if (!texture) return Fail();
    loadedRemoteTextures_.push_back(texture);
    // Cleared before the event, because a listener may call Load from inside it, and a later reset
    // would wipe out that new request.
    request_.reset();
    PictureLoaded(ImageMaterial(), texture);
}

void Loader::Fail() {
    request_.reset();
    LoadingFailed();
}

void Loader::OnUpdate() {
    if (!request_ || request_->startTime == 0) return;
    // With a limit of 4, a load that started at second 10 fails at the first update after second
    // 14.
    if (Now() - request_->startTime > static_cast<double>(loadingLimit)) Fail();
}

void Loader::Unload(const TexturePtr& texture) {
    const auto found = std::ranges::find(loadedRemoteTextures_, texture);
    if (found == loadedRemoteTextures_.end()) return;
    // Removes one entry only: a texture handed out twice has two entries and must be given back
    // twice.
    loadedRemoteTextures_.erase(found);
    dataProvider_->Unload(texture);
}

void Loader::UnloadAll() {
    for (const TexturePtr& texture : std::exchange(loadedRemoteTextures_, {})) dataProvider_->Unload(texture);
}

bool Loader::CanFastLoad(Vector2 size) const {
    const MediaFile* file = media_ ? AppropriateMediaFile(*media_, size) : nullptr;
    return file && dataProvider_ && dataProvider_->CanFastLoad(*file, media_->Content->SourceUrl);
}

}  // namespace Tovu::Interface::Media
