#pragma once

#include <functional>
#include <string>

#include "common/interface/Interface.h"
#include "common/interface/control/Control.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// One coordinate in one way of writing it: the fields of its validator side by side, and perhaps a switch for the
// hemisphere behind them, whose tabs are "0" and "1".
class CoordinateSection : public Control {
public:
    Engine::Ref<CoordinateValidator> validator;
    Engine::Ref<AnimatedTabControl> switcher;
    int negativeTab = 1;           // of the switch: south or west
    std::string format = "0.###";  // of a single field

    // What the fields say, 0 if they say nothing. As long as nobody changes them, it is exactly what was set, however
    // roughly the fields show it.
    double SectionValue() const;
    void SetSectionValue(double value);

    // Called after every change, that of the hemisphere included.
    void SetTextChanged(const std::function<void()>& callback);

    void OnLayout() override;

private:
    std::string Entry() const;

    double value_ = 0;
    std::string entryOfValue_;
};

}  // namespace Tovu::Interface
