#pragma once

#include <string>

#include "common/interface/display/SpriteText.h"

namespace Tovu::Interface {

// A small box around a text, its child "Text".
class Bubble : public Control {
public:
    const std::string& Text() const { return text_->Text(); }
    void SetText(const std::string& text) { text_->SetText(text); }

    void OnCreate() override { text_ = GetChild<SpriteText>(*this, "Text"); }

private:
    SpriteText* text_ = nullptr;
};

}  // namespace Tovu::Interface
