#pragma once

#include "common/interface/lists/ListItem.h"

namespace Tovu::Interface {

// A row with a picture on its left, which keeps its proportions.
class ImageListItem : public ListItem {
public:
    float imageAspect = 0.5625f;  // height over width
    bool needLayout = false;      // the width of the picture has changed

    void OnLayout() override;
};

}  // namespace Tovu::Interface
