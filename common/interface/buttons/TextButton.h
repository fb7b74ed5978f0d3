#pragma once

#include <string>

#include "common/interface/Interface.h"
#include "common/interface/buttons/Button.h"
#include "engine/math/Color.h"

namespace Tovu::Interface {

// A button as wide as its text. Its children: "Text", the sprite "Border" around it, and perhaps the square sprite
// "Icon" on the right, which is hidden at first.
class TextButton : public Button {
public:
    float minWidth = 0;

    const std::string& Text() const;
    void SetText(const std::string& text);
    float CharacterSize() const;
    void SetCharacterSize(float size);

    bool HasIcon() const { return icon_.Get() != nullptr; }
    bool IsIconActive() const;
    void SetIconActive(bool active);
    // As high as the text, but not larger than it was designed; 0 without an icon.
    float IconSize() const;

    // Of text, border and icon together.
    Engine::Color Color() const;
    void SetColor(const Engine::Color& color);
    // Of text and icon.
    float TextAlpha() const;
    void SetTextAlpha(float alpha);
    float BorderAlpha() const;
    void SetBorderAlpha(float alpha);

    // Widths are multiples of 4 points.
    float Width() const { return designSize.x; }
    void SetWidth(float width);
    float Height() const { return designSize.y; }
    void SetHeight(float height) { designSize.y = height; }
    float GetTextWidth(const std::string& text) const;
    float GetDesiredWidth(const std::string& text, bool hasIcon) const;
    void UpdateWidth();

    void OnCreate() override;
    void OnStart() override { UpdateWidth(); }
    void OnLayout() override;

private:
    void FindParts();

    Engine::Ref<SpriteText> text_;
    Engine::Ref<SpriteBase> border_;
    Engine::Ref<SpriteBase> icon_;
    // The text's borders and the icon's height as designed.
    float borderMin_ = 0;
    float borderMax_ = 0;
    float iconHeight_ = 0;
};

}  // namespace Tovu::Interface
