/*
 * Works through a queue of picture types, one load at a time. What the loader delivers goes to the
 * animator, and then the next type is asked for; textures that the animator has hidden go back to
 * the loader. Initialize and changes of the view's size also push the queue on, since a type may
 * be waiting for either. Once the queue is empty, a new size can still load a better file.
 */
#include "common/content/pictures/MediaPicture.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"

namespace Tovu::Interface::Media {

// Also before the object is active, so that a row can be filled while it is built.
void MediaPicture::Connect() {
    // Initialize and OnCreate both come here, in either order; a set loader marks the work as
    // done, so nothing is subscribed twice.
    if (loader_) return;
    loader_ = Object().Get<Service::Media::ILoader>();
    animator_ = Object().Get<IAnimator>();
    subscriptions_.push_back(
        animator_->PictureHid.Subscribe([this](const auto& texture) { loader_->Unload(texture); }));
    subscriptions_.push_back(animator_->PictureReady.Subscribe([this](const auto& texture) { ImageReady(texture); }));
    subscriptions_.push_back(animator_->ViewSizeChanged.Subscribe([this](Vector2 size) {
        viewSize_ = size;
        ContinueLoading();
    }));
    subscriptions_.push_back(loader_->PictureLoaded.Subscribe([this](const auto& material, const auto& texture) {
        // Reset first, or ContinueLoading would return at once and the queue would stand still.
        downloading_ = false;
        animator_->Animate(material, texture, fastLoad_);
        ContinueLoading();
    }));
    subscriptions_.push_back(loader_->LoadingFailed.Subscribe([this] {
        downloading_ = false;
        // The remaining types are dropped, but with autoResize a later change of size can still
        // start a load.
        picturesQueue_.clear();
    }));
    picturesQueue_.assign(order.begin(), order.end());
}

void MediaPicture::OnCreate() {
    Connect();
}

void MediaPicture::OnStart() {
    // Only a placeholder can be shown without media. If Initialize has already taken it from the
    // queue, the view must not be reset again.
    if (picturesQueue_.empty() || picturesQueue_.front() != PictureType::Dummy) return;
    animator_->ResetView();
    ContinueLoading();
}

void MediaPicture::Initialize(const Picture& media, Service::Media::IMediaDataProvider* mediaDataProvider) {
    Connect();
    remoteLoadSize_ = {};
    loader_->Init(media, mediaDataProvider);
    // The first call keeps the queue as it is, as OnStart may already have shown the placeholder.
    // Later calls start the whole order again.
    if (isBound_) {
        picturesQueue_.assign(order.begin(), order.end());
        animator_->ResetView();
        downloading_ = false;
    }
    isBound_ = true;
    ContinueLoading();
}

bool MediaPicture::CanLoadFast() const {
    return tryFastLoad && std::ranges::find(picturesQueue_, PictureType::FullSize) != picturesQueue_.end() &&
           loader_->CanFastLoad(viewSize_);
}

void MediaPicture::ContinueLoading() {
    if (downloading_) return;
    const bool isReady = isBound_ && viewSize_ != Vector2{};
    if (picturesQueue_.empty()) {
        // remoteLoadSize_ is the size last asked for, so layouts at the same size do not load the
        // file again.
        if (autoResize && isReady && viewSize_ != remoteLoadSize_) LoadPicture(PictureType::FullSize, viewSize_);
        return;
    }
    if (isReady && CanLoadFast()) {
        // A full picture that is there at once makes the earlier types needless: the queue shrinks
        // to it, and the animator is told to skip the fade.
        fastLoad_ = true;
        picturesQueue_ = {PictureType::FullSize};
    }
    const PictureType next = picturesQueue_.front();
    // The type stays in the queue until both the media and a view size are known.
    if (next != PictureType::Dummy && !isReady) return;
    // Taken out before the load, because the loader may answer within the call and come back here
    // for the next type.
    picturesQueue_.pop_front();
    LoadPicture(next, viewSize_);
}

void MediaPicture::LoadPicture(PictureType type, Vector2 size) {
    downloading_ = true;
    switch (type) {
        case PictureType::Dummy: {
            const auto& screen = Engine::Global<Engine::Screen>();
            loader_->LoadDummy({static_cast<float>(screen.Width()), static_cast<float>(screen.Height())});
            break;
        }
        case PictureType::Thumbnail:
            // An empty size is covered by every file, so the loader picks the smallest.
            loader_->Load({});
            break;
        case PictureType::FullSize:
            remoteLoadSize_ = size;
            loader_->Load(size);
            break;
    }
}

}  // namespace Tovu::Interface::Media
