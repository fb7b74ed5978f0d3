#pragma once

#include <string>

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// A box to type in, 48 points high and as wide as its parent. Its child "Edit" is the EditText, its child "Background"
// the box.
struct FieldOptions {
    std::string placeholder;
    std::string icon;  // in front of the text; empty for none
    std::string unit;  // behind it
    std::string sizeTag = "SizeBody";
    float inset = 12;  // from the box's sides
    bool numeric = false;
    bool hasClearButton = false;
};
Engine::Template MakeField(const FieldOptions& options);

}  // namespace Tovu::Interface
