#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/interface/buttons/CheckBox.h"
#include "common/screens/menus/MenuContracts.h"
#include "common/services/links/AppIds.h"

// Rows that hand a tap on to the application.
namespace Tovu::Interface::Menu {

// Texts are keys; empty for none.
struct ActionRowOptions {
    std::string text;
    std::string textColorTag;
    std::string comment;
    std::optional<std::string> description;
    std::string icon;    // a template below "Menu/Icons/"
    std::string button;  // a template below "Buttons/"
    std::string action;
    std::string parameter;
};

class SimpleMenuItem : public IMenuItem {
public:
    explicit SimpleMenuItem(ActionRowOptions options) : options_(std::move(options)) {}

    void Init(IMenuController& controller, Control& list) override;
    Control* GetControl() const override { return control_.Get(); }
    float Space() const override;
    std::string Name() const override { return options_.text; }
    void SetIsVisible(bool visible) override { isVisible_ = visible; }

    static bool IsIconAvailable(const std::string& icon);

protected:
    virtual void PrepareIcon();
    virtual void Click();
    Control& AddIconHolder() const;

    ActionRowOptions options_;
    // Templates; the second one is below "Menu/Icons/".
    std::string rowTemplate_ = "ListItem";
    std::string iconHolderTemplate_ = "Icon";
    IMenuController* controller_ = nullptr;
    Engine::Ref<ListItem> control_;
    bool isVisible_ = true;
};

// With a comment, and a picture of its own in the place of the icon's.
class AlternateIconsMenuItem : public SimpleMenuItem {
public:
    using SimpleMenuItem::SimpleMenuItem;
    void Init(IMenuController& controller, Control& list) override;
    float Space() const override;
};

// Another application of the maker; a tap opens its page in the store.
class AppMenuItem : public SimpleMenuItem {
public:
    explicit AppMenuItem(Service::Apps::AppInfo info);

protected:
    void PrepareIcon() override;

private:
    Service::Apps::AppInfo info_;
};

// The news, with the number of those that nobody has read yet.
class NewsFeedMenuItem : public SimpleMenuItem {
public:
    using SimpleMenuItem::SimpleMenuItem;
    void Init(IMenuController& controller, Control& list) override;
    void OnUpdateNewsCount(int count);

private:
    Engine::Ref<SpriteText> counter_;
    int count_ = 0;
};

// Shows what is chosen at present; a tap opens the page for another choice.
class ChoiceMenuItem : public SimpleMenuItem {
public:
    struct Choice {
        std::string name;
        std::string textValue;  // of the controller; empty for a text that stays
        std::string text;
        std::string commentValue;
        std::string icon;
        std::string action;
    };
    explicit ChoiceMenuItem(Choice choice);
    static Choice Language();
    static Choice Location();
    static Choice Reminder(const std::string& icon);

    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    float Space() const override;
    std::string Name() const override { return choice_.name; }

private:
    Choice choice_;
};

// Five stars and a button that sends them.
class RateMenuItem : public IMenuItem {
public:
    RateMenuItem(std::string text, std::string textColorTag)
        : text_(std::move(text)), textColorTag_(std::move(textColorTag)) {}

    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    Control* GetControl() const override { return control_.Get(); }
    float Space() const override { return isVisible_ ? 80 : 0; }
    std::string Name() const override { return text_; }
    void SetIsVisible(bool visible) override { isVisible_ = visible; }

private:
    std::string text_;
    std::string textColorTag_;
    Engine::Ref<ListItem> control_;
    Engine::Ref<Control> submit_;
    std::vector<Engine::Ref<CheckBox>> stars_;
    bool isVisible_ = true;
};

}  // namespace Tovu::Interface::Menu
