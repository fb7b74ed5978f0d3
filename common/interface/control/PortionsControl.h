#pragma once

#include <vector>

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// Divides its width among its children, from left to right; each is as high as the control. Without portions of a
// caller all get the same.
class PortionsControl : public Control {
public:
    // One for each child: a part of the width below 1, design points from 1 on. The last child takes what remains.
    // Nothing moves while their number is not that of the children.
    const std::vector<float>& Portions() const { return portions_; }
    void SetPortions(std::vector<float> portions);
    void SetEqualPortions(int count);

    void OnLayout() override;

private:
    std::vector<float> portions_;
    bool isAutomatic_ = false;
};

}  // namespace Tovu::Interface
