/*
 * Applies colours and font sizes to the controls below an object by looking up their tags, and
 * writes colour tags into the links of a text. The recursive functions take the lookup as a
 * callback; ChangeStyleRecursively runs both with the global Styles.
 */
#include "common/interface/display/UIUtils.h"

#include <fmt/format.h>

#include "common/interface/control/Control.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface::UIUtils {

void ColorizeRecursively(Engine::SceneObject& root, const ColorByKey& colorByKey) {
    for (Colored* control : root.GetAllBelow<Colored>()) control->ColorizeByTag(colorByKey);
}

void ChangeFontRecursively(Engine::SceneObject& root, const FontSizeByKey& fontSizeByKey) {
    for (SpriteText* text : root.GetAllBelow<SpriteText>()) {
        // A text without a size tag keeps the size it has.
        if (text->CharacterSizeTag().empty()) continue;
        text->SetBaseCharacterSize(static_cast<float>(fontSizeByKey(text->CharacterSizeTag())));
    }
}

void ChangeStyleRecursively(Engine::SceneObject& root) {
    const Styles& styles = Engine::Global<Styles>();
    ColorizeRecursively(root, [&](const std::string& tag) { return styles.ColorByKey(tag); });
    ChangeFontRecursively(root, [&](const std::string& tag) { return styles.FontSizeByKey(tag); });
}

std::string ColorizeHrefs(std::string_view text, const ColorByKey& colorByKey) {
    constexpr std::string_view kLinkEnd = "</a>";
    const Engine::Color color = colorByKey("HrefColor");
    // Turns a part from 0 to 1 into a byte, cutting off the fraction: 0.5 gives 127, written as
    // 7f.
    const auto byte = [](float part) { return Engine::Truncate<int>(part * 255); };
    const std::string opening =
        fmt::format("<color=#{:02x}{:02x}{:02x}{:02x}>", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
    std::string result;
    while (!text.empty()) {
        const std::size_t begin = text.find("<a ");
        const std::size_t end = text.find(kLinkEnd);
        // A missing tag is found at npos, the largest value, so this holds only if an opening
        // comes before the next closing. With neither left both are npos, and the loop ends in the
        // last branch.
        if (begin < end) {
            const std::size_t bracket = text.find('>', begin);
            // An opening tag that is never closed stays as it is: the rest is appended after the
            // loop.
            if (bracket == text.npos) break;
            // The colour opens inside the link and closes just before the link does, so the two
            // nest properly.
            result.append(text.substr(0, bracket + 1)).append(opening);
            text.remove_prefix(bracket + 1);
        } else if (end != text.npos) {
            result.append(text.substr(0, end)).append("</color>").append(kLinkEnd);
            text.remove_prefix(end + kLinkEnd.size());
        } else {
            break;
        }
    }
    return result.append(text);
}

}  // namespace Tovu::Interface::UIUtils
