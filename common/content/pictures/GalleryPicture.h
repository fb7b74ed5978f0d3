#pragma once

#include "common/content/media/PictureProvider.h"
#include "common/content/pictures/Scaler.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Shows a picture of the gallery by its id: a placeholder, then a thumbnail, and the full picture for whoever wants it.
class GalleryPicture : public Control {
public:
    using PictureProvider = Service::Gallery::PictureProvider;
    using MaterialPtr = PictureProvider::MaterialPtr;
    using TexturePtr = PictureProvider::TexturePtr;

    Engine::Ref<SpriteBase> imageSprite;
    ScaleMode imageMode = ScaleMode::AspectFill;
    float modeProgress = 0;
    MaterialPtr maskMaterial;
    bool isThumbMasked = false;  // thumbnails are drawn with it

    Engine::Event<> imageUpdated;  // something else is shown, a placeholder included
    Engine::Event<const std::string&> OnPictureClick;

    void Initialize(PictureProvider& provider, const std::string& imageId, bool isThumbMasked);

    const std::string& ImageId() const { return imageId_; }
    void SetImageId(const std::string& id);
    // Whether a thumbnail is enough.
    bool IsThumb() const { return isThumb_; }
    void SetIsThumb(bool isThumb);
    bool IsDummy() const { return isDummy_; }
    Vector2 ImageSize() const { return imageSize_; }  // in pixels of the picture
    virtual bool HasMedia() const;

    void OnCreate() override;
    void OnLayout() override;
    void OnClick(Vector2 pos) override;

protected:
    virtual void RequestTexture(bool isThumb);
    void Request(bool isThumb, PictureProvider::ItemPtr mediaItem);
    bool CanRequest() const { return provider_ && !imageId_.empty(); }

    Engine::Ref<PictureProvider> provider_;

private:
    void ResetToDummy();
    void Show(const MaterialPtr& material, const TexturePtr& texture);

    std::string imageId_;
    bool isThumb_ = true;
    bool isDummy_ = true;
    Vector2 imageSize_;
    MaterialPtr imageMaterial_;
};

namespace NewsFeed {

// A picture of the gallery that always fills its frame. The full one stands a little closer than its thumbnail, and a
// turned screen asks for it again.
class NewsFeedPicture : public GalleryPicture {
public:
    std::function<bool()> IsReadyToRequestImage;  // may hold back the thumbnail

    // With the record of the picture, for one that has a source of its own.
    void Initialize(PictureProvider& provider, const std::string& imageId, PictureProvider::ItemPtr mediaItem);
    bool HasMedia() const override;

    void OnEnabled() override;
    void OnDisabled() override { turned_.Cancel(); }
    void OnLayout() override;

protected:
    void RequestTexture(bool isThumb) override;

private:
    PictureProvider::ItemPtr mediaItem_;
    Engine::Subscription turned_;
};

}  // namespace NewsFeed
}  // namespace Tovu::Interface
