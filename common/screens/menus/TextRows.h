#pragma once

#include <string>

#include "common/screens/menus/MenuContracts.h"
#include "engine/math/Color.h"

// Rows with running text.
namespace Tovu::Interface::Menu {

// A text as wide as the list and as high as it needs to be.
class TextMenuItem : public IMenuItem {
public:
    explicit TextMenuItem(std::string name) : name_(std::move(name)) {}

    void Update(Control& list) override;
    Control* GetControl() const override { return control_.Get(); }
    float Space() const override;
    std::string Name() const override { return name_; }
    void SetIsVisible(bool visible) override { isVisible_ = visible; }

protected:
    void Build(Control& list, const std::string& text);

    std::string name_;
    Engine::Ref<ListItem> control_;
    Engine::Ref<SpriteText> text_;
    bool isVisible_ = true;
};

class TextItem : public TextMenuItem {
public:
    TextItem(std::string name, const std::string& text);
    void Init(IMenuController& controller, Control& list) override;

private:
    std::string content_;
};

// A paragraph with a link in it. Its texts may hold the marks for the application's name, its version and the year.
class LinkItem : public TextMenuItem {
public:
    struct Parts {
        std::string name;
        std::string beforeLink;
        std::string link;
        std::string afterLink;
        std::string url;
        std::string linkColorTag;
    };
    explicit LinkItem(Parts parts);
    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    std::string BuildText() const;

private:
    Parts parts_;  // with the texts instead of the keys
    Engine::Color color_{0, 0, 0, 0};
};

// Stands at the lower end of a page that is not full.
class CopyrightMenuItem : public IMenuItem {
public:
    explicit CopyrightMenuItem(std::string text) : text_(std::move(text)) {}
    void Init(IMenuController& controller, Control& list) override;
    Control* GetControl() const override { return control_.Get(); }
    float Space() const override { return -1; }
    std::string Name() const override { return "Copyright"; }

protected:
    std::string text_;
    Engine::Ref<Control> control_;
};

// "ff8000"
std::string ColorToHex(const Engine::Color& color);

}  // namespace Tovu::Interface::Menu
