#pragma once

#include <string>
#include <vector>

#include "common/interface/display/SpriteText.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Puts localized texts on both looks of tabs that were placed by hand: the n-th text on the n-th of each.
class SwitcherTexts : public Engine::Component {
public:
    std::vector<Engine::Ref<SpriteText>> tabOnText;
    std::vector<Engine::Ref<SpriteText>> tabOffText;
    std::vector<std::string> texts;  // keys of the table "main"

    void OnStart() override;
};

}  // namespace Tovu::Interface
