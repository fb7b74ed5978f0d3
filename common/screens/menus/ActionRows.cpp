/*
 * Builds the rows that turn a tap into a named action, which the menu's controller then performs
 * with the row's parameter. Init makes a hidden control from a template, fills in the texts and
 * connects the clicks; Space later gives the height the row asks for, 0 while it is invisible.
 * Most rows here extend the Init of SimpleMenuItem: what they change in options_ has to come
 * before that call, what they add to control_ after it. Click handlers keep plain pointers to the
 * row or references to the controller, so both must live as long as the control can be tapped.
 */
#include "common/screens/menus/ActionRows.h"

#include <algorithm>

#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/UIUtils.h"
#include "common/screens/menus/MenuDescription.h"
#include "common/services/links/AppIconsLoader.h"
#include "engine/base/Log.h"

namespace Tovu::Interface::Menu {
namespace {

const std::string kIcons = "Menu/Icons/";

// MenuBuilder has already styled the new row, but before it had this tag, so the style pass has to
// run again once the tag is set.
void SetTextColor(const ListItem& row, const std::string& tag) {
    if (!tag.empty()) row.text->colorTag = tag;
    UIUtils::ChangeStyleRecursively(row.Object());
}

}  // namespace

// An empty name is ruled out first, as it would otherwise look up the bare folder "Menu/Icons/".
bool SimpleMenuItem::IsIconAvailable(const std::string& icon) {
    return !icon.empty() && MenuBuilder::Exists(kIcons + icon);
}

void SimpleMenuItem::Init(IMenuController& controller, Control& list) {
    controller_ = &controller;
    control_ = &MenuBuilder::Create<ListItem>(rowTemplate_, list);
    ListItem& row = *control_;
    SetTextColor(row, options_.textColorTag);
    // This call is virtual. An override can count on controller_ and control_, but the texts are
    // not set yet.
    PrepareIcon();
    row.SetText(MenuUtils::Localize(options_.text));
    if (options_.description) row.SetDescription(MenuUtils::Localize(*options_.description));
    if (!options_.button.empty()) {
        auto& button = MenuBuilder::Create<Button>("Buttons/" + options_.button, row);
        button.OnButtonClick.Add([this](Button&) { Click(); });
        row.SetRight(&button);
    }
    row.OnButtonClick.Add([this](Button&) { Click(); });
    row.Object().SetActive(false);
}

// Needs control_, so it can only be called once Init has made the row. The holder goes to the left
// slot, where AlternateIconsMenuItem looks for it again.
Control& SimpleMenuItem::AddIconHolder() const {
    auto& holder = MenuBuilder::Create(kIcons + iconHolderTemplate_, *control_);
    control_->SetLeft(&holder);
    return holder;
}

void SimpleMenuItem::PrepareIcon() {
    if (options_.icon.empty()) return;
    Control& holder = AddIconHolder();
    // Create throws for an icon without a template. Catching that here costs the row only its
    // picture: the empty holder stays and the rest of Init goes on. The holder itself is made
    // outside the try, so a missing holder template still ends Init.
    try {
        MenuBuilder::Create(kIcons + options_.icon, holder);
    } catch (const std::exception& error) {
        Engine::Log::Error("LOADING ERROR: " + kIcons + options_.icon + " exception: " + error.what());
    }
}

void SimpleMenuItem::Click() {
    controller_->PlayClick();
    controller_->PerformAction(options_.action, options_.parameter);
}

float SimpleMenuItem::Space() const {
    return isVisible_ ? control_->GetHeightWithDescription(controller_->DefaultItemHeight()) : 0;
}

// --- With a comment

void AlternateIconsMenuItem::Init(IMenuController& controller, Control& list) {
    SimpleMenuItem::Init(controller, list);
    if (!options_.comment.empty()) control_->SetComment(MenuUtils::Localize(options_.comment));
    // Without an icon in the options PrepareIcon made no holder, so Left() can be null and there
    // is no picture to replace. The parameter has two uses: it goes along with the action and also
    // names the texture.
    const Control* holder = control_->Left();
    auto* icon = holder ? holder->Object().GetBelow<SpriteBase>() : nullptr;
    if (icon && !options_.parameter.empty()) {
        icon->SetTexture("Textures/Interface/AlternateIcons", options_.parameter);
    }
}

// Fixed height, unlike the base class, which measures the description too. A description would get
// no room of its own here.
float AlternateIconsMenuItem::Space() const {
    return isVisible_ ? controller_->DefaultItemHeight() : 0;
}

// --- Other applications

AppMenuItem::AppMenuItem(Service::Apps::AppInfo info)
    : SimpleMenuItem({.text = info.title, .action = "OpenMarket", .parameter = info.name}), info_(std::move(info)) {
    // Localize is expected to hand back the key itself when there is no text for it. Only a key
    // that really has a text becomes the description; otherwise the row would show the raw key.
    const std::string key = "APP_DESCRIPTION_" + info_.identifier;
    if (Localization::Localize(key) != key) options_.description = key;
}

void AppMenuItem::PrepareIcon() {
    // The loader's callback may find the row already gone, so it holds a Ref and tests it instead
    // of using the plain reference. The wanted size is in pixels: a holder 40 points wide at a
    // scale of 2 asks for 80.
    const Engine::Ref<Control> holder = &AddIconHolder();
    Service::Apps::AppIconsLoader::Load(
        info_, holder->designSize.x * holder->PixelScale(),
        [holder](const Service::Apps::AppInfo&, const std::shared_ptr<Engine::Texture>& texture) {
            if (!holder || !texture) return;
            auto& image = MenuBuilder::Create<SpriteBase>(kIcons + "Image", *holder);
            image.SetTexture(texture);
            image.Object().SetLayerOfSubtree(holder->Object().Layer());
        });
}

// --- News

void NewsFeedMenuItem::Init(IMenuController& controller, Control& list) {
    // Both must go before the base Init runs, since that would create the description and put a
    // button into the right slot, which the counter needs.
    options_.description.reset();
    options_.button.clear();
    SimpleMenuItem::Init(controller, list);
    counter_ = &MenuBuilder::Create<SpriteText>("NewsFeed/MenuItemCounter", *control_);
    control_->SetRight(counter_.Get());
    // A count that came in before Init was only stored, because there was no counter yet. It is
    // shown now.
    OnUpdateNewsCount(count_);
}

void NewsFeedMenuItem::OnUpdateNewsCount(int count) {
    count_ = count;
    if (!counter_) return;
    counter_->SetText(count > 100 ? "99+" : std::to_string(count));
    counter_->SetActive(count > 0);
    control_->UpdateBorders();
}

// --- Choices

ChoiceMenuItem::ChoiceMenuItem(Choice choice)
    : SimpleMenuItem({.text = choice.text, .icon = choice.icon, .button = "ChildButton", .action = choice.action}),
      choice_(std::move(choice)) {}

// Leaves text empty, as the title comes from the controller's "Language" value on each Update.
ChoiceMenuItem::Choice ChoiceMenuItem::Language() {
    return {.name = "Language",
            .textValue = "Language",
            .commentValue = "LanguageComment",
            .icon = "Language",
            .action = "OpenLanguage"};
}

ChoiceMenuItem::Choice ChoiceMenuItem::Location() {
    return {.name = "Location",
            .textValue = "Location",
            .commentValue = "LocationComment",
            .icon = "Location",
            .action = "OpenLocation"};
}

// Has no textValue, so the title stays the one that Init sets and only the comment follows the
// controller.
ChoiceMenuItem::Choice ChoiceMenuItem::Reminder(const std::string& icon) {
    return {.name = "Reminder", .commentValue = "ReminderAlert", .icon = icon, .action = "OpenReminder"};
}

void ChoiceMenuItem::Init(IMenuController& controller, Control& list) {
    // Done before the base Init, so that an icon without a template leaves neither an empty holder
    // nor an error in the log.
    if (!IsIconAvailable(options_.icon)) options_.icon.clear();
    SimpleMenuItem::Init(controller, list);
    if (choice_.textValue.empty()) control_->SetText(Localization::Common("COMMON_ALERT"));
    Update(list);
}

void ChoiceMenuItem::Update(Control&) {
    // A value that cannot be had comes back from GetValue as an empty string, which leaves the
    // text blank instead of stopping the update.
    if (!choice_.textValue.empty()) control_->SetText(controller_->GetValue<std::string>(choice_.textValue));
    control_->SetComment(controller_->GetValue<std::string>(choice_.commentValue));
}

float ChoiceMenuItem::Space() const {
    return isVisible_ ? controller_->DefaultItemHeight() : 0;
}

// --- Stars

void RateMenuItem::Init(IMenuController& controller, Control& list) {
    control_ = &MenuBuilder::Create<ListItem>("ListItemRate", list);
    SetTextColor(*control_, textColorTag_);
    control_->SetText(MenuUtils::Localize(text_));
    control_->Object().SetActive(false);
    const Engine::SceneObject* stars = FindBreadthFirst(control_->Object(), "Stars");
    for (int i = 0; stars && i < 5; ++i) {
        const Engine::SceneObject* star = stars->Find("star" + std::to_string(i));
        auto* box = star ? star->Get<CheckBox>() : nullptr;
        if (!box) continue;
        // The place counts the boxes found, not the number in the name. If "star2" were missing,
        // "star3" would get place 2, which keeps places and indexes of stars_ equal.
        const std::size_t place = stars_.size();
        // All stars start switched on, so sending without touching them gives the full count.
        box->SetOn(true);
        // Switches on all stars up to the tapped one and the later ones off. A tap on place 2
        // leaves 0, 1 and 2 on, and the submit button then sends "3".
        box->OnButtonClick.Add([this, place](Button&) {
            for (std::size_t j = 0; j < stars_.size(); ++j) stars_[j]->SetOn(j <= place);
        });
        stars_.push_back(box);
    }
    auto* submit = GetChildRecursively<Button>(*control_, "ButtonSubmit");
    if (!submit) return;
    submit_ = submit;
    submit->OnButtonClick.Add([this, &controller](Button&) {
        controller.PlayClick();
        const auto count = std::ranges::count_if(stars_, [](const auto& star) { return star->GetOn(); });
        controller.PerformAction("RateWithValue", std::to_string(count));
    });
}

void RateMenuItem::Update(Control& list) {
    // The button grows with the list up to 120: a list 320 wide gives 100, one of 340 or more
    // gives 120.
    if (submit_) submit_->designSize.x = std::min(list.Size(true).x - 220, 120.0f);
}

}  // namespace Tovu::Interface::Menu
