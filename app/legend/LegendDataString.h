#pragma once

#include <string>

#include "app/legend/ColumnKind.h"
#include "common/interface/display/SpriteText.h"
#include "engine/base/Ref.h"

namespace Tovu::Quenvar::UI::Legend {

// A line of the legend: an icon and a name at the left, the value at the right. The value takes the room that it needs,
// and shrinks only where even a small name would be cut.
class LegendDataString : public Interface::Control {
public:
    Engine::Ref<Interface::SpriteText> left;
    Engine::Ref<Interface::SpriteText> right;

    void SetValueKind(ColumnKind kind) { kind_ = kind; }
    // The colour is for the first character, the icon.
    void SetValueTitle(const Engine::Color& color, const std::string& text);
    void UpdateValueText();

    void OnLayout() override;

private:
    ColumnKind kind_ = ColumnKind::Error;
    float arrangedWidth_ = 0;
};

// As wide as its parent. Some values take two lines.
Engine::Template MakeLegendDataString(bool isDouble);

}  // namespace Tovu::Quenvar::UI::Legend
