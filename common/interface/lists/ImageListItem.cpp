/*
 * Derives the picture's height from its width when needLayout is set: 101 wide gives 56.
 */
#include "common/interface/lists/ImageListItem.h"

#include <cmath>

namespace Tovu::Interface {

void ImageListItem::OnLayout() {
    if (!needLayout) return;
    if (Control* image = Left()) image->designSize.y = std::trunc(image->designSize.x * imageAspect);
    needLayout = false;
}

}  // namespace Tovu::Interface
