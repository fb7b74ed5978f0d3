#pragma once

#include <string>

#include "common/content/markdown/MarkdownParser.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Interface::NewsFeed {

// A block of an article as a row, as high as its text.
class InfoBlock : public Control {
public:
    Engine::Ref<SpriteText> text;
    SpriteText::HrefEvent OpenHref;  // a link in the text

    virtual void Init(const Markdown::IBlock& block);
    virtual void SetTopSpace(float space) { text->borderMax.y = space; }
    virtual void SetBottomSpace(float space) { text->borderMin.y = space; }
    void UpdateFontSizeTag(const std::string& tag) { text->SetCharacterSizeTag(tag); }

    // Wraps the text in a row of this width, in design points.
    void UpdateSize(float width);
    // With its spaces; 0 for a row without a text.
    float TextHeight() const;
};

// One with a dot or a number before it.
class ListBlock : public InfoBlock {
public:
    Engine::Ref<SpriteText> marker;

    void Init(const Markdown::IBlock& block) override;
    void SetTopSpace(float space) override;
    void SetBottomSpace(float space) override;
};

// Where the rows come from.
namespace BlockProvider {

// Who shows them: each has templates of its own.
enum class TemplateType { NewsFeed, InfoCard, Quizzes };

// "HeaderBlock2"; empty for a block of an unknown kind.
std::string TemplateName(const Markdown::IBlock& block);
std::string TemplatePrefix(TemplateType type);
// An empty row below the parent, inactive. Null when there is no template for it.
InfoBlock* Create(const Markdown::IBlock& block, TemplateType type, Engine::SceneObject& parent);

}  // namespace BlockProvider

// Makes the rows of all three known.
void RegisterBlockTemplates();

}  // namespace Tovu::Interface::NewsFeed
