#pragma once

#include <deque>
#include <vector>

#include "common/content/pictures/IAnimator.h"
#include "common/content/pictures/Loader.h"

namespace Tovu::Interface::Media {

enum class PictureType {
    Dummy,      // a placeholder
    Thumbnail,  // the smallest file
    FullSize    // the one that suits the frame
};

// Shows a picture of the media service, first what is there soon and then what is good. A loader and an animator stand
// on the same object:
//
//   auto& picture = *row.Instantiate(MakePicture(...), "Picture").Get<MediaPicture>();
//   picture.Initialize(item.Image, provider);
class MediaPicture : public Engine::Component {
public:
    using Picture = Service::Media::ILoader::Picture;

    std::vector<PictureType> order;
    bool autoResize = false;   // takes another file when the frame has another size
    bool tryFastLoad = false;  // shows nothing before a picture that is in memory

    Engine::Event<const TexturePtr&> ImageReady;

    void Initialize(const Picture& media, Service::Media::IMediaDataProvider* mediaDataProvider);

    void OnCreate() override;
    void OnStart() override;

private:
    void Connect();
    void ContinueLoading();
    bool CanLoadFast() const;
    void LoadPicture(PictureType type, Vector2 size);

    Service::Media::ILoader* loader_ = nullptr;
    IAnimator* animator_ = nullptr;
    std::vector<Engine::Subscription> subscriptions_;
    std::deque<PictureType> picturesQueue_;
    bool isBound_ = false;
    bool downloading_ = false;
    bool fastLoad_ = false;
    Vector2 viewSize_;
    Vector2 remoteLoadSize_;
};

}  // namespace Tovu::Interface::Media
