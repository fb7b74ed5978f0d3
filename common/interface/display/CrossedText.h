#pragma once

#include <string>

#include "common/interface/Interface.h"
#include "common/interface/control/Control.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// A text with a line through it, such as a price that no longer holds: its children are "Text" and "Line".
class CrossedText : public Colored {
public:
    const std::string& Text() const;
    // The control and the line take the text's width.
    void SetText(const std::string& value);
    void SetCharacterSize(float size);

    void OnCreate() override;
    void OnLayout() override;

private:
    void FindParts();

    Engine::Ref<SpriteText> text_;
    Engine::Ref<SpriteBase> line_;
};

}  // namespace Tovu::Interface
