#pragma once

#include <memory>
#include <string>

#include "common/interface/display/Sprite9.h"
#include "common/screens/alerts/Alert.h"

namespace Tovu::Interface::Alerts {

// An alert with a square picture: above the message on an upright screen, to its left on one that lies on its side. The
// box is twice as long as wide, and its buttons stand on top of each other.
class ImageAlert : public Alert {
public:
    Engine::Ref<MaskedSprite> image;
    Engine::Ref<Control> imageControl;
    Engine::Ref<Control> buttonsControl;
    float spaces = 20;       // between the parts
    float innerBorder = 26;  // around them

    // Stays the caller's.
    const std::shared_ptr<Engine::Texture>& ImageTexture() const { return imageTexture_; }
    void SetImageTexture(std::shared_ptr<Engine::Texture> texture);

    // By its address; it arrives later, and goes when the alert has closed.
    const std::string& ImagePath() const { return imagePath_; }
    void SetImagePath(const std::string& address);

    std::string ClassName() const override { return "ImageAlert"; }
    void OnCreate() override;

protected:
    void DidClose() override;
    void UpdateLayout() override { ResizeBox(); }
    void UpdateInnerLayout() override;
    void SetAlertBoxSizes(Vector2 most, Vector2 borders) override;

private:
    void ShowMiddle();
    void LayoutImage();
    float LayoutButtons();
    void LayoutMessage(float buttonsHeight);
    void FitCancelButton(float width);

    float initialImageMaskSize_ = 0;
    float initialImageBorder_ = 0;
    std::shared_ptr<Engine::Texture> imageTexture_;
    std::string imagePath_;  // empty for a picture of the caller's
};

}  // namespace Tovu::Interface::Alerts
