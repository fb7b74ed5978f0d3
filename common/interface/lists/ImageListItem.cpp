#include "common/interface/lists/ImageListItem.h"

#include <cmath>

namespace Tovu::Interface {

void ImageListItem::OnLayout() {
    if (!NeedLayout) return;
    if (Control* image = Left()) image->DesignSize.y = std::trunc(image->DesignSize.x * imageAspect);
    NeedLayout = false;
}

}  // namespace Tovu::Interface
