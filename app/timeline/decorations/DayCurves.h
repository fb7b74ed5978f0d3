#pragma once

#include "app/core/calculators/PositionDataCalculator.h"
#include "app/timeline/decorations/Marks.h"
#include "sky/render/lines/LineMesh.h"

// The ways of the Sun and the Moon over the days of the time line: 90° is at the upper edge, the horizon in the middle.
namespace Tovu::Quenvar::UI {

// A curve in the plane of the interface. Its object stands at the curve's last point.
class PlaneLineMesh : public Sky::LineMesh {
public:
    void RefreshParameters(double jd, const Range& range, const Vector3D& current, const Vector3D& shift) override;
};

// The altitude of one object, through pointsCount + 1 samples.
class PlotControl : public Interface::Control {
public:
    Engine::Ref<PlaneLineMesh> lineMesh;
    int pointsCount = 100;
    std::string lineColorTag;
    const BasicPositionDataCalculator* calculator = nullptr;

    void OnCreate() override;
    void UpdatePlot(const SkyParams& param, double period);
};

class DayPlots : public BaseTimeView {
public:
    Engine::Ref<PlotControl> sunPlot;
    Engine::Ref<PlotControl> moonPlot;

    void OnCreate() override;
    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;
};

// Where both stand at the shown moment.
class DayObjectCenters : public BaseTimeView {
public:
    Engine::Ref<Control> sunCenter;
    Engine::Ref<Control> moonCenter;
    Engine::Ref<PeriodMark> dates;  // make way for the Moon, which may stand high at midnight

    void UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) override;
};

// The scale of altitudes, which stays at the left edge of the visible part. Its upper end makes way for
// the dates.
class AltitudeTexts : public BaseTimeView {
public:
    std::vector<Engine::Ref<Interface::SpriteText>> texts;  // from 90° down
    Engine::Ref<PeriodMark> dates;
    float border = 4;

    void OnCreate() override;
    void UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) override;
};

}  // namespace Tovu::Quenvar::UI
