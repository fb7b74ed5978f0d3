#pragma once

#include <vector>

#include "common/interface/display/Sprite9.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/lists/ListControl.h"

namespace Tovu::Quenvar::UI {

// A picture of the main screen below the words that explain it.
class DescriptionListItem : public Interface::Control {
public:
    // What the template sets.
    Engine::Ref<Interface::SpriteText> label;
    Engine::Ref<Interface::MaskedSprite> sprite;

    // Makes it as high as its words and its picture need in this width, in design points.
    void Fit(float width);
};

// All of them.
class DescriptionList : public Interface::ListControl {
public:
    DescriptionList();
    void Init();
    void OnLayout() override;

protected:
    int ItemCount(int /*section*/) const override { return static_cast<int>(items_.size()); }
    float GetItemSpace(int section, int index) const override;
    Interface::Control* CreateItem(int section, int index) override;
    bool WillItemDestroy(Interface::Control&, int, int) override { return false; }

private:
    std::vector<Engine::Ref<DescriptionListItem>> items_;
};

void BuildDescriptionItem(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
