#pragma once

#include "common/interface/lists/ListControl.h"

namespace Tovu::Interface {

// Scrolls over a length without content: its owner reads Displacement in each frame and moves a drawing of its own.
// Whoever sets it back by a whole period gets an endless drawing; a glide goes on as if nothing had happened.
class ScrollView : public ListControl {
public:
    ScrollView();

    void SetContentSize(float size);

    // The length in view, in design points; 0 before the first layout, like the displacement.
    float VisibleSize() const { return item_ ? InsetedSize() : 0; }
    double Displacement() const { return item_ ? ScrollPosition() : 0; }
    void SetDisplacement(double displacement);

    // A finger stops it for good, also when another one joins it and no tap follows.
    void OnBegin(Vector2 pos) override {
        ListControl::OnBegin(pos);
        StopScrolling();
    }
    void OnClick(Vector2) override { StopByTap(); }  // there is no row to tap

private:
    int ItemCount(int) const override { return 1; }
    float GetItemSpace(int, int) const override { return contentSize_; }
    Control* CreateItem(int section, int index) override;
    bool WillItemDestroy(Control&, int, int) override { return false; }

    float contentSize_ = 0;
    Engine::Ref<Control> item_;
};

}  // namespace Tovu::Interface
