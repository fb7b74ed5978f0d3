#include "common/screens/menus/TextRows.h"

#include <fmt/format.h>

#include "common/foundation/startup/Identity.h"
#include "common/foundation/startup/Versions.h"
#include "common/foundation/texts/CalendarTime.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/look/ColorHexExtension.h"
#include "common/interface/look/Styles.h"
#include "common/screens/menus/MenuDescription.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::Menu {
namespace {

constexpr float kMargins = 20;  // above and below a text, together

std::string Replace(std::string text, std::string_view mark, const std::string& value) {
    // The search goes on behind the inserted value, so a value that contains the mark is not
    // replaced again. The mark must not be empty, or the loop would never end.
    for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos; at += value.size()) {
        text.replace(at, mark.size(), value);
    }
    return text;
}

std::string WithYear(const std::string& text) {
    const int year = CalendarTime::Local(Engine::Global<Engine::Clock>().Utc()).year;
    return Replace(text, "%{RT_YEAR}", std::to_string(year));
}

std::string VersionText() {
    const auto& versions = Engine::Global<Versions>();
    // The value ends with a line break, so what follows the version starts on a new line.
    return Replace(Localization::Common("COMMON_VERSION"), "%{RT_VERSION}",
                   fmt::format("{} {}\n", versions.version.ToString(), versions.gitHash));
}

std::string LocalizeOptional(const std::string& key) {
    return key.empty() ? key : MenuUtils::Localize(key);
}

}  // namespace

std::string ColorToHex(const Engine::Color& color) {
    return Hex(color).substr(0, 6);
}

// --- What all have in common

void TextMenuItem::Build(Control& list, const std::string& text) {
    control_ = &MenuBuilder::Create<ListItem>("ListItemSimple", list);
    text_ = control_->text;
    text_->multiline = true;
    text_->hasVerticalLimit = false;
    text_->SetText(text);
    // In a LinkItem this call also fetches the colour and writes the text again, so control_ and
    // text_ must be set by now.
    Update(list);
    control_->Object().SetActive(false);
}

void TextMenuItem::Update(Control& list) {
    text_->SetExpectedWidth(list.Size(true).x - 2 * text_->borderMin.x);
}

float TextMenuItem::Space() const {
    if (!isVisible_) return 0;
    const Control* list = control_->Parent();
    // Set here as well, since the list may be measured before the next update. A list 360 wide
    // with a border of 16 gives 360 - 32 = 328.
    text_->SetExpectedWidth(list->Size(true).x - 2 * text_->borderMin.x);
    return text_->designSize.y + kMargins;
}

TextItem::TextItem(std::string name, const std::string& text)
    : TextMenuItem(std::move(name)), content_(MenuUtils::Localize(text)) {}

void TextItem::Init(IMenuController&, Control& list) {
    Build(list, content_);
    control_->SetMouseControl(false);
}

// --- Links

LinkItem::LinkItem(Parts parts) : TextMenuItem(parts.name.empty() ? "Credits" : parts.name), parts_(std::move(parts)) {
    // Compared before the next line turns the key into its text. This one key gets the version in
    // front; other texts get it where they carry the mark.
    const bool beginsWithVersion = parts_.beforeLink == "HELP_CREDITS_TOVU_LABEL1";
    parts_.beforeLink = LocalizeOptional(parts_.beforeLink);
    parts_.beforeLink = beginsWithVersion ? VersionText() + parts_.beforeLink
                                          : Replace(parts_.beforeLink, "%{RT_COMMON_VERSION}", VersionText());
    parts_.link = MenuUtils::Localize(parts_.link);
    parts_.afterLink = WithYear(ReplaceAppName(LocalizeOptional(parts_.afterLink)));
    if (parts_.linkColorTag.empty()) parts_.linkColorTag = "MainInterface";
}

std::string LinkItem::BuildText() const {
    std::string text = parts_.beforeLink;
    // Puts one space between parts and none around missing ones: "See" and "Help" without a last
    // part give "See Help".
    const auto append = [&text](const std::string& part) {
        if (part.empty()) return;
        if (!text.empty()) text += ' ';
        text += part;
    };
    if (!parts_.link.empty()) append(fmt::format("<color=#{}>{}</color>", ColorToHex(color_), parts_.link));
    append(parts_.afterLink);
    return text;
}

void LinkItem::Init(IMenuController& controller, Control& list) {
    Build(list, BuildText());
    text_->richText = true;
    // A tap anywhere on the row opens the link. The controller is held by reference and must
    // outlive the row.
    control_->OnButtonClick.Add([&controller, url = parts_.url](Button&) { controller.PerformAction("OpenUrl", url); });
}

void LinkItem::Update(Control& list) {
    const Engine::Color color = Engine::Global<Styles>().ColorByKey(parts_.linkColorTag);
    // Checked at each update, so a change of style recolours the link, while the text is built
    // anew only when the colour differs.
    if (color != color_) {
        color_ = color;
        text_->SetText(BuildText());
    }
    TextMenuItem::Update(list);
}

// --- The last row

void CopyrightMenuItem::Init(IMenuController&, Control& list) {
    control_ = &MenuBuilder::Create("Menu/Copyright", list);
    // The name must match the child that the template makes; without it the row stays as the
    // template made it.
    if (auto* text = GetChildRecursively<SpriteText>(*control_, "Text")) {
        text->SetText(WithYear(MenuUtils::Localize(text_)));
    }
    control_->Object().SetActive(false);
}

}  // namespace Tovu::Interface::Menu
