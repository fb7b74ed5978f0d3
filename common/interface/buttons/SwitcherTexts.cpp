/*
 * Localizes each text once and sets it on both looks at its index; lists that are too short and
 * empty references are skipped.
 */
#include "common/interface/buttons/SwitcherTexts.h"

#include "common/foundation/texts/Localization.h"

namespace Tovu::Interface {

void SwitcherTexts::OnStart() {
    for (std::size_t i = 0; i < texts.size(); ++i) {
        const std::string text = Localization::Localize(texts[i]);
        for (const auto* looks : {&tabOnText, &tabOffText}) {
            if (i < looks->size() && (*looks)[i]) (*looks)[i]->SetText(text);
        }
    }
}

}  // namespace Tovu::Interface
