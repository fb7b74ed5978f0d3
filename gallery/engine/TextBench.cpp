/*
 * Stacks texts downwards from the given object, first the scripts and then the tagged paragraph in
 * three alignments, once for each of two pixel sizes. A single y runs through both sizes, so the
 * larger block follows below the smaller one.
 */
#include "gallery/engine/TextBench.h"

#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextMesh.h"

namespace Engine {

namespace {

constexpr const char* kScripts[] = {
    "Sunset 21:29, Milky Way 12°",  // Latin
    "Δύση 21:29, Γαλαξίας, ώρα",    // Greek
    "Закат 21:29, Млечный Путь",    // Cyrillic
    "Մայրամուտ 21:29, Ծիր Կաթին",   // Armenian
    "日落 21:29，银河核心可见",     // Chinese
    "日の入り 21:29、天の川",       // Japanese
    "일몰 21:29, 은하수 중심",      // Korean
};
constexpr const char* kParagraph =
    "<b>The core of the Milky Way</b> rises at <color=#ffb050>23:41</color> and stands <i>above the lake</i> until the "
    "Moon comes up.";

}  // namespace

void BuildTextBench(SceneObject& parent) {
    const auto add = [&](const char* text, const TextStyle& style, float y) {
        SceneObject& object = parent.AddChild("Text");
        object.SetLocalPosition({0, y});
        auto& mesh = object.Add<TextMesh>();
        mesh.SetStyle(style);
        mesh.SetText(text);
    };
    // The same 14 points on a coarse and on a dense screen.
    float y = 0;
    for (const int pixelSize : {14, 37}) {
        TextStyle style{.font = &Global<Fonts>().Default(), .pixelSize = pixelSize, .hasTags = true};
        // y goes down before the text is placed, so the first line already stands a step below the
        // object.
        for (const char* text : kScripts) add(text, style, y -= style.LineHeight() * 1.25f);
        // The width grows with the letters, 252 at 14 pixels and 666 at 37, so that the paragraph
        // breaks at about the same words.
        style.width = static_cast<float>(pixelSize) * 18;
        style.wraps = true;
        for (const TextAlignment alignment : {TextAlignment::Left, TextAlignment::Center, TextAlignment::Right}) {
            style.alignment = alignment;
            add(kParagraph, style, y -= style.LineHeight() * 3);
            y -= style.LineHeight();
        }
    }
}

}  // namespace Engine
