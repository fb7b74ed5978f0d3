/*
 * Lays out an alert with a square picture and shows a texture that was either handed over or
 * loaded by address. Each pass of UpdateInnerLayout first computes the largest box of the fixed
 * shape, then places the picture, the buttons and the message. That order matters, since each step
 * reads sizes which an earlier one has set. Upright, the last step shortens the box to fit its
 * text.
 */
#include "common/screens/alerts/ImageAlert.h"

#include <algorithm>

#include "common/services/server/TextureLoader.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface::Alerts {
namespace {

constexpr float kAspect = 2;  // of the box, its long side to its short one

bool IsPortrait() {
    const auto& screen = Engine::Global<Engine::Screen>();
    return screen.Height() > screen.Width();
}

}  // namespace

void ImageAlert::OnCreate() {
    Alert::OnCreate();
    // LayoutImage overwrites the mask's width, so the template's values are kept here. Subtracting
    // the border from the live value would shrink the mask with each pass.
    initialImageMaskSize_ = image->mask_uv_width;
    initialImageBorder_ = image->maskBorderLeft;
}

void ImageAlert::SetImageTexture(std::shared_ptr<Engine::Texture> texture) {
    if (texture == imageTexture_) return;
    imageTexture_ = std::move(texture);
    image->SetTexture(imageTexture_);
    // A null texture takes the picture away and has no size to read, so ShowMiddle is left out for
    // it.
    if (imageTexture_) ShowMiddle();
    ResizeBox();
}

// The frame is square, the picture perhaps not.
void ImageAlert::ShowMiddle() {
    // Cuts the largest centred square: from 300 x 200 it takes a side of 200, starting at left 50
    // and top 0.
    const Vector2 size{static_cast<float>(imageTexture_->Width()), static_cast<float>(imageTexture_->Height())};
    const float side = std::min(size.x, size.y);
    image->uv_size = size;
    image->uv_left = (size.x - side) / 2;
    image->uv_top = (size.y - side) / 2;
    image->uv_width = image->uv_height = side;
}

void ImageAlert::SetImagePath(const std::string& address) {
    if (address == imagePath_) return;
    // Stored before the load starts, because the callback compares its own address with it. A
    // second address thus outdates a first one that is still loading.
    imagePath_ = address;
    if (address.empty()) return;
    TextureLoader::LoadTextureDirect(
        address, [self = Engine::Ref<ImageAlert>(this), address](std::shared_ptr<Engine::Texture> picture) {
            // One that comes too late belongs to an alert that has closed.
            if (self && self->imagePath_ == address) self->SetImageTexture(std::move(picture));
        });
}

void ImageAlert::DidClose() {
    // Only a picture loaded by address is dropped here. One of the caller's has an empty path and
    // stays for the next opening.
    if (!imagePath_.empty()) {
        imagePath_.clear();
        SetImageTexture(nullptr);
    }
    Alert::DidClose();
}

// --- Layout

void ImageAlert::SetAlertBoxSizes(Vector2 most, Vector2 borders) {
    // The tighter direction decides. Upright, with at most 400 x 640 and room for 360 x 700, the
    // unit is min(360, 320) = 320 and the box 320 x 640.
    const Vector2 room = Size(true) - borders * 2.0f;
    const Vector2 shape = IsPortrait() ? Vector2{1, kAspect} : Vector2{kAspect, 1};
    const float unit = std::min(std::min(most.x, room.x) / shape.x, std::min(most.y, room.y) / shape.y);
    boxSize_ = shape * unit;
}

void ImageAlert::UpdateInnerLayout() {
    // Starts from the full size each time, since LayoutMessage takes height away from boxSize_
    // upright.
    SetAlertBoxSizes(designSize, boxOuterBorders);
    LayoutImage();
    LayoutMessage(LayoutButtons());
    ShowBoxSize();
}

// The picture covers the upper or the left part of the box and is round only where the box is.
void ImageAlert::LayoutImage() {
    const bool isPortrait = IsPortrait();
    const float side = boxSize_.x / (isPortrait ? 1 : kAspect);
    imageControl->designSize = {side, side};
    // The side that touches the message loses its border and becomes straight. With a mask of 64
    // and a border of 16, upright gives 64 x 48 with no lower border. One initial size serves both
    // directions, so the mask has to be square.
    image->mask_uv_width = initialImageMaskSize_ - (isPortrait ? 0 : initialImageBorder_);
    image->mask_uv_height = initialImageMaskSize_ - (isPortrait ? initialImageBorder_ : 0);
    image->maskBorderRight = isPortrait ? initialImageBorder_ : 0;
    image->maskBorderBottom = isPortrait ? 0 : initialImageBorder_;
    image->UpdateMesh();
}

// The way out stands below the main button, and takes no room while it has no caption.
float ImageAlert::LayoutButtons() {
    float height = buttonOk->borderMax.y + buttonOk->designSize.y;
    const bool hasCancel = !CancelTitle().empty();
    buttonCancel->SetActive(hasCancel);
    if (hasCancel) {
        buttonCancel->borderMax.y = height + spaces;
        height = buttonCancel->borderMax.y + buttonCancel->designSize.y;
    }
    buttonsControl->designSize.y = height;
    return height;
}

void ImageAlert::LayoutMessage(float buttonsHeight) {
    const bool isPortrait = IsPortrait();
    const float side = imageControl->designSize.y;
    const float width = boxSize_.x / (isPortrait ? 1 : kAspect);
    messageControl->borderMin.x = titleControl->borderMin.x = isPortrait ? 0 : side;
    messageControl->borderMax.y = isPortrait ? side : 0;
    buttonsControl->borderMin.y = isPortrait ? innerBorder : 0;

    // Upright, the title stands on the picture.
    titleControl->SetActive(HasTitle());
    const float titleHeight = HasTitle() ? initialTitleDesignSize_.y : 0;
    if (HasTitle()) {
        alertTitle->SetExpectedWidthAndHeight(width - Sides(*alertTitle),
                                              titleHeight - alertTitle->borderMin.y - alertTitle->borderMax.y);
    }
    // What the text may use of the part without the picture. Upright, a side of 320 with buttons
    // of 130 leaves 320 - 130 - 26 - 40 = 124; the title is not subtracted, as it takes no room
    // there.
    const float free = side - buttonsHeight - buttonsControl->borderMin.y - 2 * spaces - (isPortrait ? 0 : titleHeight);
    float textHeight = 0;
    if (!Text().empty()) {
        alertText->SetExpectedWidthAndHeight(WholePixel(width - Sides(*alertText)), free);
        textHeight = alertText->designSize.y;
    }

    if (isPortrait) {
        alertText->borderMax.y = spaces;
        // Gives back the unused height: with 124 free and a text of 40, a box of 640 becomes 556.
        // Without a text all of the free height goes.
        boxSize_.y -= free - textHeight;
        titleControl->borderMax.y = innerBorder;
        messageControl->borderMin.y = 0;
    } else {
        const float content = buttonsHeight + spaces + titleHeight + spaces + textHeight;
        const float margin = WholePixel((boxSize_.y - content) / 2);
        messageControl->borderMax.y = messageControl->borderMin.y = titleControl->borderMax.y = margin;
        alertText->borderMax.y = HasTitle() ? titleHeight + spaces : 0;
    }
    FitCancelButton(width);
}

void ImageAlert::FitCancelButton(float width) {
    const SpriteText& caption = *buttonCancelCaption;
    const float least = std::max(caption.designSize.x, width / 3);
    // Never below the least width, because std::clamp needs ordered bounds.
    const float most = std::max(least, width - Sides(caption));
    const float wanted = caption.GetTextWidth(CancelTitle()) + Sides(caption);
    buttonCancel->designSize.x = buttonCancel->EvenSize(std::clamp(wanted, least, most));
}

}  // namespace Tovu::Interface::Alerts
