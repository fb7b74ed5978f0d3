/*
 * Sets the opacity of a title bar's parts from the progress of the bar and of its page's content.
 */
#include "common/interface/panels/NavigationAnimator.h"

#include "mathlib/MathEx.h"

namespace Tovu::Interface {

void NavigationAnimator::UpdateAppearance(float value, float contentValue, bool show) const {
    if (!navigation) return;
    // On the way out the side parts keep the alpha they have.
    if (show) {
        for (const auto& side : {navigation->leftControl, navigation->rightControl}) {
            if (side) side->alpha = contentValue;
        }
    }
    if (!navigation->centerControl) return;
    // With a delay of 0.375, a value of 0.6875 is halfway, 0.5.
    const float way = MathLib::MathEx::RemapToRange(value, alphaDelayTime, 1, 0, 1);
    navigation->centerControl->alpha = MathLib::ProgressCurveValue(way, alphaCurve);
}

}  // namespace Tovu::Interface
