/*
 * Registers the builders of the rows that articles are made of, once for each of the three
 * families. Registering only stores a function; the objects come into being when a template is
 * instantiated. The names have to match those that BlockProvider puts together from a prefix and
 * the kind of block, or Create finds no template and returns null.
 */
#include <array>

#include "common/content/markdown/InfoBlock.h"
#include "common/interface/display/HrefAnalyzer.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::NewsFeed {
namespace {

using Engine::SceneObject;

constexpr float kIndent = 20;  // of the items of a list
constexpr float kReadingSpacing = 1.28f;
constexpr float kHeadSpacing = 1.15f;

// What the three families differ in.
struct Family {
    BlockProvider::TemplateType type;
    float margin;  // on both sides
};
constexpr Family kFamilies[] = {{BlockProvider::TemplateType::NewsFeed, 24},
                                {BlockProvider::TemplateType::InfoCard, 16},
                                {BlockProvider::TemplateType::Quizzes, 16}};

// One size for each level, starting with level 1. The length of the array also decides how many
// header templates there are.
constexpr std::array kHeads{"SizeTitle", "SizeTitle", "SizeLabel", "SizeBar", "SizeBar", "SizeBar"};

// Puts the row on the object itself and its text on a child. The row passes on the links of its
// text, so that users of a row need to listen only to its own event.
template <class Row>
Row& AddRow(SceneObject& object, const TextOptions& look, float lineSpacing) {
    auto& row = object.Add<Row>();
    row.text = object
                   .Instantiate(
                       [&](SceneObject& part) {
                           // Comes first, since it makes the SpriteText that the next line
                           // fetches.
                           MakeParagraph(look)(part);
                           auto& text = *part.Get<SpriteText>();
                           // InfoBlock::Init writes bold and colour tags into the text.
                           text.richText = true;
                           text.lineSpacing = lineSpacing;
                           part.Add<HrefAnalyzer>();
                       },
                       "Text")
                   .template Get<SpriteText>();
    // Holds the row by reference, so the row must live as long as its text can raise the event.
    row.text->OpenHref.Add([&row](SpriteText& text, const OpenHrefEventsArg& link) { row.OpenHref(text, link); });
    return row;
}

// Captures by value, because the template runs long after the caller's variables are gone.
Engine::Template MakeTextRow(const TextOptions& look, float lineSpacing) {
    return [=](SceneObject& object) { AddRow<InfoBlock>(object, look, lineSpacing); };
}

// Only the pointer to the mark is kept, so it has to be a literal or something else that outlives
// the templates.
Engine::Template MakeListRow(float margin, const char* mark) {
    return [=](SceneObject& object) {
        // The text is indented beyond the marker: with a margin of 24 the marker starts at 24 and
        // the text at 44.
        auto& row = AddRow<ListBlock>(object, {.colorTag = "ReadingText", .left = margin + kIndent, .right = margin},
                                      kReadingSpacing);
        const TextOptions look{.text = mark, .colorTag = "TextFaint", .left = margin};
        row.marker = object.Instantiate(MakeParagraph(look), "Marker").Get<SpriteText>();
        row.marker->multiline = false;
        // The same spacing as the text, so that the marker stays level with its first line.
        row.marker->lineSpacing = kReadingSpacing;
    };
}

}  // namespace

void RegisterBlockTemplates() {
    auto& templates = Engine::Global<Engine::Templates>();
    for (const auto& [type, margin] : kFamilies) {
        const std::string folder = BlockProvider::TemplatePrefix(type) + "/";
        templates.Register(folder + "TextBlock",
                           MakeTextRow({.colorTag = "ReadingText", .left = margin, .right = margin}, kReadingSpacing));
        for (std::size_t level = 1; level <= kHeads.size(); ++level) {
            const TextOptions look{.sizeTag = kHeads[level - 1], .left = margin, .right = margin};
            templates.Register(folder + "HeaderBlock" + std::to_string(level), MakeTextRow(look, kHeadSpacing));
        }
        templates.Register(folder + "UnorderedListBlock", MakeListRow(margin, "•"));
        // The mark is empty here, as ListBlock::Init fills in the number.
        templates.Register(folder + "OrderedListBlock", MakeListRow(margin, ""));
    }
}

}  // namespace Tovu::Interface::NewsFeed
