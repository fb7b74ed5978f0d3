/*
 * Fills the rows of an article and finds the template for each block. Create picks the template by
 * the block's kind and the place that shows it, and hands back an inactive row without content.
 * The row then needs Init for its text and the spaces above and below, and UpdateSize after these,
 * because the height is measured from all of them.
 */
#include "common/content/markdown/InfoBlock.h"

#include "common/foundation/basics/Extensions.h"
#include "common/interface/look/ColorHexExtension.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::NewsFeed {

using Engine::Global;

void InfoBlock::Init(const Markdown::IBlock& block) {
    // Bold words stand out by their colour, too.
    const std::string strong = "<b><color=#" + Hex(Global<Styles>().ColorByKey("Text")) + ">";
    // The marker stands in for these characters in the shown text of links; here they become
    // readable again.
    std::string shown = Replace(block.Text, Markdown::AutoLinkPreventionMarker, "://");
    shown = Replace(std::move(shown), "<b>", strong);
    // The colour is closed before the bold, in the reverse order of opening.
    text->SetText(Replace(std::move(shown), "</b>", "</color></b>"));
}

// The borders at the sides are taken off first: a width of 400 with 24 on both sides leaves 352
// for the text. The height is read only after that, since it depends on how the text wraps.
void InfoBlock::UpdateSize(float width) {
    text->SetExpectedWidth(width - text->borderMin.x - text->borderMax.x);
    designSize.y = TextHeight();
}

float InfoBlock::TextHeight() const {
    // Without this, an empty row would still take up its spaces.
    if (text->Text().empty()) return 0;
    return EvenSize(WholePixel(text->designSize.y + text->borderMin.y + text->borderMax.y));
}

void ListBlock::Init(const Markdown::IBlock& block) {
    InfoBlock::Init(block);
    const auto* item = dynamic_cast<const Markdown::OrderedListBlock*>(&block);
    // An index of 3 shows as "3."; other lists keep the mark from their template.
    if (item) marker->SetText(std::to_string(item->Index) + ".");
}

void ListBlock::SetTopSpace(float space) {
    InfoBlock::SetTopSpace(space);
    // The marker is a text of its own and must move down with the first line.
    marker->borderMax.y = space;
}

void ListBlock::SetBottomSpace(float space) {
    InfoBlock::SetBottomSpace(space);
    marker->borderMin.y = space;
}

namespace BlockProvider {

// The first match wins, so a kind that derives from another must be tested before it.
std::string TemplateName(const Markdown::IBlock& block) {
    if (const auto* header = dynamic_cast<const Markdown::HeaderBlock*>(&block)) {
        return "HeaderBlock" + std::to_string(header->Level);
    }
    if (dynamic_cast<const Markdown::TextBlock*>(&block)) return "TextBlock";
    if (dynamic_cast<const Markdown::OrderedListBlock*>(&block)) return "OrderedListBlock";
    if (dynamic_cast<const Markdown::UnorderedListBlock*>(&block)) return "UnorderedListBlock";
    return {};
}

std::string TemplatePrefix(TemplateType type) {
    switch (type) {
        case TemplateType::InfoCard:
            return "Templates/Interface/InfoCard/Blocks";
        case TemplateType::Quizzes:
            return "Templates/Interface/Quizzes/Blocks";
        case TemplateType::NewsFeed:
            break;
    }
    // Also the answer for a value outside the enumeration.
    return "Templates/Interface/NewsFeed/Blocks";
}

InfoBlock* Create(const Markdown::IBlock& block, TemplateType type, Engine::SceneObject& parent) {
    const std::string name = TemplateName(block);
    if (name.empty()) {
        Engine::Log::Error("Unknown Markdown block type");
        return nullptr;
    }
    const Engine::Template* build = Global<Engine::Templates>().Find(TemplatePrefix(type) + "/" + name);
    // A missing template is passed over without a log entry, unlike an unknown kind of block;
    // callers have to expect null in both cases.
    if (!build) return nullptr;
    const auto inactive = [build](Engine::SceneObject& object) {
        (*build)(object);
        // Switched off as part of the build, so that the row is already inactive when the caller
        // gets it.
        object.SetActive(false);
    };
    return parent.Instantiate(inactive, name).Get<InfoBlock>();
}

}  // namespace BlockProvider
}  // namespace Tovu::Interface::NewsFeed
