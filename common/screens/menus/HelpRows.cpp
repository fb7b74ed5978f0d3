/*
 * Turns the help texts into rows of a single menu section. CreateHelpSections picks the loader by
 * the name of the list and wraps each entry in a row that builds one rich text from title and
 * body. The colours are written into that text as tags, so a change of style does not reach them
 * by itself. Update therefore compares the current colours with the ones last used and builds the
 * text anew when they differ.
 */
#include "common/screens/menus/HelpRows.h"

#include <fmt/format.h>

#include "common/interface/look/ColorHexExtension.h"
#include "common/interface/look/Styles.h"
#include "common/screens/help/HelpTexts.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::Menu {
namespace {

constexpr const char* kQuestions = "HELP_FAQ";
constexpr const char* kGlossary = "menuGlossary";

Engine::Color ColorOf(const char* tag) {
    return Engine::Global<Styles>().ColorByKey(tag);
}

std::string Colored(const std::string& text, const Engine::Color& color) {
    return fmt::format("<color=#{}>{}</color>", Hex(color), text);
}

// The rows form two blocks of equal length, so question i finds its answer at row i + count. With
// 3 entries the questions are rows 0 to 2 and the answers rows 3 to 5: "q2" in row 1 leads to row
// 4, which is "a2". Answers lead back to row 0. Adding or leaving out a row in either block would
// shift these targets.
std::vector<MenuItemPtr> Questions() {
    const std::vector<Help::Entry> entries = Help::LoadFAQ();
    const int count = static_cast<int>(entries.size());
    std::vector<MenuItemPtr> rows;
    for (int i = 0; i < count; ++i) {
        const std::string& question = entries[static_cast<std::size_t>(i)].title;
        rows.push_back(std::make_unique<FAQItem>(fmt::format("q{}", i + 1), question, "", i + count));
    }
    for (int i = 0; i < count; ++i) {
        const auto& [question, answer] = entries[static_cast<std::size_t>(i)];
        rows.push_back(std::make_unique<FAQItem>(fmt::format("a{}", i + 1), question, answer, 0));
    }
    return rows;
}

std::vector<MenuItemPtr> Titled(const std::vector<Help::Entry>& entries, const char* name) {
    std::vector<MenuItemPtr> rows;
    for (const auto& [title, text] : entries) {
        rows.push_back(std::make_unique<HowToItem>(fmt::format("{}{}", name, rows.size() + 1), title, text));
    }
    return rows;
}

}  // namespace

// --- Questions

std::string FAQItem::BuildText() const {
    // An empty answer marks a row of the first block, where the question itself gets the content
    // colour. In the second block only the answer does, and the question keeps the colour of the
    // text's tag.
    if (answer_.empty()) return Colored(question_, color_);
    return (question_.empty() ? "" : question_ + "\n\n") + Colored(answer_, color_);
}

void FAQItem::Init(IMenuController& controller, Control& list) {
    // Has to precede Build, because BuildText already writes this colour into the text.
    color_ = ColorOf("FAQContentColor");
    Build(list, BuildText());
    text_->colorTag = "FAQDefaultColor";
    control_->OnButtonClick.Add(
        [&controller, row = targetRow_](Button&) { controller.PerformAction("ScrollToRow", std::to_string(row)); });
}

void FAQItem::Update(Control& list) {
    if (const Engine::Color color = ColorOf("FAQContentColor"); color != color_) {
        color_ = color;
        text_->SetText(BuildText());
    }
    TextMenuItem::Update(list);
}

// --- Instructions

// A title with a text below it steps back behind that.
std::string HowToItem::BuildText() const {
    // The tag of the whole text is "HowToTitleColor", so an untagged body appears in the title's
    // colour, while the title above it is set in the text colour.
    return body_.empty() ? Colored(title_, titleColor_) : Colored(title_, textColor_) + "\n" + body_;
}

void HowToItem::Init(IMenuController&, Control& list) {
    // The two colours have not been looked up yet; the first Update does that and sets the text
    // again if they differ.
    Build(list, BuildText());
    text_->colorTag = "HowToTitleColor";
    control_->SetMouseControl(false);
}

void HowToItem::Update(Control& list) {
    const Engine::Color title = ColorOf("HowToTitleColor");
    const Engine::Color text = ColorOf("HowToTextColor");
    if (title != titleColor_ || text != textColor_) {
        titleColor_ = title;
        textColor_ = text;
        text_->SetText(BuildText());
    }
    TextMenuItem::Update(list);
}

// --- Lists

bool IsHelpList(const std::string& listName) {
    return listName == kQuestions || listName == kGlossary || listName.starts_with("HOWTO");
}

// Any name other than the two constants is taken for a list of instructions, so callers should ask
// IsHelpList first. There is one section without a name even when the loader returns nothing.
std::vector<SectionDescription> CreateHelpSections(const std::string& listName) {
    std::vector<SectionDescription> sections(1);
    if (listName == kQuestions) {
        sections[0].items = Questions();
    } else if (listName == kGlossary) {
        sections[0].items = Titled(Help::LoadGlossary(), "Glossary");
    } else {
        sections[0].items = Titled(Help::LoadHowTo(listName), "HowTo");
    }
    return sections;
}

}  // namespace Tovu::Interface::Menu
