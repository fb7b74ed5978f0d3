#pragma once

#include <string>

#include "common/interface/display/SpriteText.h"

namespace Tovu::Interface {

// One line that runs through its control in a loop while it is wider than that, and rests at the start of each round.
class ScrollingText : public SpriteText {
public:
    // Pixels, pixels per second and seconds.
    float leftFadeBorder = 0;  // the line fades out across both borders
    float rightFadeBorder = 0;
    float scrollSpeed = 40;
    float waitTime = 2;
    int spaces = 8;  // between the end of the line and its next beginning

    ScrollingText() { truncateMode = TruncateMode::DoNothing; }

    // Text() is what shows: twice the line while it runs.
    void SetText(const std::string& value) override;

    bool NeedScrolling() const { return textWidth_ > size_.x; }
    bool IsScrolling() const { return Text() != realText_; }
    float Shift() const { return shift_; }
    float MaxShift() const { return scrollableWidth_; }

    void OnUpdate() override;
    void OnLayout() override;

private:
    float WidthInPixels(const std::string& text) const { return GetTextSizeSimple(text).x * PixelScale(); }
    void UpdateMaterial();

    std::string realText_;
    HorizontalAlignment realAlignment_ = HorizontalAlignment::Left;
    float textWidth_ = 0;
    float scrollableWidth_ = 0;
    float shift_ = 0;
    float waitTimeLeft_ = 0;
    float decidedWidth_ = 0;
    float decidedScale_ = 0;
    bool hasMaterial_ = false;
};

}  // namespace Tovu::Interface
