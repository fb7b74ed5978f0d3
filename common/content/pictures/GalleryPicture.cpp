/*
 * Shows a gallery picture in stages: a placeholder, then the thumbnail, then the full picture if a
 * thumbnail is not enough. Creation or a new id puts the placeholder back and asks for the
 * thumbnail, whose arrival may ask for the full one. What is shown passes through Show, which
 * hands sprite and material on, keeps the size for the layout and raises imageUpdated. The news
 * feed variant overrides RequestTexture to hold back thumbnails and to pass its own record along.
 */
#include "common/content/pictures/GalleryPicture.h"

#include "common/foundation/device/Orientation.h"
#include "engine/render/Material.h"

namespace Tovu::Interface {

void GalleryPicture::Initialize(PictureProvider& provider, const std::string& imageId, bool isMasked) {
    provider_ = &provider;
    isThumbMasked = isMasked;
    // Comes last, because a changed id on a created object asks for its texture at once and needs
    // the provider. With the same id nothing is loaded again.
    SetImageId(imageId);
}

void GalleryPicture::OnCreate() {
    ResetToDummy();
    if (CanRequest()) RequestTexture(true);
}

void GalleryPicture::SetImageId(const std::string& id) {
    if (id == imageId_) return;
    imageId_ = id;
    // Before creation the id is only stored; OnCreate then shows the placeholder and asks.
    if (!IsCreated()) return;
    ResetToDummy();
    if (CanRequest()) RequestTexture(true);
}

void GalleryPicture::SetIsThumb(bool isThumb) {
    if (isThumb == isThumb_) return;
    isThumb_ = isThumb;
    // Going back to a thumbnail only changes the flag, and a full picture on screen stays there.
    if (!isThumb && CanRequest()) RequestTexture(false);
}

bool GalleryPicture::HasMedia() const {
    const PictureProvider::ItemPtr record = CanRequest() ? provider_->MediaData(imageId_) : nullptr;
    return record && !record->Sizes.empty();
}

void GalleryPicture::RequestTexture(bool isThumb) {
    Request(isThumb, nullptr);
}

void GalleryPicture::Request(bool isThumb, PictureProvider::ItemPtr mediaItem) {
    const auto show = [self = Engine::Ref(this), isThumb](const std::string& id, const TexturePtr& texture) {
        // The id is compared again on arrival, so an answer for an earlier id cannot replace the
        // current picture.
        if (!self || !texture || id != self->imageId_) return;
        if (!self->imageMaterial_) self->imageMaterial_ = PictureProvider::ImageMaterial();
        const bool isMasked = isThumb && self->isThumbMasked && self->maskMaterial;
        self->isDummy_ = false;
        self->Show(isMasked ? self->maskMaterial : self->imageMaterial_, texture);
        // The full picture is asked for only after the thumbnail is shown, and through the virtual
        // method, so that a derived class can add its record.
        if (isThumb && !self->isThumb_ && self->CanRequest()) self->RequestTexture(false);
    };
    provider_->GetTextureByMediaId(imageId_, isThumb, show, std::move(mediaItem));
}

void GalleryPicture::ResetToDummy() {
    if (!provider_) return;
    const MaterialPtr& dummy = provider_->DummyMaterial(isThumb_);
    isDummy_ = true;
    Show(dummy, dummy->MainTexture());
}

void GalleryPicture::Show(const MaterialPtr& material, const TexturePtr& texture) {
    if (!imageSprite) return;
    ShowPicture(*imageSprite, material, texture);
    imageSize_ = Media::SizeOf(texture);
    imageUpdated();
}

void GalleryPicture::OnLayout() {
    FitPicture(imageSprite.Get(), imageSize_, *this, imageMode, modeProgress);
}

void GalleryPicture::OnClick(Vector2) {
    OnPictureClick(imageId_);
}

namespace NewsFeed {

void NewsFeedPicture::Initialize(PictureProvider& provider, const std::string& imageId,
                                 PictureProvider::ItemPtr mediaItem) {
    if (mediaItem) mediaItem_ = std::move(mediaItem);
    // Must come before the id changes: a new picture starts at its thumbnail again, and setting
    // the flag to true asks for nothing by itself.
    if (imageId != ImageId()) SetIsThumb(true);
    GalleryPicture::Initialize(provider, imageId, false);
}

bool NewsFeedPicture::HasMedia() const {
    return CanRequest() && provider_->MediaData(ImageId());
}

void NewsFeedPicture::RequestTexture(bool isThumb) {
    // Only thumbnails wait for this function; a full picture passes, and an unset function holds
    // back nothing.
    if (isThumb && IsReadyToRequestImage && !IsReadyToRequestImage()) return;
    Request(isThumb, mediaItem_);
}

void NewsFeedPicture::OnEnabled() {
    Orientation* orientation = Orientation::Instance();
    if (!orientation) return;
    turned_ = orientation->OrientationChanged.Subscribe([this] {
        if (CanRequest()) RequestTexture(IsThumb());
    });
}

void NewsFeedPicture::OnLayout() {
    // The zoom follows the wish, not the texture shown: once a thumbnail is not enough, the next
    // layout enlarges by 1.1, even while the thumbnail is still there.
    FillWithPicture(imageSprite.Get(), ImageSize(), *this, IsThumb() ? 1 : 1.1f);
}

}  // namespace NewsFeed
}  // namespace Tovu::Interface
