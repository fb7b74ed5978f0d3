#pragma once

#include <array>
#include <string>

#include "common/interface/buttons/Hint.h"

namespace Tovu::Interface {

enum class HintType { Top, BottomMainScreen, BottomTableScreen };

// The places of the main screen where hints show:
//
//   if (auto* hints = HintControl::Instance()) hints->Show(HintType::Top, "Golden hour on");
class HintControl : public Control {
public:
    static constexpr const char* Tag = "HintControl";

    std::array<Engine::Ref<Hint>, 3> hints;  // by their HintType
    float timeLive = 1;                      // seconds for which a hint shows fully

    // The one on the object with the tag; null in a scene without it.
    static HintControl* Instance();

    void Show(HintType place, const std::string& text, const std::string& colorTag = {});
    // The text of a key, where there is a control for it.
    static void ShowText(HintType place, const std::string& key);
};

}  // namespace Tovu::Interface
