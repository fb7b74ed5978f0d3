/*
 * Builds a gallery page with one button per row of a small table. A tap asks the current hint
 * control to show that row's text at that row's place.
 */
#include "common/interface/HintControl.h"
#include "common/interface/gallery/Gallery.h"
#include "common/interface/gallery/Pages.h"
#include "common/interface/templates/Hints.h"

namespace Tovu::Interface {

void BuildHintsPage(Engine::SceneObject& page) {
    const struct {
        const char* button;
        HintType place;
        const char* text;
        const char* colorTag;
    } kHints[] = {
        {"Sun", HintType::Top, "Golden hour on", "SunColor"},
        {"Moon", HintType::Top, "Moon path off", "MoonColor"},
        {"Scale", HintType::BottomMainScreen, "Hours", ""},
        {"Table", HintType::BottomTableScreen, "Nights without a Moon", ""},
    };
    float y = 240;
    for (const auto& hint : kHints) {
        // The lambda copies the row because the table is gone by the time of a tap. The control,
        // created only after the loop, is looked up then too.
        AddButton(page, {.text = hint.button}, {84, y}, [hint] {
            if (HintControl* hints = HintControl::Instance()) hints->Show(hint.place, hint.text, hint.colorTag);
        });
        y += 60;
    }
    page.Instantiate(MakeHintControl(), "Hints").SetLocalPosition({0, 0, -10});
}

}  // namespace Tovu::Interface
