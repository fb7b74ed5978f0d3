#pragma once

#include <vector>

// How many pixels one point of the design takes. There are two classes of scales: 0, the small one, and 1, the big one.
namespace Tovu {

// One of the scales that pictures exist for, the nearest by ratio. Kept until ResetPixelScale.
float PixelScale(int scaleClass);
float NotRoundedPixelScale(int scaleClass);
void ResetPixelScale();

// In ascending order; at first 1, 1.5, 2, 3 and 4.
void SetSupportedScales(std::vector<float> scales);

}  // namespace Tovu
