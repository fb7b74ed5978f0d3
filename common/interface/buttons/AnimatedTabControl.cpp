/*
 * Builds the tabs and separators of the bar and keeps the highlight in step with the selection.
 * Taps and drags pass through OnButtonClick, where the owner may refuse, while the switcher button
 * goes straight to SelectElement. That one records the selection and calls SlideTo, which sets the
 * end and length of the way; OnLayout then advances way_, and PlaceHighlight derives the slider's
 * border and the separators' alpha from it.
 */
#include "common/interface/buttons/AnimatedTabControl.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/display/UIUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::SceneObject;

void PlaceInSlot(Control& control, int index) {
    control.designSize.x = 1;
    control.borderMin.x = static_cast<float>(index);
}

}  // namespace

// --- What the bar consists of

void AnimatedTabControl::OnCreate() {
    TabControl::OnCreate();
    std::vector<std::string> texts;
    for (const std::string& tag : tags) texts.push_back(Localization::Localize(tag));
    // Without tags this returns at once and leaves tabs placed by hand as they are.
    Init(texts);
}

// May run again with other texts: what is missing is made, what is too many is only switched off.
// After five tabs, three texts leave tabs 0 to 2 and separators 0 and 1 active.
void AnimatedTabControl::Init(const std::vector<std::string>& localizedTags) {
    if (localizedTags.empty() || !checkBoxContainer) return;
    const int count = static_cast<int>(localizedTags.size());
    checkBoxContainer->designSize.x = checkBoxContainer->initialSize.x = static_cast<float>(count);
    if (switcherMode && !switcherButton_) MakeSwitcherButton();

    texts_.clear();
    while (std::ssize(Elements()) < count) MakeTab(static_cast<int>(Elements().size()));
    for (int i = 0; i < static_cast<int>(Elements().size()); ++i) {
        CheckBox* tab = Elements()[static_cast<std::size_t>(i)].second.Get();
        if (!tab) continue;
        if (i < count) {
            for (const char* look : {"off", "on"}) {
                auto* text = GetChildRecursively<SpriteText>(*tab, look);
                if (!text) continue;
                text->SetText(localizedTags[static_cast<std::size_t>(i)]);
                text->Restart();
                texts_.emplace_back(text);
            }
        }
        tab->SetActive(i < count);
    }

    // With two tabs the only separator would be beside the highlight whichever is selected, so it
    // is not made.
    if (separatorsOn && count > 2) {
        while (static_cast<int>(separators_.size()) < count - 1) MakeSeparator(static_cast<int>(separators_.size()));
    }
    for (int i = 0; i < static_cast<int>(separators_.size()); ++i) {
        Control* separator = separators_[static_cast<std::size_t>(i)].Get();
        if (separator) separator->SetActive(count > 2 && i < count - 1);
    }
    // Both calls reach only what is in the subtree by now, so they come after the making; the
    // colour tags set there become colours here.
    Object().SetLayerOfSubtree(Object().Layer());
    UIUtils::ChangeStyleRecursively(Object());
}

void AnimatedTabControl::MakeSwitcherButton() {
    checkBoxContainer->Object().Instantiate(
        [this](SceneObject& object) {
            auto& button = object.Add<Button>();
            button.anchor = {Anchor::BothSides, Anchor::BothSides};
            button.SetMouseControl(true);
            button.OnButtonClick.Assign([self = Engine::Ref<AnimatedTabControl>(this)](Button&) {
                if (self) self->SelectNext();
            });
            object.SetLocalPosition({0, 0, -10});  // before the tabs
            switcherButton_ = &button;
        },
        "SwitcherButton");
}

void AnimatedTabControl::MakeTab(int index) {
    SceneObject& object = checkBoxContainer->Object().Instantiate(
        [&](SceneObject& tab) {
            checkBoxTemplate(tab);
            if (auto* control = tab.Get<Control>()) PlaceInSlot(*control, index);
        },
        std::to_string(index));
    auto& tab = *object.Get<CheckBox>();
    const auto colorize = [&](const char* look, const std::string& colorTag) {
        auto* text = GetChildRecursively<SpriteText>(tab, look);
        if (text && !colorTag.empty()) text->colorTag = colorTag;
    };
    colorize("on", colorOn);
    colorize("off", colorOff);
    // Init makes tabs until Elements() is long enough, so it counts on this call to enter the new
    // one.
    Adopt(tab);
}

void AnimatedTabControl::MakeSeparator(int index) {
    SceneObject& object = checkBoxContainer->Object().Instantiate(
        [&](SceneObject& separator) {
            separatorTemplate(separator);
            if (auto* control = separator.Get<Control>()) PlaceInSlot(*control, index);
            auto* line = separator.GetBelow<Sprite>();
            if (line && !colorSep.empty()) line->colorTag = colorSep;
        },
        "sep" + std::to_string(index));
    separators_.emplace_back(object.Get<Control>());
}

// Gives -1 for null too: an entry whose tab is gone also yields null and would otherwise match.
int AnimatedTabControl::IndexOf(const CheckBox* element) const {
    const auto found = std::ranges::find(Elements(), element, [](const auto& entry) { return entry.second.Get(); });
    return element && found != Elements().end() ? static_cast<int>(found - Elements().begin()) : -1;
}

// --- Selection

void AnimatedTabControl::SelectElement(const std::string& elementName, bool animation) {
    SelectElement(Find(elementName), animation);
}

void AnimatedTabControl::SelectElement(CheckBox* element, bool animation) {
    if (!element) return;
    // Compared before Selected changes: after EnableTab(false), choosing the same tab again keeps
    // the selection hidden, and another one brings it back.
    if (Selected != element->Name()) showsSelection_ = true;
    Selected = element->Name();
    if (GetSelected() != element) return;
    ShowSelected(showsSelection_ ? element : nullptr);
    if (slider) slider->SetActive(showsSelection_);
    SlideTo(*element, animation);
}

void AnimatedTabControl::OnButtonClick(CheckBox& sender) {
    if (!ShouldSelect) {
        SelectByTap(sender);
        return;
    }
    // The answer may come when the bar or the tab is gone, hence the two Refs. A vanished tab
    // counts as refused, and the current selection is shown again.
    ShouldSelect(sender.Name(),
                 [self = Engine::Ref<AnimatedTabControl>(this), tab = Engine::Ref<CheckBox>(&sender)](bool select) {
                     if (!self) return;
                     if (select && tab) {
                         self->SelectByTap(*tab);
                     } else {
                         // The tapped tab had turned itself on.
                         self->SelectElement(self->GetSelected(), false);
                     }
                 });
}

// The event follows the selection, so handlers see the new one; it comes also when the tab was
// selected already.
void AnimatedTabControl::SelectByTap(CheckBox& element) {
    SelectElement(&element, true);
    OnElementSelected(*this, element);
}

void AnimatedTabControl::SelectNext() {
    const int index = IndexOf(GetSelected());
    if (index < 0) {
        Engine::Log::Error("AnimatedTabControl: can't parse Selected item!");
        return;
    }
    const std::size_t next = static_cast<std::size_t>(index + 1) % Elements().size();
    SelectElement(Elements()[next].second.Get(), true);
}

void AnimatedTabControl::EnableTab(bool enable) {
    if (CheckBox* tab = GetSelected()) tab->SetOn(enable);
    showsSelection_ = enable;
    if (slider) slider->SetActive(enable);
    // Equal gaps leave nothing to blend, so the separators change at once, even in the middle of a
    // slide.
    previousGap_ = gap_ = enable ? IndexOf(GetSelected()) : -1;
    PlaceHighlight();
}

void AnimatedTabControl::OnMove(Vector2 pos, Vector2) {
    if (way_.Processing()) return;
    if (slider && slider->Object().IsActive() && slider->HitTest(pos)) {
        // Back on the highlight, the finger may ask again for a tab that was refused before.
        dragged_ = nullptr;
        return;
    }
    SelectAt(pos);
}

void AnimatedTabControl::SelectAt(Vector2 pos) {
    for (const auto& [name, tab] : Elements()) {
        if (!tab || !tab->Object().IsActive() || !tab->HitTest(pos)) continue;
        // The owner may refuse a tab; it is asked once and not with every move.
        if (dragged_ != tab && name != Selected) {
            dragged_ = tab;
            OnButtonClick(*tab);
        }
        return;
    }
}

// --- The highlight

void AnimatedTabControl::SlideTo(CheckBox& element, bool animation) {
    if (highlighted_ == &element) return;
    OnTabAnimationStart(*this, element);
    const bool isFirst = !highlighted_;
    highlighted_ = &element;
    previousGap_ = std::exchange(gap_, IndexOf(&element));
    slideEnd_ = element.borderMin.x;
    // Measured from where the slider stands now, so a slide that is cut short goes on from there.
    // From slot 0 to tab 2 the end is 2 and the length -2; with way_ at 0.5 the slider is at 2 +
    // 0.5 * -2 = 1.
    wayLength_ = slider ? slider->borderMin.x - slideEnd_ : 0;
    way_.StartAnimation(0, 1, MathLib::Curve::NonLinear, animation ? animationTime : 0);
    // Set once, the handler serves later slides too, so it asks for the selected tab instead of
    // keeping this one.
    if (isFirst) {
        // It just stands there.
        way_.OnFinish.Assign([this] {
            if (CheckBox* tab = GetSelected()) OnTabAnimationFinish(*this, *tab);
        });
        way_.Update(animationTime);
    }
    PlaceHighlight();
}

void AnimatedTabControl::PlaceHighlight() {
    if (slider) slider->borderMin.x = slideEnd_ + way_.Current() * wayLength_;
    // Next to the highlight there is no line.
    const auto opacity = [](int separator, int tab) {
        return tab >= 0 && (separator == tab - 1 || separator == tab) ? 0.0f : 1.0f;
    };
    for (int i = 0; i < static_cast<int>(separators_.size()); ++i) {
        Control* separator = separators_[static_cast<std::size_t>(i)].Get();
        // From tab 0 to tab 2, separator 0 fades in while 1 and 2 fade out: at progress 0.25 their
        // alphas are 0.25, 0.75 and 0.75.
        if (separator) separator->alpha = std::lerp(opacity(i, previousGap_), opacity(i, gap_), way_.Progress());
    }
}

void AnimatedTabControl::Layout(const Control* parent) {
    TabControl::Layout(parent);
    // The first pass fits the texts; where one was cut down to the smallest, the second places it
    // anew. Once they are even, one pass is enough.
    if (EvenTexts()) TabControl::Layout(parent);
}

// Whether a text became smaller. Looks that do not show catch up when they do.
bool AnimatedTabControl::EvenTexts() {
    float smallest = std::numeric_limits<float>::infinity();
    for (const auto& text : texts_) {
        if (text && text->IsActiveAndEnabled()) smallest = std::min(smallest, text->RealCharacterSize());
    }
    bool hasChanged = false;
    for (const auto& text : texts_) {
        // Of shown sizes 20, 18 and 20, all become 18. If no text shows, smallest stays infinite
        // and nothing changes.
        if (!text || text->RealCharacterSize() <= smallest) continue;
        text->SetRealCharacterSize(smallest);
        hasChanged = true;
    }
    return hasChanged;
}

void AnimatedTabControl::OnLayout() {
    if (!way_.Processing()) return;
    way_.Update(Global<Engine::Clock>().FrameTime());
    PlaceHighlight();
}

}  // namespace Tovu::Interface
