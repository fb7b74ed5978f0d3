#pragma once

#include <string>

#include "common/interface/control/Control.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// The title bar of a page: something at its left and at its right end, and a centre between them, mostly the title. A
// centred title stays in the middle of the whole bar.
//
// The bar makes its parts when it is created. Who needs them earlier calls ForceInit, and any of them may be replaced.
class NavigationBar : public Control {
public:
    struct Part {
        std::string name;
        Engine::Template build;  // none for no such part
    };
    Part leftObject;
    Part centerObject;
    Part rightObject;
    float leftSpace = 0;  // between a side and the centre, in design points
    float rightSpace = 0;

    Engine::Ref<Control> leftControl;
    Engine::Ref<Control> centerControl;
    Engine::Ref<Control> rightControl;

    void ForceInit();

    void OnCreate() override { ForceInit(); }
    void OnLayout() override;

private:
    Control* Make(const Part& part) const;
    // What a part takes of the bar.
    float Room(const Control& part, float border) const;

    bool isMade_ = false;
    bool isCenterText_ = false;
    Vector2 centerMinBorder_;  // as the centre was designed
    Vector2 centerMaxBorder_;
    float leftRoom_ = 0;
    float rightRoom_ = 0;
};

}  // namespace Tovu::Interface
