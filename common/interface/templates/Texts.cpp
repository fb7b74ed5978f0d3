/*
 * Makes the kinds of text that controls use: a shrinking line, a paragraph, a label, a scrolling
 * line and a crossed text. AddText applies the options they share, then each template sets its own
 * layout. SetText ends each of them, so that the text arrives when size and layout are settled.
 */
#include "common/interface/templates/Texts.h"

#include <algorithm>

#include "common/foundation/device/PixelScale.h"
#include "common/interface/display/CrossedText.h"
#include "common/interface/display/ScrollingText.h"
#include "common/interface/display/SpriteBase.h"

namespace Tovu::Interface {
namespace {

// How much of its size a line may lose before it is cut.
constexpr float kSmallest = 0.8f;
// No line made by MakeText shrinks below this, however small its style.
constexpr float kReadable = 11;

// Leaves out options.text on purpose of order: the caller has to set it after its own layout.
template <class T = SpriteText>
T& AddText(Engine::SceneObject& object, const TextOptions& options) {
    auto& text = object.Add<T>();
    text.SetCharacterSizeTag(options.sizeTag);
    text.colorTag = options.colorTag;
    text.horizontalAlignment = options.alignment;
    text.fontStyle.bold = options.bold;
    text.borderMin.x = options.left;
    text.borderMax.x = options.right;
    return text;
}

}  // namespace

Engine::Template MakeText(const TextOptions& options) {
    return [options](Engine::SceneObject& object) {
        SpriteText& text = AddText(object, options);
        text.anchor = {Anchor::BothSides, Anchor::BothSides};
        // Needs the size tag, which AddText has set. A base size of 20 may shrink to 16; one of 12
        // would give 9.6 and stops at 11.
        text.minCharacterSize = std::max(kReadable, text.BaseCharacterSize() * kSmallest);
        text.SetText(options.text);
    };
}

Engine::Template MakeParagraph(const TextOptions& options) {
    return [options](Engine::SceneObject& object) {
        SpriteText& text = AddText(object, options);
        text.anchor = {Anchor::BothSides, Anchor::MaxSide};
        text.multiline = true;
        text.hasVerticalLimit = false;
        text.SetText(options.text);
    };
}

Engine::Template MakeLabel(const TextOptions& options) {
    return [options](Engine::SceneObject& object) {
        SpriteText& text = AddText(object, options);
        text.isSimple = true;
        text.SetText(options.text);
    };
}

Engine::Template MakeScrollingText(const TextOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& text = AddText<ScrollingText>(object, options);
        // Read when the template runs, not when it is made, so the fade and the speed follow the
        // scale of that moment.
        const float scale = PixelScale(1);
        text.anchor = {Anchor::BothSides, Anchor::BothSides};
        text.leftFadeBorder = text.rightFadeBorder = 12 * scale;
        text.scrollSpeed = 40 * scale;
        text.SetText(options.text);
    };
}

Engine::Template MakeCrossedText(const TextOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& crossed = object.Add<CrossedText>();
        crossed.colorTag = options.colorTag;
        // The label gets its text at once, so its height can be copied in the next step.
        auto& text = *object.Instantiate(MakeLabel(options), "Text").Get<SpriteText>();
        crossed.designSize.y = text.designSize.y;
        auto& line = object.AddChild("Line").Add<Sprite>();
        line.designSize.y = 1.5f;
        line.uv_size = {1, 1};
        crossed.SetText(options.text);
    };
}

}  // namespace Tovu::Interface
