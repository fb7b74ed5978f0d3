#pragma once

#include "common/screens/menus/MenuDescription.h"
#include "common/screens/menus/TextRows.h"

// The lists of a menu that are made of help texts instead of descriptions.
namespace Tovu::Interface::Menu {

// A question, alone or with its answer; a tap leads to another row.
class FAQItem : public TextMenuItem {
public:
    FAQItem(std::string name, std::string question, std::string answer, int targetRow)
        : TextMenuItem(std::move(name)),
          question_(std::move(question)),
          answer_(std::move(answer)),
          targetRow_(targetRow) {}

    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    std::string BuildText() const;

private:
    std::string question_;
    std::string answer_;
    int targetRow_;
    Engine::Color color_;
};

// A title and what belongs to it.
class HowToItem : public TextMenuItem {
public:
    HowToItem(std::string name, std::string title, std::string text)
        : TextMenuItem(std::move(name)), title_(std::move(title)), body_(std::move(text)) {}

    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    std::string BuildText() const;

private:
    std::string title_;
    std::string body_;
    Engine::Color titleColor_;
    Engine::Color textColor_;
};

// "HELP_FAQ", "menuGlossary" and all names that begin with "HOWTO".
bool IsHelpList(const std::string& listName);
// All questions first, then all of them again with their answers.
std::vector<SectionDescription> CreateHelpSections(const std::string& listName);

}  // namespace Tovu::Interface::Menu
