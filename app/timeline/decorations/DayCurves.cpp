/*
 * Draws the altitudes of the Sun and the Moon as curves, puts a mark for each at the shown moment,
 * and labels the scale. DayPlots gives each plot its calculator when it is created; from then on a
 * new period samples both curves again. The marks and the scale move with UpdateCenter instead,
 * and both deal with the dates that may stand in their way.
 */
#include "app/timeline/decorations/DayCurves.h"

#include <fmt/format.h>

#include "app/core/providers/ServiceProvider.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar::UI {

using MathLib::Vector3D;

// UpdatePlot passes the same x in current and shift, so the two cancel out and the object stands
// at BasePosition().
void PlaneLineMesh::RefreshParameters(double jd, const Range& range, const Vector3D& current, const Vector3D& shift) {
    LineMesh::RefreshParameters(jd, range, current, shift);
    const Vector3D place = BasePosition() + shift - Vector3D(current.x, 0, 0);
    Object().SetLocalPosition(Engine::Vector3(place));
}

void PlotControl::OnCreate() {
    lineMesh->lineColor = Engine::Global<Interface::Styles>().ColorByKey(lineColorTag);
}

// Until DayPlots::OnCreate has set the calculator, nothing is drawn.
void PlotControl::UpdatePlot(const SkyParams& param, double period) {
    if (!calculator) return;
    // One more than are drawn: rounding may cost the last.
    const double step = period / pointsCount;
    // For three days and 100 points a step is 0.03 days, and the end asked for is 3.015, so the
    // sample at 3.00 is not lost.
    const auto samples = calculator->PositionData(param, period + step / 2, step);
    const Interface::Vector2 half = Size() / 2;
    MathLib::IndexedDeque<Vector3D> points;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const double x = 2.0 * static_cast<double>(i) / pointsCount - 1;
        // Measured from the centre of the control: if it is 300 by 180, sample 50 of 100 at 45°
        // lies at (0, 45).
        points.AddLast({x * half.x, samples[i].CorrectedAltitude / 90 * half.y, 0});
    }
    const int last = points.LastIndex();
    lineMesh->GenerateMesh(param.Jd, points, {.from = last, .firstVisible = 0, .lastVisible = last}, points.Last(),
                           {points.Last().x, 0, 0});
}

void DayPlots::OnCreate() {
    const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
    sunPlot->calculator = &sky.SunDataCalculator();
    moonPlot->calculator = &sky.MoonDataCalculator();
}

void DayPlots::UpdatePeriod(const SkyParams& param, double period, double) {
    sunPlot->UpdatePlot(param, period);
    moonPlot->UpdatePlot(param, period);
}

void DayObjectCenters::UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) {
    const float x = PlaceOf(param.Jd, centerOfCurrentPeriod, singlePeriod);
    const auto place = [&](Control& mark, const BasicPositionDataCalculator& calculator) {
        // Counted down from the upper edge: with a height of 200, 90° gives 0, 45° gives 50 and
        // the horizon 100.
        const double y = Size(true).y / 2 * (1 - calculator.PositionData(param).Altitude / 90);
        mark.borderMax.y = WholePixel(y - mark.designSize.y / 2);
        mark.borderMin.x = WholePixel(x - mark.designSize.x / 2);
    };
    const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
    place(*sunCenter, sky.SunDataCalculator());
    place(*moonCenter, sky.MoonDataCalculator());
    // Comes last, because the Moon's mark must have its new place first.
    if (dates) dates->MakeWayFor(*moonCenter);
}

void AltitudeTexts::OnCreate() {
    // Five texts give a half of 2 and steps of 45, from 90° to -90°. The division is in whole
    // numbers, so the scale ends at -90° only if half divides 90. A single text has a half of 0
    // and needs no step.
    const int half = static_cast<int>(texts.size()) / 2;
    const int step = half > 0 ? 90 / half : 0;
    int altitude = 90;
    for (const auto& text : texts) {
        text->SetText(fmt::format("{}°", altitude));
        altitude -= step;
    }
}

void AltitudeTexts::UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) {
    const float period = Parent()->Size(true).x / 3;
    // The parent holds three periods, and with the moment at the centre the visible part begins
    // one period in. For a parent 1080 wide and a moment half a period later, that is 180 + 360 +
    // 4 = 544.
    borderMin.x = WholePixel((param.Jd - centerOfCurrentPeriod) / singlePeriod * period + period + border);
    const float end = borderMin.x + texts.front()->GetTextWidth(texts.front()->Text());
    texts.front()->alpha = dates && dates->Covers(borderMin.x, end) ? 0 : 1;
}

}  // namespace Tovu::Quenvar::UI
