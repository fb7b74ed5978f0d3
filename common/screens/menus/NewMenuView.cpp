/*
 * Runs a menu as a stack of pages that slide in and out. Init reads the description, OnStart opens
 * the first page, and OpenItem makes a page on its first visit, keeps it in tabs_ and pushes it on
 * stack_, whose last entry is the current one. A move sets left_ and right_ and calls Slide;
 * OnUpdate then shifts both until FinishSlide runs the stored end step and clears them. A filled
 * slideEnds_ is the sign that a slide is under way.
 */
#include "common/screens/menus/NewMenuView.h"

#include <unicode/locid.h>
#include <unicode/unistr.h>

#include "common/foundation/sound/Click.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Bars.h"
#include "common/screens/menus/HelpRows.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Interface::Menu {
namespace {

using Engine::Global;
using Engine::SceneObject;

constexpr const char* kFirstPage = "MENU";

// Upper case depends on the language: in Turkish, "i" becomes a capital with a dot.
std::string ToUpper(const std::string& text) {
    std::string result;
    icu::UnicodeString::fromUTF8(text)
        .toUpper(icu::Locale(Localization::ActiveLanguage().c_str()))
        .toUTF8String(result);
    return result;
}

}  // namespace

// --- Pages

void NewMenuTab::SetTitle(const std::string& title) {
    if (auto* text = bar ? dynamic_cast<SpriteText*>(bar->centerControl.Get()) : nullptr) text->SetText(title);
}

void NewMenuTab::SetShift(float shift) {
    // Both bounds move by the same amount, so a shift of 100 moves the page without making it
    // narrower.
    borderMin.x = shift;
    borderMax.x = -shift;
}

void NewMenuTab::SetBackAction(std::function<void()> action) {
    auto* button = bar ? dynamic_cast<Button*>(bar->leftControl.Get()) : nullptr;
    if (!button) return;
    // Has to come before the action is moved into the handler, which leaves it unspecified. An
    // empty action hides the button.
    button->Object().SetActive(static_cast<bool>(action));
    button->OnButtonClick.Assign([action = std::move(action)](Button&) {
        if (action) action();
    });
}

void NewMenuTab::ScrollToRow(int row, bool animated) {
    // The row is counted within the first section; content that is no list ignores the call.
    if (auto* list = dynamic_cast<ListControl*>(content.Get())) list->ScrollToItem(0, row, animated);
}

void NewMenuTab::ResetContent() {
    if (auto* list = dynamic_cast<ListControl*>(content.Get())) list->ResetContent();
}

void NewMenuTab::SetEditTextVisibility(bool visible) {
    if (!editText) return;
    editText->SetVisibility(visible);
    // The keyboard is put away in both cases, so a page that opens does not bring it up.
    editText->TurnKeyboard(false);
}

void NewMenuTab::Open() {
    SetEditTextVisibility(true);
    ResetContent();
    if (auto* list = dynamic_cast<NewMenuList*>(content.Get())) list->Open();
    if (editText) editText->SetText("");
}

void NewMenuTab::Close() {
    SetEditTextVisibility(false);
    if (auto* list = dynamic_cast<NewMenuList*>(content.Get())) list->Close();
}

// --- The view

void NewMenuView::Init(IMenuController& controller, const std::string& path) {
    controller_ = &controller;
    // A file that cannot be read gives null, in which no page is found; OpenItem then returns
    // false for it.
    description_ = ReadMenuDescription(
        path.empty() ? Engine::Files::Join(Global<Engine::Folders>().ReadOnlyData(), "menu.json") : path);
}

void NewMenuView::OnStart() {
    if (controller_) {
        OpenItem(kFirstPage, {.immediately = true, .createDefaultBar = controller_->UseDefaultRootTitleBar()});
    }
}

NewMenuTab& NewMenuView::FindOrMake(const std::string& name, const PageOptions& options) {
    // A page is made once and used again, so the options for the default bar and its search field
    // count only on the first visit.
    if (const auto known = tabs_.find(name); known != tabs_.end() && known->second) return *known->second;
    const auto member = description_.find(name);
    if (member == description_.end()) throw MenuError("there is no page " + name);
    // Help pages need a member in the description too, although their sections come from
    // elsewhere.
    const bool isHelp = IsHelpList(name);
    std::vector<SectionDescription> sections =
        isHelp ? CreateHelpSections(name) : MenuUtils::CreateSections(name, *member);
    auto& list = Object().AddChild(name).Add<NewMenuList>();
    try {
        list.floatingHeader = floatingHeader;
        list.minInset = topInset;
        list.discreteMagnet = !isHelp;  // long texts rest anywhere
        list.Init(name, std::move(sections), *controller_);
        list.SetMouseControl(true);
        return AddChild(name, list, options.createDefaultBar, options.hasSearchField);
    } catch (...) {
        // The list is already in the scene by now and would stay there without a page. The
        // sections were made before it, so a wrong row gets no list at all.
        list.Object().Destroy();
        throw;
    }
}

NewMenuTab& NewMenuView::AddChild(const std::string& name, Control& content, bool createDefaultBar,
                                  bool hasSearchField) {
    SceneObject& place = safeZoneControl ? safeZoneControl->Object() : Object();
    auto& tab = place.AddChild(name).Add<NewMenuTab>();
    tab.anchor = {Anchor::BothSides, Anchor::BothSides};
    tab.content = &content;
    content.Object().SetName("Content");
    content.Object().SetParent(tab.Object());
    content.anchor = {Anchor::BothSides, Anchor::BothSides};
    if (createDefaultBar) {
        tab.bar =
            tab.Object().Instantiate(MakeTitleBar({.hasSearchField = hasSearchField}), "Bar").Get<NavigationBar>();
        tab.editText = tab.bar->Object().GetBelow<EditText>();
        // Keeps the content clear of the bar, by exactly the bar's height.
        content.borderMax.y = tab.bar->designSize.y;
    }
    UIUtils::ChangeStyleRecursively(tab.Object());
    tab.SetBackAction([this] { OnBackButtonPressed(); });
    // A new page stays hidden until OpenItem shows it.
    tab.Object().SetActive(false);
    tabs_[name] = &tab;
    return tab;
}

bool NewMenuView::OpenItem(const std::string& name, const PageOptions& options) {
    NewMenuTab* opened = nullptr;
    try {
        opened = &FindOrMake(name, options);
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("NewMenuView.OpenItem: ") + error.what());
        return false;
    }
    if (opened == CurrentTab()) return true;  // also for a second tap, while it slides in
    // The end step of a running slide reads left_ and right_, so it must run before they are set
    // to other pages.
    FinishSlide();
    left_ = CurrentTab();
    if (left_) left_->Close();
    right_ = opened;
    // Set before the title, which goes to whatever bar the page has at that moment.
    if (options.bar) opened->bar = options.bar;
    const std::string title = MenuUtils::Localize(options.title.empty() ? name : options.title);
    opened->SetTitle(options.isTitleUpper ? ToUpper(title) : title);
    // The page is moved one width to the right before it is shown, or it would cover the old one
    // for a moment.
    opened->SetShift(Size(true).x);
    opened->SetActive(true);
    opened->Open();
    stack_.push_back(opened);
    Slide(0, -1, [this] {
        if (left_) left_->SetActive(false);
        if (right_) right_->SetShift(0);
    });
    if (options.immediately) FinishSlide();
    return true;
}

void NewMenuView::OnBackButtonPressed() {
    if (IsListAnimating()) return;
    PlayClick();
    // The first page is not taken off the stack, so it is still the current one when the panel
    // opens again.
    if (stack_.size() < 2) {
        Close();
        return;
    }
    right_ = stack_.back();
    stack_.pop_back();
    if (right_) right_->Close();
    // With the top page popped, the current one is the page before it.
    left_ = CurrentTab();
    left_->SetShift(-Size(true).x);
    left_->SetActive(true);
    left_->Open();
    Slide(-1, 0, [this] {
        if (right_) {
            right_->SetActive(false);
            right_->ScrollToRow(0, false);  // the next visit begins at its top
        }
        if (left_) left_->SetShift(0);
    });
}

// --- Sliding

void NewMenuView::Slide(float from, float to, std::function<void()> ends) {
    slideEnds_ = std::move(ends);
    slide_.OnFinish.Assign([this] { FinishSlide(); });
    // The target goes first here, ahead of the start value.
    slide_.StartAnimation(to, from, animationCurve, openingTime);
}

void NewMenuView::FinishSlide() {
    if (!slideEnds_) return;
    // The step is taken out before it runs, so the view no longer counts as animating and a nested
    // call returns at once. The pages are cleared only afterwards, since the step needs them.
    std::exchange(slideEnds_, {})();
    left_ = right_ = nullptr;
}

void NewMenuView::ApplyShift(float shift) {
    const float width = Size(true).x;
    // With a width of 400 and a shift of -0.25, the left page stands at -100 and the right one at
    // 300, edge to edge.
    if (left_) left_->SetShift(shift * width);
    if (right_) right_->SetShift((shift + 1) * width);
}

void NewMenuView::OnUpdate() {
    Panel::OnUpdate();
    // If the animation ends within Update, FinishSlide has cleared both pages, and ApplyShift
    // leaves them where the end step put them.
    if (IsListAnimating()) ApplyShift(slide_.Update(Global<Engine::Clock>().FrameTime()));
}

void NewMenuView::WillOpen() {
    Panel::WillOpen();
    // A panel that opens again shows the page it was closed on; before the first page there is
    // nothing to open.
    if (CurrentTab()) CurrentTab()->Open();
}

void NewMenuView::DidClose() {
    if (CurrentTab()) CurrentTab()->Close();
    Panel::DidClose();
}

void NewMenuView::ScrollToRow(int row) {
    if (CurrentTab()) CurrentTab()->ScrollToRow(row);
}

void NewMenuView::ResetContent() {
    if (CurrentTab()) CurrentTab()->ResetContent();
}

}  // namespace Tovu::Interface::Menu
