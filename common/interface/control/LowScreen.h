#pragma once

namespace Tovu::Interface {

// Whether the screen is a phone's on its side: too low for bars above one another. The scale is that of a control.
bool IsLowScreen(float pixelScale);

}  // namespace Tovu::Interface
