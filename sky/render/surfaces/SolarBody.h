#pragma once

#include <limits>

#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {

// The full model of a body, turned as the body is.
class SolarBody : public BaseBody {
public:
    void Init(const SolarObject& object, const ITimeData& time, const std::string& tag) override;
    void UpdateTransformation() override;
    void OnUpdate() override;

protected:
    void UpdateScale() override;
};

// What stands for a body that is too small to show more.
class PointBody : public BaseBody {
protected:
    void UpdateScale() override;

private:
    double scale_ = std::numeric_limits<double>::quiet_NaN();
};

}  // namespace Tovu::Sky
