#pragma once

#include <functional>
#include <string>
#include <vector>

#include "common/interface/Interface.h"
#include "common/interface/buttons/TabControl.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface {

// A segmented bar: a highlight slides to the selected tab, and thin separators stand between the others. Its tabs are
// made from texts, or placed by hand as children.
//
// Where the text of one tab must shrink, all do. All in the container share its width in equal slots: an item of design
// width 1 and left border i, anchored by ratio, fills the slot i.
class AnimatedTabControl : public TabControl {
public:
    using Completion = std::function<void(bool select)>;

    // The highlight was sent to another tab; it arrived.
    Engine::Event<TabControl&, CheckBox&> OnTabAnimationStart;
    Engine::Event<TabControl&, CheckBox&> OnTabAnimationFinish;
    // Asked before a tap selects the tab of this name. The answer may come later.
    std::function<void(const std::string& name, Completion completion)> ShouldSelect;

    // A check box with the texts "on" and "off" somewhere below it; a control with a sprite below it.
    Engine::Template checkBoxTemplate;
    Engine::Template separatorTemplate;
    Engine::Ref<Control> slider;  // the highlight
    Engine::Ref<Control> checkBoxContainer;
    bool separatorsOn = true;
    bool switcherMode = false;  // a tap anywhere selects the next tab
    float animationTime = 0.25f;
    // Styles for what is made; empty ones leave the templates' own.
    std::string colorOff;
    std::string colorOn;
    std::string colorSep;
    std::vector<std::string> tags;  // keys of the table "main", for tabs to make at first

    // Makes as many tabs as there are texts, or hides those that are too many.
    void Init(const std::vector<std::string>& localizedTags);
    // Without it the bar shows no selection until another tab is selected.
    void EnableTab(bool enable);

    using TabControl::SelectElement;
    void SelectElement(CheckBox* element, bool animation) override;
    void SelectElement(const std::string& elementName, bool animation) override;

    void OnCreate() override;
    void Layout(const Control* parent) override;
    void OnLayout() override;
    // Of a finger that began on the highlight, which may still slide when the finger has come to its tab.
    void OnBegin(Vector2) override { dragged_ = nullptr; }
    void OnMove(Vector2 pos, Vector2 deltaPos) override;
    void OnClick(Vector2 pos) override { SelectAt(pos); }
    void OnSlide(Vector2 pos, Vector2, float) override { SelectAt(pos); }

protected:
    void OnButtonClick(CheckBox& sender) override;

private:
    void MakeSwitcherButton();
    void MakeTab(int index);
    void MakeSeparator(int index);
    int IndexOf(const CheckBox* element) const;
    void SelectAt(Vector2 pos);
    void SelectByTap(CheckBox& element);
    void SelectNext();
    void SlideTo(CheckBox& element, bool animation);
    void PlaceHighlight();
    bool EvenTexts();

    std::vector<Engine::Ref<Control>> separators_;
    std::vector<Engine::Ref<SpriteText>> texts_;  // of the tabs in use, both looks
    Engine::Ref<Button> switcherButton_;
    Engine::Ref<CheckBox> dragged_;  // the last tab that a dragging finger reached
    bool showsSelection_ = true;

    MathLib::AnimatedFloat way_;  // of the highlight, from 1 to 0
    float wayLength_ = 0;
    float slideEnd_ = 0;
    Engine::Ref<CheckBox> highlighted_;
    // Separators beside these tabs are hidden: before the slide and after it; -1 for none.
    int previousGap_ = -1;
    int gap_ = -1;
};

}  // namespace Tovu::Interface
